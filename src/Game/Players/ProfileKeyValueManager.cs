using System.Net;
using Thrift;

namespace Pellorin.Players;

/// <summary>Holds the player's settings, which the server stores so that they are the same on all devices.</summary>
/// <remarks>
/// Each setting is a text with a key. Unlike other managers, this object is kept when the game reloads. Each log-in replaces its content.
/// </remarks>
public sealed partial class ProfileKeyValueManager : IContext
{
    readonly Dictionary<string, string> settings = [];

    static ProfileKeyValueManager() => App.Starting += instance.settings.Clear;

    public static ProfileKeyValueManager instance { get; } = new();

    public IReadOnlyDictionary<string, string> Settings => settings;

    /// <summary>Returns the player's setting with the given key as a number, or 0 if the setting is missing or is not a number.</summary>
    public int GetSettingsInt(string key) => int.TryParse(settings.GetValueOrDefault(key), out var value) ? value : 0;

    /// <summary>Returns the player's setting with the given key as a number, or 0 if the setting is missing or is not a number.</summary>
    public long GetSettingsLong(string key) => long.TryParse(settings.GetValueOrDefault(key), out var value) ? value : 0;

    /// <summary>Whether the player's settings contain the number of rewards collected for the achievement with the given key.</summary>
    /// <remarks>If they do not, the player has not collected any of its rewards yet.</remarks>
    public bool AchievementExists(string key) => IsAchievement(key) && settings.ContainsKey(key);

    /// <summary>Returns how many rewards the player has collected for the achievement with the given key.</summary>
    public int GetAchievementState(string key) => GetSettingsInt(CheckAchievement(key));

    public void SetAchievementState(string key, int value) => Set(CheckAchievement(key), value);

    /// <summary>Returns the player's setting with the given key as text, or an empty text if the setting is missing.</summary>
    public Variant getVariable(string varName) => new(settings.GetValueOrDefault(varName, ""));

    /// <summary>Changes one of the player's settings on this device, without sending it to the server.</summary>
    public void setVariable(string varName, Variant value) => settings[varName] = value.AsString;

    /// <summary>Sends a changed setting to the server.</summary>
    /// <param name="failureCallback">Called if the server refuses the change or cannot be reached.</param>
    /// <remarks>
    /// The local copy changes only when the server has responded with all settings. A caller that needs the new value at once must also set
    /// it locally.
    /// </remarks>
    public void updateKey(string key, string value, Request.CallbackHandler? failureCallback = null)
    {
        // The push token is a secret, so it must not appear in the log.
        Qeltlogger.LogInfo($"setting key value.  key: {key}   value: {(key == SETTINGS_PUSH_TOKEN ? "***" : value)}");
        var player = Player.instance?.id;
        var form = Toolbox.ConvertDicToKeyValueStringWithEscape(new() { ["key"] = key, ["value"] = value });
        SendRequestWrapper.Send(AppController.instance!.baseURL + AppConfig.DEF_PROFILE_URL, form, Answered, Failed,
            Request.RequestType.POST, Request.ContentType.PARAMETERS, reloadOnServerFailure: false);

        void Answered(NetworkResult result)
        {
            if (result.status == NetworkResult.NetworkResultStatus.LogicalError)
            {
                Failed(result);
                return;
            }
            // During a visit or after a change of the account, this object contains the settings of another player.
            if (AppController.MAP_VISIT || Player.instance?.id != player)
                return;
            try
            {
                LoadProfileKeyValueDataHandler(result);
            }
            catch (TException)
            {
                // The response is not a record. A network with a log-in page, as in hotels, has responded with that page instead of the
                // server's data.
                Failed(result);
            }
        }

        void Failed(NetworkResult result)
        {
            Qeltlogger.LogErrorFormat("ProfileKeyValueManager: Setting key failed. Error: {0}, {1}", result.status, result.response);
            failureCallback?.Invoke(result);
        }
    }

    /// <summary>Replaces the local copy of all the player's settings with the given ones.</summary>
    public void LoadProfileKeyValueDataHandler(Dictionary<string, string> profileKeyValuePairs)
    {
        settings.Clear();
        foreach (var (key, value) in profileKeyValuePairs)
            settings[key] = value;
    }

    /// <summary>Updates the player's settings from the server's response to a changed setting.</summary>
    /// <remarks>
    /// The response contains all settings of the player. The server may not have processed the player's latest actions yet, so counters and
    /// purchased time never decrease here. A response to an earlier session is ignored, because it may belong to another player.
    /// </remarks>
    public void LoadProfileKeyValueDataHandler(NetworkResult networkResult)
    {
        if (networkResult.status != NetworkResult.NetworkResultStatus.Ok
            || ThriftCodec.FromBytes<ProfileSettingsData>(networkResult.data ?? []).Data is not { Count: > 0 } answer)
            return;
        foreach (var key in settings.Keys.Where(NeverDecreases))
            if (GetSettingsLong(key) > (long.TryParse(answer.GetValueOrDefault(key), out var known) ? known : 0))
                answer[key] = settings[key];
        // Keep the client's own numbers: the client resets the count of sent gifts every day, and the server adds the money for a new level
        // before the client does.
        foreach (var key in (string[])[SETTINGS_SOCIAL_TOTAL_GIFTS_SENT, METRIC_TOTAL_GOLD])
            answer[key] = GetSettingsLong(key).ToString();
        LoadProfileKeyValueDataHandler(answer);
    }

    static bool NeverDecreases(string key) => IsAchievement(key) || key.StartsWith("productionCount.") || key.StartsWith("totalDelivered.")
        || key == SETTINGS_ROVUV_BOOST_EXPIRE_DATE;

    void Set(string key, long value) => settings[key] = value.ToString();

    static bool IsAchievement(string key) => key.Contains("achievement");

    static string CheckAchievement(string key) => IsAchievement(key) ? key : throw new ArgumentException("Invalid achievement key");
}
