using System.Net;
using static Pellorin.Core.Events.SocialEventArgs;
using static Pellorin.Players.SocialAccountLoginPopup;

namespace Pellorin.PlatformServices;

/// <summary>
/// Links the player's account with his account at the platform. If that one knows another city, the player chooses. How it ended
/// says <see cref="AuthenticationFinished"/>; those who asked begin the game anew if it is another city.
/// </summary>
public sealed class SocialManager : LoadingStateHandler
{
    public delegate void SignOutHandler();

    const int DefaultLimit = 3;

    static SocialManager() => App.Starting += () => (AuthenticationFinished, SignOutFinished, Platform) = (null, null, new SampleSocialPlatform());

    /// <summary>The sign-in takes care of the link, and does not only sign in.</summary>
    bool saveUser;

    /// <summary>The player wants it: he is asked in any case.</summary>
    bool forceConfirm;

    ResultType resultType;

    public static SocialManager? instance => Single<SocialManager>.Instance;

    /// <summary>Whoever subscribes must unsubscribe: the event outlives sessions.</summary>
    public static event Events.SocialHandler? AuthenticationFinished;

    /// <inheritdoc cref="AuthenticationFinished"/>
    public static event SignOutHandler? SignOutFinished;

    /// <summary>The platform has answered. Comes before the link is looked at.</summary>
    public event Action? OnSocialAuthentication;

    public static ISocialPlatform Platform { get; set; } = new SampleSocialPlatform();

    public static bool IsAndroid => Toolbox.GetDeviceOSVersion().StartsWith("android", StringComparison.Ordinal);

    /// <summary>No platform tells it.</summary>
    public string? email => null;

    public bool authenticated => Platform.LocalUser != null;

    /// <summary>Signed in, and linked with this very city.</summary>
    public bool connected => authenticated && resultType is ResultType.userNotFound or ResultType.loadExistUserAccepted;

    public void Authenticate(bool saveUser, bool forceConfirm)
    {
        (this.saveUser, this.forceConfirm) = (saveUser, forceConfirm);
        SignIn().LogFailure(this);
    }

    /// <summary>Forgets who is signed in, so that the next sign-in asks.</summary>
    public void AskAnew() => Platform.SignOut();

    /// <summary>Drops the link first. If the server does not, everything stays.</summary>
    public void SocialPlayerSignOut()
    {
        if (Platform.LocalUser is not { } user)
            return;
        _userManager.OnCleareGooglePlayInfo -= OnClearInfoSuccessfull;
        _userManager.OnCleareGooglePlayInfo += OnClearInfoSuccessfull;
        _userManager.CleareGooglePlayInfo(user);
    }

    void OnClearInfoSuccessfull()
    {
        Qeltlogger.LogInfo("Cleare SocialPlayer info successful");
        _userManager.OnCleareGooglePlayInfo -= OnClearInfoSuccessfull;
        Platform.SignOut();
        SignOutFinished.Raise(handler => handler());
        _popupManager.Add(PopupManager.PopupType.signOut, new Dictionary<string, object>
        {
            ["title"] = "signout_social_popup_header",
            ["message"] = "signout_social_popup_message",
            ["overlayEnabled"] = true,
        });
    }

    async Task SignIn()
    {
        var success = await Platform.Authenticate(mayAsk: forceConfirm);
        if (IsDestroyed)
            return;
        OnSocialAuthentication.Raise(handler => handler());
        if (!saveUser)
            return;
        if (success)
            SetSocialData();
        else
        {
            Qeltlogger.LogInfo("Social authentication failed");
            dispatchEvent(ResultType.authenticationFailed, "Social authentication failed");
        }
    }

    void SetSocialData()
    {
        StopListening();
        _userManager.OnSendPlayerSocialInfo += UserManager_SendPlayerSocialInfoHandler;
        _userManager.OnFailure += UserManager_SocialFailureHandler;
        _userManager.SetSocialData(Platform.LocalUser!, AppConfig.DEF_SIGNIN_URL);
    }

    void StopListening()
    {
        _userManager.OnSendPlayerSocialInfo -= UserManager_SendPlayerSocialInfoHandler;
        _userManager.OnFailure -= UserManager_SocialFailureHandler;
    }

    void UserManager_SocialFailureHandler(UserManager.FailureType type, NetworkResult? result)
    {
        if (type != UserManager.FailureType.playerInfo)
            return; // of another request, such as for a name
        StopListening();
        dispatchEvent(ResultType.sendDataFailed, (result?.response ?? 0).ToString());
    }

    void UserManager_SendPlayerSocialInfoHandler(byte[] reply)
    {
        StopListening();
        if (!_userManager.isMapVisitMode)
            FollowLink(reply).LogFailure(this);
    }

    async Task FollowLink(byte[] reply)
    {
        var linked = ThriftCodec.FromBytes<PlayerRecord>(reply);
        var salt = linked.PhotoUrl ?? ""; // the key to that city, which must not get into the log
        Qeltlogger.LogInfo($"The platform's user is linked with player {linked.Id}, level {linked.Level}.");
        if (salt == "")
            dispatchEvent(ResultType.userNotFound, "User not found");
        else if (_userManager.loaded && _userManager.loadedData.Salt == salt)
            dispatchEvent(ResultType.duplicatedAccount, "Duplicated account.");
        else if (FindLimit() is { } limit)
            await LetChoose(linked, salt, limit);
        else
            dispatchEvent(ResultType.loadExistUserCanceled, "Load exist user canceled");
    }

    /// <summary>How often the choice may be put off. Null: it is not offered any more, unless the player asks for it.</summary>
    int? FindLimit() => forceConfirm ? DefaultLimit
        : int.TryParse(_scriptEngine.GetConstant("MAX_ACCOUNT_SWITCH_CONFIRMATION_COUNT"), out var limit) && TimesShown < limit ? limit
        : null;

    static int TimesShown
    {
        get => UserPrefs.GetInt(UserPrefs.prefKey.account_switch_confirmation_shown_count, 0);
        set => UserPrefs.SetInt(UserPrefs.prefKey.account_switch_confirmation_shown_count, value);
    }

    async Task LetChoose(PlayerRecord linked, string salt, int limit)
    {
        var popup = (SocialAccountLoginPopup)_popupManager.Add(PopupManager.PopupType.socialAccountLogin, linked);
        var answer = await popup.WaitForResponseAsync();
        if (IsDestroyed)
            return;
        switch (answer)
        {
            case SocialAccountLoginResult.CurrentUserSelected:
                TimesShown = limit;
                dispatchEvent(ResultType.loadExistButCurrentUserSelectedAgain, "Load exist but current user selected again");
                break;
            case SocialAccountLoginResult.CloudUserSelected:
                await _networkManager.FlushBatchList(); // what was done here belongs to this city
                if (IsDestroyed)
                    return;
                _userManager.SetSalt(salt);
                dispatchEvent(ResultType.loadExistUserAccepted, "Load exist user accepted");
                break;
            default:
                TimesShown++;
                dispatchEvent(ResultType.loadExistUserCanceled, "Load exist user canceled");
                break;
        }
    }

    void dispatchEvent(ResultType type, string message)
    {
        resultType = type;
        // who is signed in counts as linked with this city; the line may fail whoever is so already
        if (type is ResultType.loadExistUserCanceled or ResultType.loadExistButCurrentUserSelectedAgain || type == ResultType.sendDataFailed && forceConfirm)
            Platform.SignOut();
        AuthenticationFinished.Raise(handler => handler(this, new(type, message)));
    }
}
