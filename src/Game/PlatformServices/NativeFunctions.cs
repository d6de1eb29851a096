namespace Pellorin.PlatformServices;

/// <summary>Provides functions of a phone's operating system, such as sharing a text, in a form that works on a computer.</summary>
public sealed class NativeFunctions : Component
{
    /// <summary>The only object of this class. It is created on first access, and kept when the game reloads.</summary>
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

    /// <summary>Opens a link with the program that the system uses for links.</summary>
    /// <param name="action">The action that an Android phone would perform. Ignored on a computer.</param>
    /// <param name="data">The link.</param>
    public void RunIntent(string action, string data) => App.Platform.Device.OpenLink(data);

    /// <summary>
    /// Copies a text to the clipboard, so that the player can paste it anywhere. The other arguments are ignored on a computer.
    /// </summary>
    public void Share(string text, string subject, string? imageUrl, string type, string url)
    {
        App.Platform.Device.Clipboard = text;
        LogManager.Alert("text_copied");
    }

    public void Toast(string text) => LogManager.Alert("text_as_it_is", param: text.AsTyped());
}
