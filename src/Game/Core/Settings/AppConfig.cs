using System.Reflection;

namespace Pellorin.Core;

/// <summary>
/// The configuration of one build, from the text asset "app-data", which has an element for each field below. A session
/// reads it anew and changes it: start-up takes some values from the rules, and the connection may be switched.
/// </summary>
public sealed partial class AppConfig
{
    public enum Connection { mycountry, local, serverLess, middleeast, staging, dev }

    public enum Market
    {
        Disabled,
        GooglePlay,
        Cafebazaar,
        Myket,
        CanDo,
        Sibche,
        AppStore,
        IA,
        Aptoide,
        TelegramCafebazaar,
        Parsian,
        TelegramParsian,
        SibappZarinPal,
        WebView,
        MicrosoftStore,
        MicrosoftStoreZarinPal,
        GooglePlayZarinPal,
        AnardoniZarinPal,
        SibcheZarinPal,
        AppStoreZarinPal,
        BrackwynGooglePlay,
        BrackwynGooglePlayZarinPal,
    }

    public enum UserReportType { ChatMessage, TribeName, PlayerName }

    /// <summary>Of the form a.b.c.</summary>
    public string bundleVersion = "";

    public Connection connection;
    public Market market = Market.Cafebazaar;
    public bool developmentMode;
    public bool skipTraining;

    /// <summary>Game events are neither stored nor sent.</summary>
    public bool freezePlayer;

    /// <summary>As many waiting events are sent at once.</summary>
    public int network_batch_threshold;

    // seconds, but for the counts and the factors by which time-outs grow
    public int network_batch_timeout;
    public int network_batch_agile_timeout;
    public int network_retry_count;
    public int http_request_timeout_initial;
    public int http_request_timeout_multiplier;
    public int http_request_timeout_max;
    public int load_network_retry_count;
    public float load_http_request_timeout_initial;
    public float load_http_request_timeout_multiplier;
    public float load_http_request_timeout_max;

    /// <summary>Addresses, version and paths are joined as they are: both bring their own "/".</summary>
    public string serverVersion = "";

    public ServerConnectionInfo[] base_url = [];

    public string bugReport_mycountry = "", bugReport_local = "", bugReport_serverLess = "", bugReport_middleeast = "";

    public string store_AppStore = "", store_GooglePlay = "", store_Cafebazaar = "", store_Myket = "", store_CanDo = "", store_Sibche = "",
        store_Sibapp = "", store_Anardoni = "", store_IA = "", store_Aptoide = "", store_MicrosoftStore = "";

    public string rate_AppStore = "", rate_GooglePlay = "", rate_Cafebazaar = "", rate_Myket = "", rate_CanDo = "", rate_Sibche = "",
        rate_Sibapp = "", rate_Anardoni = "", rate_IA = "", rate_Aptoide = "", rate_MicrosoftStore = "";

    public string terms_fa = "", terms_en = "", credits = "", website = "", telegram_fa = "", telegram_en = "", telegram_ios = "", vitrin = "",
        instagram_fa = "", instagram_en = "", instagram_ios = "", share_url = "", tournament = "";

    public string feedback_email_address = "";

    /// <summary>An empty name switches the moderator's log-in off.</summary>
    public string moderator_user = "";

    /// <summary>A digest by <see cref="PasswordDigest"/>.</summary>
    public string moderator_pass = "";

    // Accounts with outside services. An empty one switches its service off.
    public string appsFlyer_dev_key = "", smartlook_key = "", sentry_dsn = "", gamehub_tournament = "";
    public string adjust_app_token = "", adjust_app_token_GooglePlay = "", adjust_revenue_event = "", adjust_revenue_event_GooglePlay = "";
    public string metrix_reach_level_10 = "", metrix_reach_level_20 = "", metrix_has_purchased = "", metrix_purchase = "";
    // The stores' public keys, with which the signatures of purchases are checked.
    public string billing_key_Cafebazaar = "", billing_key_Myket = "", billing_key_CanDo = "", billing_key_IA = "", billing_key_Aptoide = "";
    public string admob_rewarded_ad_unit_id = "", vungle_app_id = "", vungle_placement_id = "", chartboost_app_id = "", chartboost_app_signature = "";
    public Dictionary<Connection, string> engineAds_game_id = [];
    public Dictionary<Connection, string> onesignal_android_appID = [];
    public Dictionary<Connection, string> metrix_android_appID = [];

