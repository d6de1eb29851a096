namespace Pellorin.PlatformServices;

/// <summary>What a phone's system does for its apps, as a computer does it.</summary>
public sealed class NativeFunctions : Component
{
    /// <summary>Made when it is first asked for; it outlives sessions.</summary>
    public static NativeFunctions instance
    {
        get
        {
            if (Single<NativeFunctions>.Instance is { } found)
                return found;
            var functions = new NativeFunctions();
            App.Scenes.Keep(new SceneObject(nameof(NativeFunctions)) { functions });
            return functions;
        }
    }

    /// <param name="action">What a phone would do with it. A computer knows one thing to do with a link.</param>
    /// <param name="data">The link.</param>
    public void RunIntent(string action, string data) => App.Platform.Device.OpenLink(data);

    /// <summary>The text goes to the clipboard, from where the player takes it to whom he likes.</summary>
    public void Share(string text, string subject, string? imageUrl, string type, string url)
    {
        App.Platform.Device.Clipboard = text;
        LogManager.Alert("text_copied");
    }

    public void Toast(string text) => LogManager.Alert("text_as_it_is", param: text.AsTyped());
}
