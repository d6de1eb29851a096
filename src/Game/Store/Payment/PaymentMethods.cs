using static Pellorin.Core.AppConfig;

namespace Pellorin.Store;

/// <summary>
/// The ways in which the player can pay with real money. The market from which the game was installed decides which of them is used.
/// </summary>
/// <remarks>The market can change while the game is running, so determine the way of payment again at each step.</remarks>
public enum PaymentMethod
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

public static class PaymentMethods
{
    /// <summary>Returns the way in which players of the given market pay with real money.</summary>
    public static PaymentMethod GetPaymentMethod(this Market market) => market switch
    {
        Market.GooglePlay or Market.AppStore or Market.MicrosoftStore or Market.BrackwynGooglePlay => PaymentMethod.globalStore,
        Market.Parsian or Market.TelegramParsian => PaymentMethod.gateway,
        Market.WebView => PaymentMethod.webView,
        Market.SibappZarinPal or Market.MicrosoftStoreZarinPal or Market.GooglePlayZarinPal or Market.AnardoniZarinPal
            or Market.SibcheZarinPal or Market.AppStoreZarinPal or Market.BrackwynGooglePlayZarinPal => PaymentMethod.browser,
        _ => PaymentMethod.plugin,
    };

    /// <summary>
    /// Returns the currency that is shown beside prices in real money. Worldwide app stores format their prices themselves.
    /// </summary>
    /// <param name="market">The market that takes the money.</param>
    /// <param name="ofGlobalStore">The text to return for a worldwide app store.</param>
    public static string GetCurrency(this Market market, string ofGlobalStore) => market.GetPaymentMethod() switch
    {
        PaymentMethod.globalStore => ofGlobalStore,
        PaymentMethod.plugin when market is Market.Disabled or Market.Aptoide || !Enum.IsDefined(market) => "$",
        _ => Localization.instance!.GetString("currency_toman"),
    };
}
