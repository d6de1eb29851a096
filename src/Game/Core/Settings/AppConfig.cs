using System.Reflection;

namespace Pellorin.Core;

/// <summary>The configuration of one build of the game, which is read from the file "app-data".</summary>
/// <remarks>
/// This text asset has an element for each field. Every session reads it again and changes some values, for example those that the game
/// rules define.
/// </remarks>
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

    /// <summary>The version of the client, in the form "1.2.3".</summary>
    public string bundleVersion = "";

    public Connection connection;
    public Market market = Market.Cafebazaar;
    public bool developmentMode;
    public bool skipTraining;

    /// <summary>Whether the game neither stores the player's actions nor sends them to the server.</summary>
    public bool freezePlayer;

    /// <summary>The number of unsent player actions at which the game sends them to the server immediately.</summary>
    public int network_batch_threshold;

    /// <summary>The interval at which the game sends the player's latest actions to the server, in seconds.</summary>
    public int network_batch_timeout;

    /// <summary>
    /// The interval at which the game sends the player's latest actions while a screen shows live data from the server, in seconds.
    /// </summary>
    public int network_batch_agile_timeout;

    /// <summary>The number of attempts to send a request to the server before the request is reported as failed.</summary>
    public int network_retry_count;

    /// <summary>The time limit for the first attempt to send a request to the server, in seconds.</summary>
    public int http_request_timeout_initial;

    /// <summary>The factor by which the time limit for a request to the server grows with each further attempt.</summary>
    public int http_request_timeout_multiplier;

    /// <summary>The highest time limit for an attempt to send a request to the server, in seconds.</summary>
    public int http_request_timeout_max;

    /// <summary>The number of failed log-ins in a row after which the game asks the player whether to try again.</summary>
    public int load_network_retry_count;

    /// <summary>The time limit for the first attempt to log in, in seconds.</summary>
    public float load_http_request_timeout_initial;

    /// <summary>The factor by which the time limit grows with each further attempt to log in.</summary>
    public float load_http_request_timeout_multiplier;

    /// <summary>The highest time limit for an attempt to log in, in seconds.</summary>
    public float load_http_request_timeout_max;

    /// <summary>The version of the server's interface, which each request URL contains between the server's address and the path.</summary>
    /// <remarks>It must contain its own "/", because the three parts are joined without separators.</remarks>
    public string serverVersion = "";

    public ServerConnectionInfo[] base_url = [];

    public string bugReport_mycountry = "", bugReport_local = "", bugReport_serverLess = "", bugReport_middleeast = "";

    public string store_AppStore = "", store_GooglePlay = "", store_Cafebazaar = "", store_Myket = "", store_CanDo = "", store_Sibche = "",
        store_Sibapp = "", store_Anardoni = "", store_IA = "", store_Aptoide = "", store_MicrosoftStore = "";

    public string rate_AppStore = "", rate_GooglePlay = "", rate_Cafebazaar = "", rate_Myket = "", rate_CanDo = "", rate_Sibche = "",
        rate_Sibapp = "", rate_Anardoni = "", rate_IA = "", rate_Aptoide = "", rate_MicrosoftStore = "";

    public string terms_fa = "", terms_en = "", credits = "", website = "", telegram_fa = "", telegram_en = "", telegram_ios = "",
        vitrin = "",
        instagram_fa = "", instagram_en = "", instagram_ios = "", share_url = "", tournament = "";

    public string feedback_email_address = "";

    /// <summary>The user name with which moderators log in. If it is empty, moderators cannot log in.</summary>
    public string moderator_user = "";

    /// <summary>The digest of the moderators' password, which <see cref="PasswordDigest"/> creates.</summary>
    public string moderator_pass = "";

    // Keys and ids of the game's accounts with external services. A value is empty if this build has no such account.
    public string appsFlyer_dev_key = "", smartlook_key = "", sentry_dsn = "", gamehub_tournament = "";
    public string adjust_app_token = "", adjust_app_token_GooglePlay = "", adjust_revenue_event = "", adjust_revenue_event_GooglePlay = "";
    public string metrix_reach_level_10 = "", metrix_reach_level_20 = "", metrix_has_purchased = "", metrix_purchase = "";
    // The public keys of the app stores, which verify the signatures of purchases.
    public string billing_key_Cafebazaar = "", billing_key_Myket = "", billing_key_CanDo = "", billing_key_IA = "",
        billing_key_Aptoide = "";
    public string admob_rewarded_ad_unit_id = "", vungle_app_id = "", vungle_placement_id = "", chartboost_app_id = "",
        chartboost_app_signature = "";
    public Dictionary<Connection, string> engineAds_game_id = [];
    public Dictionary<Connection, string> onesignal_android_appID = [];
    public Dictionary<Connection, string> metrix_android_appID = [];

    /// <summary>
    /// The key with which the server encrypts its JavaScript program, and the client decrypts it. It has 32 letters and digits.
    /// </summary>
    public string js_script_key = "";

    /// <summary>
    /// The key with which the client encrypts its own copy of the server's JavaScript program. It has 32 letters and digits.
    /// </summary>
    public string js_script_cache_key = "";

    /// <summary>All text settings, such as links and request paths, by the names of their fields.</summary>
    /// <remarks>This also includes parameter names. The value is null for fields that are not texts.</remarks>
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

    /// <summary>Throws an exception if the configuration lacks one of the encryption keys for the server's JavaScript program.</summary>
    /// <remarks>Without these keys, every session would fail and the game would reload forever.</remarks>
    public void RequireKeys()
    {
        foreach (var name in new[] { nameof(js_script_key), nameof(js_script_cache_key) })
            if (urls[name] == "")
                throw new InvalidOperationException($"The game cannot start: app-data has no {name}.");
    }

    /// <summary>Returns a text setting, such as a link, by the name of its field, such as "website".</summary>
    /// <exception cref="ArgumentException">There is no text setting with this name.</exception>
    public string GetURL(string url) =>
        urls.GetValueOrDefault(url) ?? throw new ArgumentException($"The configuration has no text \"{url}\".");

    /// <summary>
    /// Returns the link whose name starts with the given text, such as "telegram", in the version for the player's platform or language.
    /// </summary>
    /// <remarks>In the App Store build, this is the iOS version, otherwise the version for the player's language.</remarks>
    public string GetSpecificURL(string name) => GetURL(
        name + (market == Market.AppStore ? "_ios" : Localization.instance?.locale == Localization.Locales.fa_IR ? "_fa" : "_en"));

    /// <summary>
    /// Returns the address of the current game server, followed by the version of the server's interface if <paramref name="withVersion"/>
    /// is true. The path of each request is appended to this address.
    /// </summary>
    public string GetBaseURL(bool withVersion) => ServerSelector.currentServerBaseUrl.url + (withVersion ? serverVersion : "");

    public string GetBugReportURL() => connection switch
    {
        Connection.mycountry => bugReport_mycountry,
        Connection.local => bugReport_local,
        Connection.middleeast => isMyCountryTimezone() ? bugReport_mycountry : bugReport_middleeast,
        _ => bugReport_serverLess,
    };

    public string GetStoreURL() => GetAppLink("store_" + StoreName(defaultName: "Cafebazaar"));

    public string GetRateURL() => GetAppLink("rate_" + StoreName(defaultName: "GooglePlay"));

    string GetAppLink(string link) => GetURL(link).Replace("[appId]", App.Platform.Device.ApplicationId);

    string StoreName(string defaultName) => market switch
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
        _ => defaultName,
    };

    public bool IsModerator(string user, string password) =>
        moderator_user != "" && user == moderator_user && PasswordDigest.Matches(password, moderator_pass);

    public string GetBrokerHostName() =>
        ScriptEngine.instance!.EvaluateFormula("get_proper_broker_hostname",
            ("type", "chatVersion2"), ("region", connection.ToString())).AsString;

    public int GetBrokerPort() => ScriptEngine.instance!.EvaluateFormula("get_proper_broker_port", ("type", "chatVersion2")).AsInt;

    public static bool isMyCountryTimezone() =>
        GetTimeZoneStandardName() is "+0330" or "+330" or "IRST" || App.Platform.Device.TimeZone.BaseUtcOffset == new TimeSpan(3, 30, 0);

    public static string GetTimeZoneStandardName() => App.Platform.Device.TimeZone.StandardName;
}
