namespace Pellorin.Players;

/// <summary>Stores the game's settings on this device, separately for each server connection.</summary>
public static class UserPrefs
{
    public enum prefKey
    {
        events,
        salt,
        rate_req_num,
        bckg_music_enabled,
        sfx_sounds_enabled,
        num_runs,
        tute_step,
        def_lang,
        new_badge,
        new_badge_0,
        new_badge_1,
        new_badge_2,
        new_badge_3,
        new_badge_4,
        new_badge_5,
        new_badge_token_building,
        last_inbox_read_at,
        system_offers,
        vandrelregisterphone,
        map_visit_name,
        excluded_messages,
        last_seen_chat_message_id,
        account_switch_confirmation_shown_count,
        todays_displayed_ads_count,
        last_date_with_a_reward_video_ad_impresssion,
        crash_monitor_state_info,
        deeplink_payment_verified_requests,
        last_phone_number_entered_for_payment,
        last_bundle_promotion_utc_time,
        last_rovuv_promotion_utc_time,
        latest_script_hash,
        latest_js_script_hash,
        latest_localization_hash,
        bazaargamehub_last_tournament,
        latest_localization_lang,
    }

    public delegate void PrefKeyIntValueChangeHandler(PrefKeyIntValueChangeEventArgs args);

    public delegate void PrefKeyStringValueChangeHandler(PrefKeyStringValueChangeEventArgs args);

    public sealed record PrefKeyIntValueChangeEventArgs(prefKey key, int intValue);

    public sealed record PrefKeyStringValueChangeEventArgs(prefKey key, string stringValue);

    static UserPrefs() => App.Starting += () => (OnPrefKeyIntValueChange, OnPrefKeyStringValueChange) = (null, null);

    public static event PrefKeyIntValueChangeHandler? OnPrefKeyIntValueChange;
    public static event PrefKeyStringValueChangeHandler? OnPrefKeyStringValueChange;

    /// <summary>The settings that stay on this device when another player logs in: language, music and sound effects.</summary>
    public static readonly prefKey[] KeptForAllAccounts = [prefKey.def_lang, prefKey.bckg_music_enabled, prefKey.sfx_sounds_enabled];

    static AppConfig.Connection Connection => AppController.instance?.connection
        ?? throw new InvalidOperationException("Settings belong to a connection, and there is none between two sessions.");

    /// <summary>Whether old versions of the game may have stored settings for the current server connection under other names.</summary>
    /// <remarks>Only the settings of the first connection have such names, and the game still reads them.</remarks>
    static bool HasLegacyKeys => Connection == AppConfig.Connection.mycountry;

    public static string GetString(prefKey key, string defaultValue = "") =>
        App.Preferences.GetText(HasKey(key) || !HasLegacyKeys ? KeyOf(key) : LegacyKeyOf(key), defaultValue);

    public static int GetInt(prefKey key, int defaultValue) =>
        App.Preferences.GetNumber(HasKey(key) || !HasLegacyKeys || key is prefKey.bckg_music_enabled or prefKey.sfx_sounds_enabled
            ? KeyOf(key) : LegacyKeyOf(key), defaultValue);

    public static void SetString(prefKey key, string value)
    {
        App.Preferences.SetText(KeyOf(key), value);
        OnPrefKeyStringValueChange.Raise(handler => handler(new(key, value)));
    }

    public static void SetInt(prefKey key, int value)
    {
        App.Preferences.SetNumber(KeyOf(key), value);
        OnPrefKeyIntValueChange.Raise(handler => handler(new(key, value)));
    }

    public static bool HasKey(prefKey key) => App.Preferences.Has(KeyOf(key));

    public static void DeleteKey(prefKey key)
    {
        App.Preferences.Remove(KeyOf(key));
        if (HasLegacyKeys)
            // Also remove the value that an old version of the game stored, because the next read would return it otherwise.
            App.Preferences.Remove(LegacyKeyOf(key));
    }

    /// <summary>Deletes all settings for the given server connection from this device, except the given ones.</summary>
    public static void DeleteAll(AppConfig.Connection connection, params prefKey[] but)
    {
        foreach (var key in Enum.GetValues<prefKey>().Except(but))
        {
            try
            {
                App.Preferences.Remove($"{key}_{connection}");
                if (HasLegacyKeys)
                    App.Preferences.Remove(LegacyKeyOf(key));
            }
            catch (Exception error)
            {
                Qeltlogger.LogError(error.Message);
            }
        }
    }

    static string KeyOf(prefKey key) => $"{key}_{Connection}";

    static string LegacyKeyOf(prefKey key) => $"{key}_iran";
}
