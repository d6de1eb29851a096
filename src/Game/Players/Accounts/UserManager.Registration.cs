using System.Net;

namespace Pellorin.Players;

/// <summary>What makes an account findable: its name, and the addresses of its owner.</summary>
public sealed partial class UserManager
{
    public delegate void SendPlayerInfoHandler();

    public delegate void EmailRegisteredHandler();

    public delegate void PhoneVerifiedHandler();

    /// <summary>The city has its name.</summary>
    public event SendPlayerInfoHandler? OnSendPlayerInfo;

    public event EmailRegisteredHandler? OnEmailRegistered;
    public event PhoneVerifiedHandler? OnPhoneVerified;

    /// <summary>Names the city. A refusal for a name that is taken brings free ones.</summary>
    /// <param name="username">The name.</param>
    /// <param name="password">A new one, or "".</param>
    /// <param name="email">Taken only without a password.</param>
    public void SelectName(string username, string password, string email)
    {
        var form = new Dictionary<string, string> { ["name"] = username };
        if (password != "")
            form["password"] = password;
        else if (email != "")
            form["email"] = email;
        registerationRequestSent = true;
        Post(AppConfig.DEF_SIGNIN_URL, form, SelectNameRequest_Callback);
    }

    public void RegisterEmail(string email)
    {
        registeredEmail = email;
        Post(AppConfig.DEF_SIGNIN_URL, new() { ["email"] = email }, RegisterEmailRequest_Callback);
    }

    /// <returns>200 if a code is on its way to that number.</returns>
    public Task<HttpStatusCode> RegisterPhone(string phone) => Post(AppConfig.DEF_SIGNIN_URL, new() { ["phone"] = phone });

    /// <returns>200 if the code was the right one.</returns>
    public async Task<HttpStatusCode> VerifyPhone(string phone, string code)
    {
        var answer = await Post(AppConfig.DEF_VERIFYPHONE_URL, new() { ["code"] = code });
        if (answer == HttpStatusCode.OK)
        {
            registeredPhone = phone;
            OnPhoneVerified.Raise(handler => handler());
        }
        return answer;
    }

    void SelectNameRequest_Callback(NetworkResult result)
    {
        if (result.response == HttpStatusCode.OK)
            OnSendPlayerInfo.Raise(handler => handler());
        else
            SendFailedEvent(FailureType.selectName, result);
    }

    void RegisterEmailRequest_Callback(NetworkResult result)
    {
        if (result.response == HttpStatusCode.OK)
            OnEmailRegistered.Raise(handler => handler());
        else
            SendFailedEvent(FailureType.registerEmail, result);
    }
}
