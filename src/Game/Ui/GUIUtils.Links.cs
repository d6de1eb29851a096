using static Pellorin.Ui.Navigator;

namespace Pellorin.Ui;

// This part of the class opens the links in messages and offers. For example, "sobrel://open?screen=club&selectedTab=1" opens a screen and
// passes the other parameters of the link to it as payload.
public static partial class GUIUtils
{
    const string inGameScheme = "sobrel://";

    public static void OpenURL(string url)
    {
        if (!url.Contains(inGameScheme))
            App.Platform.Device.OpenLink(url);
        else if (url.Contains("mapvisit"))
            Navigator.instance!.GoToMapByURL(Toolbox.ConvertQueryStringToDic(url));
        else
            OpenGUIByURL(Toolbox.ConvertQueryStringToDic(url));
    }

    /// <summary>Shows a popup from which the player can copy a link that no browser could open.</summary>
    public static void OfferToCopyLink(string url) => OfferToCopyText(url, "link_not_opened_message", url.AsTyped());

    /// <summary>Shows a popup with a button that copies the given text to the clipboard.</summary>
    /// <remarks>Afterwards the player can continue typing in the same text field as before.</remarks>
    /// <param name="message">The text key of the popup's message.</param>
    public static void OfferToCopyText(string text, string message, params object[] messageArgs)
    {
        var writing = App.Ui.Focus;
        if (PopupManager.instance?.AddNotice("", message, "copy_link_button", messageArgs) is not { } popup)
            return;
        popup.OnAccept += (_, _) =>
        {
            App.Platform.Device.Clipboard = text;
            writing?.Focus();
        };
        popup.OnCancel += (_, _) => writing?.Focus();
    }

    /// <summary>Opens the screen and the popup whose names are in the parameters of an in-game link.</summary>
    /// <remarks>Throws an exception for an unknown name.</remarks>
    public static void OpenGUIByURL(Dictionary<string, string> parameters)
    {
        var payload = parameters.Where(entry => entry.Key is not ("screen" or "modal"))
            .ToDictionary(entry => entry.Key, object (entry) => entry.Value);
        foreach (var (key, value) in parameters)
        {
            if (key is "screen" or "modal")
            {
                if (!OpenScreen(value == "invitation" ? ScreenType.club : Enum.Parse<ScreenType>(value), payload))
                    return;
            }
            else if (key == "popup")
                PopupManager.instance!.Add(Enum.Parse<PopupManager.PopupType>(value), payload);
        }
    }

    /// <summary>Opens the screen that an in-game link names, and returns whether the screen could be opened.</summary>
    /// <remarks>If the building of the screen cannot be used yet, the player sees an alert instead.</remarks>
    static bool OpenScreen(ScreenType type, Dictionary<string, object> payload)
    {
        var owner = SceneManager.instance?.mapElements.FirstOrDefault(element => element.typeString == type.ToString());
        if (owner is Building building)
        {
            var name = Localization.instance!.GetString(building.typeString);
            if (building.locked)
            {
                LogManager.Alert("locked_building_with_name", param: [name, building.unlockLevel.ToString()]);
                return false;
            }
            if (building is { level: 0 } or { state: not Building.State.normal })
            {
                LogManager.Alert("need_unlock_building", param: [name]);
                CameraPan.instance?.Moveto(building.Transform.Position, default);
                return false;
            }
        }
        Navigator.instance!.Push(type, new(owner, payload));
        return true;
    }
}
