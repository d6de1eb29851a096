namespace Pellorin.Hud;

/// <summary>A button with which the player can write an e-mail to the game's developers.</summary>
public sealed class FeedbackButtonScript : DravelObject
{
    string emailAddress = "", subject = "";
    readonly string body = "";

    readonly Button button = new();

    public static SceneObject Build()
    {
        var script = new FeedbackButtonScript();
        var view = Kit.Button("blue", new("settings_feedback"), script.button, 206);
        view.Add(script);
        return view;
    }

    public void GetFeedback()
    {
        subject = "Pellorin - User Feedback With ID: " + _player.id;
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
        {
            ["title"] = "user_feedback_popup_title",
            ["message"] = "user_feedback_popup_message",
        });
        popup.OnAccept += (_, _) => OpenEmailApp(emailAddress, subject, body);
    }

    /// <summary>Opens a new e-mail with the given address, subject and text in the device's e-mail program.</summary>
    /// <exception cref="ArgumentException">The address or the subject is empty.</exception>
    public static void OpenEmailApp(string email, string subject, string body)
    {
        ArgumentException.ThrowIfNullOrEmpty(email);
        ArgumentException.ThrowIfNullOrEmpty(subject);
        App.Platform.Device.OpenLink($"mailto:{email}?subject={subject}&body={body}");
    }

    protected override void OnStarted()
    {
        emailAddress = _appController.appConfig.feedback_email_address;
        button.Clicked += GetFeedback;
    }
}
