using static Pellorin.Core.AppConfig;

namespace Pellorin.Store;

/// <summary>How a market takes real money. It can change while the game runs: read it anew at each step.</summary>
public enum PaymentRoad
{
    /// <summary>A store on this device, reached through its plugin.</summary>
    plugin,

    /// <summary>Google Play, the App Store, the Microsoft Store.</summary>
    globalStore,

    /// <summary>The Parsian bank's, with a token of the game server.</summary>
    gateway,

    /// <summary>The server's payment page, inside the game.</summary>
    webView,

    /// <summary>The server's payment page in the browser, which sends the player back with a link.</summary>
    browser,
}

public static class PaymentRoads
{
    public static PaymentRoad GetRoad(this Market market) => market switch
    {
        Market.GooglePlay or Market.AppStore or Market.MicrosoftStore or Market.BrackwynGooglePlay => PaymentRoad.globalStore,
        Market.Parsian or Market.TelegramParsian => PaymentRoad.gateway,
        Market.WebView => PaymentRoad.webView,
        Market.SibappZarinPal or Market.MicrosoftStoreZarinPal or Market.GooglePlayZarinPal or Market.AnardoniZarinPal
            or Market.SibcheZarinPal or Market.AppStoreZarinPal or Market.BrackwynGooglePlayZarinPal => PaymentRoad.browser,
        _ => PaymentRoad.plugin,
    };

    /// <summary>The word beside a price of the catalogue. The global stores write their own.</summary>
    /// <param name="ofGlobalStore">What stands in for it.</param>
    public static string GetCurrency(this Market market, string ofGlobalStore) => market.GetRoad() switch
    {
        PaymentRoad.globalStore => ofGlobalStore,
        PaymentRoad.plugin when market is Market.Disabled or Market.Aptoide || !Enum.IsDefined(market) => "$",
        _ => Localization.instance!.GetString("currency_toman"),
    };
}
