using static Pellorin.Core.AppConfig;

namespace Pellorin.Store;

/// <summary>
/// The ways in which the player can pay with real money. The market from which the game was installed decides which of them is used.
/// </summary>
/// <remarks>The market can change while the game is running, so determine the way of payment again at each step.</remarks>
public enum PaymentRoad
{
    /// <summary>The player pays in an app store on this device, which the game reaches through the store's plugin.</summary>
    plugin,

    /// <summary>The player pays in a worldwide app store: Google Play, the App Store or the Microsoft Store.</summary>
    globalStore,

    /// <summary>The player pays on the page of the Parsian bank. The game server provides a token for each payment.</summary>
    gateway,

    /// <summary>The player pays on the game server's payment page, which is shown inside the game.</summary>
    webView,

    /// <summary>
    /// The player pays on the game server's payment page in the browser. The page returns the player to the game with a link.
    /// </summary>
    browser,
}

public static class PaymentRoads
{
    /// <summary>Returns the way in which players of the given market pay with real money.</summary>
    public static PaymentRoad GetRoad(this Market market) => market switch
    {
        Market.GooglePlay or Market.AppStore or Market.MicrosoftStore or Market.BrackwynGooglePlay => PaymentRoad.globalStore,
        Market.Parsian or Market.TelegramParsian => PaymentRoad.gateway,
        Market.WebView => PaymentRoad.webView,
        Market.SibappZarinPal or Market.MicrosoftStoreZarinPal or Market.GooglePlayZarinPal or Market.AnardoniZarinPal
            or Market.SibcheZarinPal or Market.AppStoreZarinPal or Market.BrackwynGooglePlayZarinPal => PaymentRoad.browser,
        _ => PaymentRoad.plugin,
    };

    /// <summary>
    /// Returns the currency that is shown beside prices in real money. Worldwide app stores format their prices themselves.
    /// </summary>
    /// <param name="market">The market that takes the money.</param>
    /// <param name="ofGlobalStore">The text to return for a worldwide app store.</param>
    public static string GetCurrency(this Market market, string ofGlobalStore) => market.GetRoad() switch
    {
        PaymentRoad.globalStore => ofGlobalStore,
        PaymentRoad.plugin when market is Market.Disabled or Market.Aptoide || !Enum.IsDefined(market) => "$",
        _ => Localization.instance!.GetString("currency_toman"),
    };
}
