namespace Pellorin.Store;

/// <summary>A web browser that notifies the game of the pages that the player opens.</summary>
public interface IWebView
{
    /// <summary>
    /// Opens a web page, and passes the address of each page that the player opens from there to <paramref name="started"/>.
    /// </summary>
    void Load(string url, Action<string> started);
}

/// <summary>Opens web pages in the player's own browser, because the game cannot show them itself.</summary>
/// <remarks>
/// The game receives only the last address of a payment, which comes back as a link to the game, even if the game no longer waits for it.
/// </remarks>
sealed class ExternalBrowser : IWebView
{
    const string LastAddress = "paymentsettled";

    public void Load(string url, Action<string> started)
    {
        DeepLinkManager.UnregisterDeepLinkHandler(LastAddress);
        DeepLinkManager.RegisterDeepLinkHandler(LastAddress, started, callRightNowIfMatch: false);
        App.Platform.Device.OpenLink(url);
    }
}
