namespace Pellorin.Core;

/// <summary>The sign-in with the platform's own account, which may know another player of the same person.</summary>
public sealed partial class AppController
{
    /// <param name="time">Seconds from now.</param>
    public void InvokeAuthenticateSocial(float time)
    {
        if (!_socialManager.authenticated && !MAP_VISIT && !PersistanceScript.Instance.LoadAfterMapVisit)
            Delay(AuthenticateSocial, time);
    }

    void AuthenticateSocial()
    {
        SocialManager.AuthenticationFinished += SocialManager_AuthenticationFinishedHandler;
        _socialManager.Authenticate(saveUser: true, forceConfirm: false);
    }

    void SocialManager_AuthenticationFinishedHandler(object sender, Events.SocialEventArgs args)
    {
        SocialManager.AuthenticationFinished -= SocialManager_AuthenticationFinishedHandler;
        if (IsDestroyed)
            return;
        switch (args.resultType)
        {
            case Events.SocialEventArgs.ResultType.loadExistUserAccepted:
                Log.Info("Load existing user");
                StopWaitingForLoad();
                _userManager.LoadComplete += UserManager_LoadExistUserCompleteHandler;
                _userManager.Load();
                break;
            case Events.SocialEventArgs.ResultType.sendDataFailed:
                _gameManager.OpenReloadGamePopUp(args.resultMessage, "no_internet_connection_message", "retry_button", "");
                break;
        }
    }

    void UserManager_LoadExistUserCompleteHandler(DravelObject sender)
    {
        Qeltlogger.Log("laod by UserManager_LoadExistUserCompleteHandler");
        _userManager.LoadComplete -= UserManager_LoadExistUserCompleteHandler;
        _gameManager.ReloadToInGameLoadedPlayer();
    }
}
