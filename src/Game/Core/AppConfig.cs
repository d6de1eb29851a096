using Pellorin.Engine;
using Pellorin.Protocol;

namespace Pellorin.Core;

/// <summary>The configuration of one build.</summary>
public sealed class AppConfig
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

    public const string DEF_FIRE_EVENT = "event/fire";
    public const string DEF_SYNC_TIME = "event/timesync";
    public const string DEF_LOAD_URL = "player/load";
    public const string DEF_PROFILE_URL = "player/profile";
    public const string DEF_SIGNUP_URL = "player/signup";
    public const string DEF_VISIT_URL = "player/visit";

    // The two keys are a development pair: they move to "app-data" with the rest.
    public static AppConfig Load() => new()
    {
        js_script_key = "v7Qm2xTzK9bLr4WnYc8HsJ5dEuG3pAf6",
        js_script_cache_key = "Nk3Zt8RwPq5XyVb2MjC7gLh9DsFe4UaT",
    };

    /// <summary>The chosen server's.</summary>
    public string GetBaseURL(bool withVersion) => ServerSelector.currentServerBaseUrl.url + (withVersion ? serverVersion : "");

    public string GetStoreURL() => "";

    /// <summary>The device stands at UTC+03:30.</summary>
    public static bool isMyCountryTimezone() => App.Platform.Device.TimeZone is var zone
        && (zone.BaseUtcOffset == new TimeSpan(3, 30, 0) || zone.StandardName is "+0330" or "+330" or "IRST");

    public string serverVersion = "";
    public ServerConnectionInfo[] base_url = [new(Connection.local, "http://localhost/"), new(Connection.serverLess, "http://localhost/")];
    public string bundleVersion = "1.0.0";
    public Connection connection = Connection.local;
    public Market market = Market.Cafebazaar;
    public bool developmentMode;
    public bool skipTraining;
    public bool freezePlayer;
    public int network_batch_threshold;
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

    /// <summary>The key under which the server enciphers its script program: 32 letters and digits, the same there and here.</summary>
    public string js_script_key = "";

    /// <summary>The key of the program's copy on this device: 32 letters and digits.</summary>
    public string js_script_cache_key = "";
}
