using System.Net;

namespace Pellorin.Players;

/// <summary>The part of the account manager that creates an account for a new player.</summary>
public sealed partial class UserManager
{
    /// <summary>Creates an account on the server for a new player.</summary>
    public void New()
    {
        if (IsServerLess)
            GetLoadPlayerDataFromDisk();
        else
            SignUp().LogFailure(this);
    }

    async Task SignUp()
    {
        _appController.ChangeState(AppController.LoadingStates.requestPlayerLoadData);
        try
        {
            var server = PrepareAccountRequest();
            var offset = App.Platform.Device.TimeZone.BaseUtcOffset;
            var form = Toolbox.ConvertDicToKeyValueString(new()
            {
                ["token"] = PushToken,
                ["deviceModel"] = App.Platform.Device.ModelName,
                ["market"] = _appController.market.ToString(),
                ["udid"] = GetDeviceUniqueIdentifier() + "/" + GetSalt(),
                ["version"] = _appController.bundleVersion,
                ["os"] = Toolbox.GetDeviceOSVersion(),
                // A time zone of +03:30 is sent as 330, and -04:30 as -430.
                ["timeZone"] = (offset.Hours * 100 + offset.Minutes).ToString(),
                ["language"] = _localization.locale.ToString(),
            });
            Qeltlogger.Log("Updating push token key value : *** in the sign up process");
            var result = await SendRequestWrapper.SendAsync(
                server + AppConfig.DEF_SIGNUP_URL, form, Request.RequestType.POST, reloadOnServerFailure: true);
            if (IsDestroyed)
                return;
            if (result.response == HttpStatusCode.OK)
            {
                SaveReplacedAccount();
                DeserializeByteToLoadData(result.data);
            }
            else if (HasServerChanged(server, result))
            {
                Qeltlogger.LogWarning(
                    "UserManager.New(): Signup failed but current best server is changed since then, will reload the game. (1)");
                _gameManager.Reload(newSession: true);
            }
            else
                throw new NetworkRequestException(result);
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("UserManager.New() failed: {0}", error);
            if (IsDestroyed)
                return;
            if (!HttpRequestManager.HasCookies(requestedServer))
                ReportMissingSession("Session Id is empty on Sign Up.");
            SendFailedEvent(FailureType.signup, (error as NetworkRequestException)?.networkResult
                ?? new(HttpStatusCode.InternalServerError, NetworkResult.NetworkResultStatus.ServerError, Guid.Empty));
        }
    }

    /// <summary>Saves the secret log-in key and the unsent events of the account that a new account replaces on this device.</summary>
    /// <remarks>
    /// The server may have failed to find the old account by mistake. The last ten replaced accounts are saved, newest first. Each has a
    /// line with its key and the events that the server has not received.
    /// </remarks>
    static void SaveReplacedAccount()
    {
        if (UserPrefs.GetString(UserPrefs.prefKey.salt) is not { Length: > 0 } salt)
            return;
        var key = "salt_unknown_" + _appController.connection;
        var accounts = App.Preferences.GetText(key, "").Split('\n').Prepend($"{salt} {UserPrefs.GetString(UserPrefs.prefKey.events)}");
        App.Preferences.SetText(key, string.Join('\n', accounts.Distinct().Take(10)).TrimEnd('\n'));
    }
}
