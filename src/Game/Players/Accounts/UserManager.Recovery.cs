using System.Net;

namespace Pellorin.Players;

/// <summary>
/// The part of the account manager that opens an account whose secret log-in key is not stored on this device, by password or by code.
/// </summary>
public sealed partial class UserManager
{
    public delegate void RestoreSuccessHandler();

    public delegate void PasswordRecoveryInfoHandler();

    /// <summary>Raised when an account has been loaded with a restore code or a confirmation code.</summary>
    /// <remarks>Raised after <see cref="LoadComplete"/>.</remarks>
    public event RestoreSuccessHandler? OnRestoreSuccess;

    /// <summary>Raised when the server has sent an e-mail with a new password to the player.</summary>
    public event PasswordRecoveryInfoHandler? OnPasswordRecoveryInfo;

    /// <summary>Loads the account with the given name and password from the server.</summary>
    /// <remarks>Does nothing if the password is empty.</remarks>
    public void Load(string password, string username)
    {
        if (password != "")
            RequestLoad(new() { Name = username, Password = password }, LoadPlayerCallback);
    }

    public void RestoreAccount(string restoreCode) =>
        LoadByCode(new() { RestoreCode = restoreCode }, Restore_Callback);

    /// <summary>
    /// Loads the account that belongs to an e-mail address or phone number, with the confirmation code that was sent there.
    /// </summary>
    /// <param name="email">The e-mail address to which the code was sent, or an empty string.</param>
    /// <param name="phone">The phone number to which the code was sent, or an empty string.</param>
    public void LoadAccountWithConfirmationCode(string email, string phone, string code) =>
        LoadByCode(new() { Email = email, Phone = phone, ConfirmationCode = code }, ConfirmationCode_Callback);

    /// <summary>
    /// Asks the server to send a confirmation code to an e-mail address or phone number, so that the player can open the account that
    /// belongs to it.
    /// </summary>
    /// <returns>Whether the server has sent the code.</returns>
    public async Task<bool> RequestConfirmationCode(string? email, string? phone)
    {
        var form = new Dictionary<string, string>();
        if (email != null)
            form["email"] = email;
        if (phone != null)
            form["phone"] = phone;
        return await Post(AppConfig.DEF_REQUEST_CODE_URL, form) == HttpStatusCode.OK;
    }

    public void RecoverPassword(string email)
    {
        registerationRequestSent = true;
        Post(AppConfig.DEF_RECOVER_URL, new() { ["email"] = email }, RecoverPasswordCallback);
    }

    void LoadByCode(LoginRequestData request, Request.CallbackHandler callback)
    {
        if (IsServerLess)
            GetLoadPlayerDataFromDisk();
        else
            RequestLoad(request, callback);
    }

    void Restore_Callback(NetworkResult result) => FinishLoadByCode(result, FailureType.restore);

    void ConfirmationCode_Callback(NetworkResult result) => FinishLoadByCode(result, FailureType.confirmationCode);

    void FinishLoadByCode(NetworkResult result, FailureType failure)
    {
        if (result.response != HttpStatusCode.OK)
        {
            SendFailedEvent(failure, result);
            return;
        }
        DeserializeByteToLoadData(result.data);
        OnRestoreSuccess.Raise(handler => handler());
    }

    void RecoverPasswordCallback(NetworkResult result)
    {
        if (result.response == HttpStatusCode.OK)
            OnPasswordRecoveryInfo.Raise(handler => handler());
        else
            SendFailedEvent(FailureType.recoverPassword, result);
    }

    static void Post(string path, Dictionary<string, string> form, Request.CallbackHandler callback) => SendRequestWrapper.Send(
        _appController.baseURL + path, Toolbox.ConvertDicToKeyValueStringWithEscape(form), callback, Request.RequestType.POST,
        reloadOnServerFailure: true);

    static async Task<HttpStatusCode> Post(string path, Dictionary<string, string> form) => (await SendRequestWrapper.SendAsync(
        _appController.baseURL + path, Toolbox.ConvertDicToKeyValueStringWithEscape(form), Request.RequestType.POST,
        reloadOnServerFailure: true)).response;
}
