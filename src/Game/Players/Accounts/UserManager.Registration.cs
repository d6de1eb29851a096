using System.Net;

namespace Pellorin.Players;

/// <summary>
/// The part of the account manager that registers the name of the player's city, the e-mail address and the phone number.
/// </summary>
public sealed partial class UserManager
{
    public delegate void SendPlayerInfoHandler();

    public delegate void EmailRegisteredHandler();

    public delegate void PhoneVerifiedHandler();

    /// <summary>Raised when the server has accepted the name that the player chose for the city.</summary>
    public event SendPlayerInfoHandler? OnSendPlayerInfo;

    public event EmailRegisteredHandler? OnEmailRegistered;
    public event PhoneVerifiedHandler? OnPhoneVerified;

    /// <summary>
    /// Sends the name that the player has chosen for the city to the server, with the new password or the e-mail address, if any.
    /// </summary>
    /// <param name="username">The chosen name. If it is taken, the server refuses it and suggests available names.</param>
    /// <param name="password">A new password, or an empty string.</param>
    /// <param name="email">The player's e-mail address, or an empty string. Ignored if there is a password.</param>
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

    /// <summary>Registers the player's phone number, to which the server sends a confirmation code.</summary>
    /// <returns>200 (OK) if the code was sent.</returns>
    public Task<HttpStatusCode> RegisterPhone(string phone) => Post(AppConfig.DEF_SIGNIN_URL, new() { ["phone"] = phone });

    /// <summary>Confirms the player's phone number with the code that was sent to it.</summary>
    /// <returns>200 (OK) if the code was correct.</returns>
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
