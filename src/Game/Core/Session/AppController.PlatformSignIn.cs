namespace Pellorin.Core;

/// <summary>
/// Controls the start of a session. This part of the class signs the player in with the platform account, such as Game Center.
/// </summary>
/// <remarks>That account may already belong to another city.</remarks>
public sealed partial class AppController
{
    /// <summary>
    /// Signs the player in with the platform account (such as Game Center) after the given delay in seconds, unless the player is signed in
    /// already.
    /// </summary>
    /// <remarks>Does nothing if the player has visited another city since the process started.</remarks>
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
