using System.Net;

namespace Pellorin.Players;

/// <summary>The link between the account and the player's account with the platform.</summary>
public sealed partial class UserManager
{
    public delegate void SendPlayerSocialInfoHandler(byte[] reply);

    public delegate void CleareGooglePlayInfoHandler();

    /// <summary>The server tells which city is linked to the platform's user. The reply holds that city's key.</summary>
    public event SendPlayerSocialInfoHandler? OnSendPlayerSocialInfo;

    /// <summary>The link is gone.</summary>
    public event CleareGooglePlayInfoHandler? OnCleareGooglePlayInfo;

    /// <param name="callback">Gets the answer in place of this manager's events, which hear of a dead line as well.</param>
    public void SetSocialData(SocialUser user, string url, Request.CallbackHandler? callback = null) => SendRequestWrapper.Send(
        _appController.baseURL + url, GetGPDataBytes(user), callback ?? SetSocialData_Callback, callback == null ? SetSocialData_Callback : null,
        Request.RequestType.POST, Request.ContentType.PARAMETERS, reloadOnServerFailure: true);

    /// <summary>Opens the account that is linked to the platform's user.</summary>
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
