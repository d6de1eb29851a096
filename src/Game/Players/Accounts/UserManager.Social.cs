using System.Net;

namespace Pellorin.Players;

/// <summary>The part of the account manager that links the player's city with the player's platform account, such as Game Center.</summary>
public sealed partial class UserManager
{
    public delegate void SendPlayerSocialInfoHandler(byte[] reply);

    public delegate void CleareGooglePlayInfoHandler();

    /// <summary>Raised when the server reports which city is linked with the player's platform account, such as Game Center.</summary>
    /// <remarks>
    /// The response contains the secret key of that city, or no key if the account has just been linked with the current city.
    /// </remarks>
    public event SendPlayerSocialInfoHandler? OnSendPlayerSocialInfo;

    /// <summary>
    /// Raised when the server has removed the link between the player's city and the platform account, such as Game Center.
    /// </summary>
    public event CleareGooglePlayInfoHandler? OnCleareGooglePlayInfo;

    /// <summary>
    /// Sends the player's platform account, such as Game Center, to the server. The path <paramref name="url"/> decides what the server
    /// does with the account, for example load the linked city.
    /// </summary>
    /// <param name="callback">
    /// Receives the server's response instead of this manager's events. Unlike the events, it is not called if the connection fails.
    /// </param>
    public void SetSocialData(SocialUser user, string url, Request.CallbackHandler? callback = null) => SendRequestWrapper.Send(
        _appController.baseURL + url, GetGPDataBytes(user), callback ?? SetSocialData_Callback,
        callback == null ? SetSocialData_Callback : null,
        Request.RequestType.POST, Request.ContentType.PARAMETERS, reloadOnServerFailure: true);

    /// <summary>Loads the city that is linked with the given platform account, such as Game Center, from the server.</summary>
    public void Load(SocialUser user) => SetSocialData(user, AppConfig.DEF_LOAD_URL, LoadPlayerCallback);

    public void CleareGooglePlayInfo(SocialUser user) => SetSocialData(user, AppConfig.DEF_Player_SIGNOUT_ACCOUNTTYPE, result =>
    {
        if (result.response == HttpStatusCode.OK)
            OnCleareGooglePlayInfo.Raise(handler => handler());
    });

    public byte[] GetGPDataBytes(SocialUser user) => ThriftCodec.ToBytes(new SocialInfo
    {
        Type = SocialManager.IsAndroid ? "google" : "gamecenter",
        Id = user.Id,
        Name = user.Name,
        Email = _socialManager.email,
        PhotoUrl = user.Avatar,
        Friends = [.. user.Friends ?? []],
    });

    void SetSocialData_Callback(NetworkResult result)
    {
        if (result.response == HttpStatusCode.OK)
            OnSendPlayerSocialInfo.Raise(handler => handler(result.data ?? []));
        else
            SendFailedEvent(FailureType.playerInfo, result);
    }
}
