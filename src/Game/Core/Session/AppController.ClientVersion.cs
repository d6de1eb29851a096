namespace Pellorin.Core;

/// <summary>Controls the start of a session. This part of the class checks whether the client is recent enough.</summary>
/// <remarks>
/// The game rules can define the oldest version that may play, and the version that players should have. Without them, every version may
/// play.
/// </remarks>
public sealed partial class AppController
{
    /// <summary>Whether this version of the client is recent enough to start the game. If not, asks the player to update.</summary>
    /// <remarks>If the update is only recommended, the player can then start the game anyway.</remarks>
    bool CheckClientVersion()
    {
        // These constants are for the desktop client. The rules can have other constants for phone builds from app stores.
        const string forceConstant = "FORCE_VERSION", noticeConstant = "NOTICE_VERSION";
        var current = Toolbox.GetVersionCode(bundleVersion);
        var force = Toolbox.GetVersionCode(_scriptEngine.GetConstant(forceConstant));
        var notice = Toolbox.GetVersionCode(_scriptEngine.GetConstant(noticeConstant));
        Qeltlogger.LogInfoFormat("Current version: {0} ({1}),  force version: {2} (from {3}), notice version: {4} (from {5})",
            current, bundleVersion, force, forceConstant, notice, noticeConstant);
        if (current >= force && current >= notice)
            return true;
        if (current < force)
            AskToUpdate("popup_update_force_button_1", "popup_update_force_message", ForceUpdatePopup_acceptHandler);
        else
            AskToUpdate("popup_update_notice_button_1", "popup_update_notice_message", NoticeUpdatePopup_acceptHandler);
        return false;
    }

    static void AskToUpdate(string secondButton, string message, BaseConfirmPopup.AcceptHandler acceptHandler)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.confirmList2, new Dictionary<string, object>
        {
            ["title"] = "popup_update_title",
            ["buttons"] = new List<string> { "popup_update_button_0", secondButton },
            ["message"] = message,
        });
        popup.cancelButton?.SceneObject.Active = false;
        popup.OnAccept += acceptHandler;
    }

    void ForceUpdatePopup_acceptHandler(BaseConfirmPopup sender, BaseConfirmPopup.BasePopupArgs args)
    {
        if (HasChosenStore(args))
            App.Platform.Device.OpenLink(appConfig.GetStoreURL());
        App.Platform.Device.Quit();
    }

    void NoticeUpdatePopup_acceptHandler(BaseConfirmPopup sender, BaseConfirmPopup.BasePopupArgs args)
    {
        if (HasChosenStore(args))
            ForceUpdatePopup_acceptHandler(sender, args);
        else
            StartGame();
    }

    static bool HasChosenStore(BaseConfirmPopup.BasePopupArgs args) => args.payload?.GetValueOrDefault("selectedIndex") is 0;
}
