using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Players;

/// <summary>The settings of this device. Each server connection has its own.</summary>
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
    }

    public static string GetString(prefKey key, string defaultValue = "") => App.Preferences.GetText(KeyOf(key), defaultValue);

    public static void SetString(prefKey key, string value) => App.Preferences.SetText(KeyOf(key), value);

    public static void DeleteKey(prefKey key) => App.Preferences.Remove(KeyOf(key));

    public static void DeleteAll(AppConfig.Connection connection)
    {
        foreach (var key in Enum.GetValues<prefKey>())
            App.Preferences.Remove($"{key}_{connection}");
    }

    static string KeyOf(prefKey key) => $"{key}_{AppController.instance?.connection}";
}
