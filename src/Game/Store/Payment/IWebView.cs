namespace Pellorin.Store;

/// <summary>A browser that belongs to the game.</summary>
public interface IWebView
{
    /// <param name="url">The first page.</param>
    /// <param name="started">Gets each address to which the player comes.</param>
    void Load(string url, Action<string> started);
}

/// <summary>
/// Where no browser can be embedded, the player's own shows the page. Its last address comes back as a link, also when the game
/// no longer waits for it.
/// </summary>
sealed class OutsideWebView : IWebView
{
    const string LastAddress = "paymentsettled";

    public void Load(string url, Action<string> started)
    {
        DeepLinkManager.UnregisterDeepLinkHandler(LastAddress);
        DeepLinkManager.RegisterDeepLinkHandler(LastAddress, started, callRightNowIfMatch: false);
        App.Platform.Device.OpenLink(url);
    }
}
