using System.Net;
using Thrift;

namespace Pellorin.Players;

/// <summary>
/// The player's settings that the server keeps for all devices: texts by key. Unlike other managers it outlives a reload;
/// each loaded player brings new content.
/// </summary>
public sealed partial class ProfileKeyValueManager : IContext
{
    readonly Dictionary<string, string> settings = [];

    static ProfileKeyValueManager() => App.Starting += instance.settings.Clear;

    public static ProfileKeyValueManager instance { get; } = new();

    public IReadOnlyDictionary<string, string> Settings => settings;

    /// <summary>0 for what is missing or no number.</summary>
    public int GetSettingsInt(string key) => int.TryParse(settings.GetValueOrDefault(key), out var value) ? value : 0;

    /// <inheritdoc cref="GetSettingsInt"/>
    public long GetSettingsLong(string key) => long.TryParse(settings.GetValueOrDefault(key), out var value) ? value : 0;

    /// <summary>Whether the achievement is counted at all.</summary>
    public bool AchievementExists(string key) => IsAchievement(key) && settings.ContainsKey(key);

    /// <summary>How many of the achievement's rewards are collected.</summary>
    public int GetAchievementState(string key) => GetSettingsInt(CheckAchievement(key));

    public void SetAchievementState(string key, int value) => Set(CheckAchievement(key), value);

    /// <summary>The empty text for a key that is not there.</summary>
    public Variant getVariable(string varName) => new(settings.GetValueOrDefault(varName, ""));

    /// <summary>Changes the local copy only.</summary>
    public void setVariable(string varName, Variant value) => settings[varName] = value.AsString;

    /// <summary>
    /// Sends a setting to the server, which answers with all of them. The local copy changes only then: whoever needs the value
    /// at once sets it, too.
    /// </summary>
    /// <param name="failureCallback">Called when the server refuses or cannot be reached.</param>
    public void updateKey(string key, string value, Request.CallbackHandler? failureCallback = null)
    {
        // the push token is a secret
        Qeltlogger.LogInfo($"setting key value.  key: {key}   value: {(key == SETTINGS_PUSH_TOKEN ? "***" : value)}");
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
            try
            {
                LoadProfileKeyValueDataHandler(result);
            }
            catch (TException) // a page of somebody else, as of a hotel's network
            {
                Failed(result);
            }
        }

        void Failed(NetworkResult result)
        {
            Qeltlogger.LogErrorFormat("ProfileKeyValueManager: Setting key failed. Error: {0}, {1}", result.status, result.response);
            failureCallback?.Invoke(result);
        }
    }

    /// <summary>Replaces all settings.</summary>
    public void LoadProfileKeyValueDataHandler(Dictionary<string, string> profileKeyValuePairs)
    {
        settings.Clear();
        foreach (var (key, value) in profileKeyValuePairs)
            settings[key] = value;
    }

    /// <summary>
    /// Takes the server's answer to a changed setting. It may not know yet of the player's last actions, so what they count
    /// or have bought does not fall. One for an earlier session may be of another player.
    /// </summary>
    public void LoadProfileKeyValueDataHandler(NetworkResult networkResult)
    {
        if (networkResult.status != NetworkResult.NetworkResultStatus.Ok
            || ThriftCodec.FromBytes<ProfileSettingsData>(networkResult.data ?? []).Data is not { Count: > 0 } answer)
            return;
        foreach (var key in settings.Keys.Where(OnlyRises))
            if (GetSettingsLong(key) > (long.TryParse(answer.GetValueOrDefault(key), out var known) ? known : 0))
                answer[key] = settings[key];
        // counted here alone: gifts begin anew each day, and the server has a new level's money before the player
        foreach (var key in (string[])[SETTINGS_SOCIAL_TOTAL_GIFTS_SENT, METRIC_TOTAL_GOLD])
            answer[key] = GetSettingsLong(key).ToString();
        LoadProfileKeyValueDataHandler(answer);
    }

    static bool OnlyRises(string key) => IsAchievement(key) || key.StartsWith("productionCount.") || key.StartsWith("totalDelivered.")
        || key == SETTINGS_ROVUV_BOOST_EXPIRE_DATE;

    void Set(string key, long value) => settings[key] = value.ToString();

    static bool IsAchievement(string key) => key.Contains("achievement");

    static string CheckAchievement(string key) => IsAchievement(key) ? key : throw new ArgumentException("Invalid achievement key");
}
