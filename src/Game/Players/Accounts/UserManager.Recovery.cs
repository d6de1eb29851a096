using System.Net;

namespace Pellorin.Players;

/// <summary>How an account that this device does not know is opened, and how its owner gets the means for it.</summary>
public sealed partial class UserManager
{
    public delegate void RestoreSuccessHandler();

    public delegate void PasswordRecoveryInfoHandler();

    /// <summary>After <see cref="LoadComplete"/>: a code has opened the account.</summary>
    public event RestoreSuccessHandler? OnRestoreSuccess;

    /// <summary>A mail with a new password is on its way.</summary>
    public event PasswordRecoveryInfoHandler? OnPasswordRecoveryInfo;

    public void Load(string password, string username)
    {
        if (password != "")
            RequestLoad(new() { Name = username, Password = password }, LoadPlayerCallback);
    }

    public void RestoreAccount(string restoreCode) =>
        LoadByCode(new() { RestoreCode = restoreCode }, Restore_Callback);

    /// <summary>The address to which the code went is a mail address or a number; the other one is empty.</summary>
    public void LoadAccountWithConfirmationCode(string email, string phone, string code) =>
        LoadByCode(new() { Email = email, Phone = phone, ConfirmationCode = code }, ConfirmationCode_Callback);

    /// <summary>Asks for a code with which the account of that address can be opened.</summary>
    /// <returns>Whether it was sent.</returns>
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
        _appController.baseURL + path, Toolbox.ConvertDicToKeyValueStringWithEscape(form), callback, Request.RequestType.POST, reloadOnServerFailure: true);

    static async Task<HttpStatusCode> Post(string path, Dictionary<string, string> form) => (await SendRequestWrapper.SendAsync(
        _appController.baseURL + path, Toolbox.ConvertDicToKeyValueStringWithEscape(form), Request.RequestType.POST, reloadOnServerFailure: true)).response;
}