    /// <summary>The key under which the server enciphers its script program: 32 letters and digits, the same there and here.</summary>
    public string js_script_key = "";

    /// <summary>The key of the program's copy on this device: 32 letters and digits.</summary>
    public string js_script_cache_key = "";

    /// <summary>All texts above, and the names of paths and parameters, by the names of their fields.</summary>
    public Dictionary<string, string?> urls { get; private set; } = [];

    public string onesignal_appID => onesignal_android_appID.GetValueOrDefault(connection, "");
    public string metrix_android => metrix_android_appID.GetValueOrDefault(connection, "");

    public static AppConfig Load() => Load(ResourceManager.GetTextAsset("app-data"));

    public static AppConfig Load(byte[]? appData)
    {
        var config = new AppConfig();
        AppDataReader.Read(appData, config);
        config.LoadData();
        return config;
    }

    void LoadData() => urls = typeof(AppConfig).GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static)
        .ToDictionary(field => field.Name, field => field.GetValue(this) as string);

    /// <summary>Without the keys of the script program every session would fail, and begin anew, for ever.</summary>
    public void RequireKeys()
    {
        foreach (var name in new[] { nameof(js_script_key), nameof(js_script_cache_key) })
            if (urls[name] == "")
                throw new InvalidOperationException($"The game cannot start: app-data has no {name}.");
    }

    /// <summary>The text of the field of this name.</summary>
    public string GetURL(string url) =>
        urls.GetValueOrDefault(url) ?? throw new ArgumentException($"The configuration has no text \"{url}\".");

    /// <summary>The link that fits the store and the player's language.</summary>
    public string GetSpecificURL(string name) => GetURL(
        name + (market == Market.AppStore ? "_ios" : Localization.instance?.locale == Localization.Locales.fa_IR ? "_fa" : "_en"));

    /// <summary>The chosen server's.</summary>
    public string GetBaseURL(bool withVersion) => ServerSelector.currentServerBaseUrl.url + (withVersion ? serverVersion : "");

    public string GetBugReportURL() => connection switch
    {
        Connection.mycountry => bugReport_mycountry,
        Connection.local => bugReport_local,
        Connection.middleeast => isMyCountryTimezone() ? bugReport_mycountry : bugReport_middleeast,
        _ => bugReport_serverLess,
    };

    public string GetStoreURL() => ForThisApp("store_" + StoreName(ofOthers: "Cafebazaar"));

    public string GetRateURL() => ForThisApp("rate_" + StoreName(ofOthers: "GooglePlay"));

    string ForThisApp(string link) => GetURL(link).Replace("[appId]", App.Platform.Device.ApplicationId);

    string StoreName(string ofOthers) => market switch
    {
        Market.GooglePlay or Market.GooglePlayZarinPal or Market.BrackwynGooglePlay or Market.BrackwynGooglePlayZarinPal
            or Market.Parsian or Market.TelegramParsian => "GooglePlay",
        Market.Cafebazaar or Market.TelegramCafebazaar => "Cafebazaar",
        Market.Sibche or Market.SibcheZarinPal => "Sibche",
        Market.AppStore or Market.AppStoreZarinPal or Market.WebView => "AppStore",
        Market.SibappZarinPal => "Sibapp",
        Market.MicrosoftStore or Market.MicrosoftStoreZarinPal => "MicrosoftStore",
        Market.AnardoniZarinPal => "Anardoni",
        Market.Myket or Market.CanDo or Market.IA or Market.Aptoide => market.ToString(),
        _ => ofOthers,
    };

    public bool IsModerator(string user, string password) =>
        moderator_user != "" && user == moderator_user && PasswordDigest.Matches(password, moderator_pass);

    public string GetBrokerHostName() =>
        ScriptEngine.instance!.EvaluateFormula("get_proper_broker_hostname",
            ("type", new("chatVersion2")), ("region", new(connection.ToString()))).AsString;

    public int GetBrokerPort() => ScriptEngine.instance!.EvaluateFormula("get_proper_broker_port", ("type", new("chatVersion2"))).AsInt;

    public static bool isMyCountryTimezone() =>
        GetTimeZoneStandardName() is "+0330" or "+330" or "IRST" || App.Platform.Device.TimeZone.BaseUtcOffset == new TimeSpan(3, 30, 0);

    public static string GetTimeZoneStandardName() => App.Platform.Device.TimeZone.StandardName;
}
