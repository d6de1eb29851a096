namespace Pellorin.Players;

/// <summary>
/// The button in the settings that links the player's city with a platform account, such as Google Play or Game Center, or removes the
/// link.
/// </summary>
public sealed class GoogleSettingsButtonView : DravelObject
{
    /// <summary>The color of the button while the player is signed in to the platform account.</summary>
    /// <remarks>The color is part of the image's name.</remarks>
    const string connectColor = "green";

    /// <summary>The color of the button while the player is not signed in to the platform account.</summary>
    /// <remarks>The color is part of the image's name.</remarks>
    const string diconnectColor = "red";

    /// <summary>
    /// The time in seconds for which the button stays disabled after a click if the platform, such as Game Center, does not answer.
    /// </summary>
    const float LongestWait = 4;

    readonly TextLocalization insideText = new(), outsideText = new();
    readonly Button connectionBtn = new();
    readonly SceneObject waitingImg = WaitingSign.Build(44);
    Picture buttonImage = null!;

    static bool authenticated => _socialManager.authenticated;

    public static SceneObject Build()
    {
        var view = new GoogleSettingsButtonView();
        var button = Kit.Button(diconnectColor, view.insideText, view.connectionBtn, 206);
        view.buttonImage = button.Get<Picture>()!;
        button.Add(view);
        button.Add(view.waitingImg);
        return Kit.Setting(view.outsideText, null, button);
    }

    protected override void OnStarted()
    {
        connectionBtn.Clicked += ToggleGPlusConnect;
        SetButtonAppearance();
    }

    protected override void OnDestroyed()
    {
        SocialManager.AuthenticationFinished -= SocialManager_AuthenticationFinishedHandler;
        SocialManager.SignOutFinished -= SocialManager_SignOutFinishedHandler;
    }

    void SetButtonAppearance()
    {
        outsideText.SetText(true, SocialManager.IsAndroid ? "settings_button_google" : "settings_button_windows");
        buttonImage.Sprite = Kit.Sprite("button-" + (authenticated ? connectColor : diconnectColor));
        insideText.SetText(true, authenticated ? "settings_button_connected" : "settings_button_disconnected");
    }

    void ToggleGPlusConnect()
    {
        WaiteImageToggle(false);
        Delay(StopWaiting, LongestWait);
        if (authenticated)
        {
            SocialManager.SignOutFinished -= SocialManager_SignOutFinishedHandler;
            SocialManager.SignOutFinished += SocialManager_SignOutFinishedHandler;
            _socialManager.SocialPlayerSignOut();
        }
        else
        {
            SocialManager.AuthenticationFinished -= SocialManager_AuthenticationFinishedHandler;
            SocialManager.AuthenticationFinished += SocialManager_AuthenticationFinishedHandler;
            _socialManager.Authenticate(saveUser: true, forceConfirm: true);
        }
    }

    void SocialManager_SignOutFinishedHandler()
    {
        SocialManager.SignOutFinished -= SocialManager_SignOutFinishedHandler;
        StopWaiting();
    }

    void SocialManager_AuthenticationFinishedHandler(object sender, Events.SocialEventArgs args)
    {
        SocialManager.AuthenticationFinished -= SocialManager_AuthenticationFinishedHandler;
        if (args.resultType == Events.SocialEventArgs.ResultType.loadExistUserAccepted)
            _gameManager.Reload(newSession: false);
        StopWaiting();
    }

    void StopWaiting()
    {
        CancelDelay(StopWaiting);
        SetButtonAppearance();
        WaiteImageToggle(true);
    }

    void WaiteImageToggle(bool isEnable)
    {
        connectionBtn.Interactable = isEnable;
        waitingImg.Active = !isEnable;
    }
}
