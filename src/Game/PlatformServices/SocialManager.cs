using System.Net;
using static Pellorin.Core.Events.SocialEventArgs;
using static Pellorin.Players.SocialAccountLoginPopup;

namespace Pellorin.PlatformServices;

/// <summary>Links the player's city with the player's platform account, such as Game Center.</summary>
/// <remarks>
/// If the platform account is already linked with another city, the player chooses one of the two. <see cref="AuthenticationFinished"/>
/// reports the result, and its handlers reload the game if the player has chosen the other city.
/// </remarks>
public sealed class SocialManager : LoadingStateHandler
{
    public delegate void SignOutHandler();

    const int DefaultLimit = 3;

    static SocialManager() =>
        App.Starting += () => (AuthenticationFinished, SignOutFinished, Platform) = (null, null, new SampleSocialPlatform());

    /// <summary>Whether the current sign-in to the gaming platform also links the player's city with the platform account.</summary>
    bool saveUser;

    /// <summary>
    /// Whether the player has started the current sign-in to the gaming platform. If the game has started it, the platform shows no log-in
    /// dialog.
    /// </summary>
    /// <remarks>
    /// If the account is linked with another city, the game asks which city to load: always after a sign-in by the player, otherwise only a
    /// few times.
    /// </remarks>
    bool forceConfirm;

    ResultType resultType;

    public static SocialManager? instance => Single<SocialManager>.Instance;

    /// <summary>
    /// Raised when a sign-in to the gaming platform (such as Game Center) has finished. The arguments contain the result.
    /// </summary>
    /// <remarks>The event is kept when the game reloads, so handlers must unsubscribe.</remarks>
    public static event Events.SocialHandler? AuthenticationFinished;

    /// <summary>Raised when the link between the player's city and the platform account, such as Game Center, has been removed.</summary>
    /// <remarks>The event is kept when the game reloads, so handlers must unsubscribe.</remarks>
    public static event SignOutHandler? SignOutFinished;

    /// <summary>Raised when the gaming platform has accepted or refused a sign-in.</summary>
    /// <remarks>At this time, the server has not checked yet which city the account is linked with.</remarks>
    public event Action? OnSocialAuthentication;

    public static ISocialPlatform Platform { get; set; } = new SampleSocialPlatform();

    public static bool IsAndroid => Toolbox.GetDeviceOSVersion().StartsWith("android", StringComparison.Ordinal);

    /// <summary>
    /// The e-mail address of the user who is signed in to the gaming platform. Always null, because no platform provides it.
    /// </summary>
    public string? email => null;

    public bool authenticated => Platform.LocalUser != null;

    /// <summary>
    /// Whether the player is signed in to the gaming platform, and the last sign-in has linked the account with the current city.
    /// </summary>
    /// <remarks>
    /// Also true if the player has switched to the city with which the account was linked. False if the account was already linked with
    /// this city before the sign-in, and after a reload until the next sign-in.
    /// </remarks>
    public bool connected => authenticated && resultType is ResultType.userNotFound or ResultType.loadExistUserAccepted;

    /// <summary>
    /// Signs the player in to the gaming platform (such as Game Center), which shows its log-in dialog only if
    /// <paramref name="forceConfirm"/> is true. Links the city with the account if <paramref name="saveUser"/> is true.
    /// </summary>
    /// <param name="forceConfirm">Whether the player has started the sign-in.</param>
    public void Authenticate(bool saveUser, bool forceConfirm)
    {
        (this.saveUser, this.forceConfirm) = (saveUser, forceConfirm);
        SignIn().LogFailure(this);
    }

    /// <summary>Signs the user out of the gaming platform on this device, so that the next sign-in asks again who is playing.</summary>
    public void SignOutOfPlatform() => Platform.SignOut();

    /// <summary>Removes the link between the player's city and the platform account, and signs the player out of the platform.</summary>
    /// <remarks>If the server does not remove the link, nothing changes.</remarks>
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
            // This failure does not concern the link with the platform account, but another request, such as the registration of the city's
            // name.
            return;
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
        // The secret log-in key of the linked city, which must not appear in the log.
        var salt = linked.PhotoUrl ?? "";
        Qeltlogger.LogInfo($"The platform's user is linked with player {linked.Id}, level {linked.Level}.");
        if (salt == "")
            dispatchEvent(ResultType.userNotFound, "User not found");
        else if (_userManager.loaded && _userManager.loadedData.Salt == salt)
            dispatchEvent(ResultType.duplicatedAccount, "Duplicated account.");
        else if (GetPostponementLimit() is { } limit)
            await OfferCityChoice(linked, salt, limit);
        else
            dispatchEvent(ResultType.loadExistUserCanceled, "Load exist user canceled");
    }

    /// <summary>
    /// Returns how often the player may postpone the choice between the current city and the city linked with the platform account. Null if
    /// the game must not offer that choice any more.
    /// </summary>
    /// <remarks>If the player has started the sign-in, the choice is always offered.</remarks>
    int? GetPostponementLimit() => forceConfirm ? DefaultLimit
        : int.TryParse(_scriptEngine.GetConstant("MAX_ACCOUNT_SWITCH_CONFIRMATION_COUNT"), out var limit) && TimesShown < limit ? limit
        : null;

    static int TimesShown
    {
        get => UserPrefs.GetInt(UserPrefs.prefKey.account_switch_confirmation_shown_count, 0);
        set => UserPrefs.SetInt(UserPrefs.prefKey.account_switch_confirmation_shown_count, value);
    }

    async Task OfferCityChoice(PlayerRecord linked, string salt, int limit)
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
                // Unsent events belong to the current city, so send them before switching to the other city.
                await _networkManager.FlushBatchList();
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
        // A signed-in user is considered linked with this city, so a user who is not linked must be signed out. When a request fails, the
        // user may already be linked, so only a sign-in that the player has started is undone.
        if (type is ResultType.loadExistUserCanceled or ResultType.loadExistButCurrentUserSelectedAgain
            || type == ResultType.sendDataFailed && forceConfirm)
            Platform.SignOut();
        AuthenticationFinished.Raise(handler => handler(this, new(type, message)));
    }
}
