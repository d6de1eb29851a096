namespace Pellorin.PlatformServices;

/// <summary>Provides functions of a phone's operating system, such as sharing a text, in a form that works on a computer.</summary>
public sealed class NativeFunctions : Component
{
    /// <summary>The single object of this class, which is created when this property is first read.</summary>
    /// <remarks>The object is kept when the game reloads.</remarks>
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

    /// <summary>Opens the link <paramref name="data"/> in the system's default program for links, such as the browser.</summary>
    /// <param name="action">The action that an Android phone would perform. Ignored on a computer.</param>
    public void RunIntent(string action, string data) => App.Platform.Device.OpenLink(data);

    /// <summary>Copies the text to the clipboard, so that the player can paste it anywhere.</summary>
    /// <remarks>The other arguments are ignored on a computer.</remarks>
    public void Share(string text, string subject, string? imageUrl, string type, string url)
    {
        App.Platform.Device.Clipboard = text;
        LogManager.Alert("text_copied");
    }

    public void Toast(string text) => LogManager.Alert("text_as_it_is", param: text.AsTyped());
}
