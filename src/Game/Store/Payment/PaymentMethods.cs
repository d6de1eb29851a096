using static Pellorin.Core.AppConfig;

namespace Pellorin.Store;

/// <summary>The ways in which the player can pay with real money.</summary>
/// <remarks>
/// The market from which the game was installed decides which way is used. The market can change while the game is running, so determine
/// the way of payment again at each step.
/// </remarks>
public enum PaymentMethod
{
    /// <summary>The player pays in an app store that is installed on this device.</summary>
    /// <remarks>The game reaches the store through its plugin.</remarks>
    plugin,

    /// <summary>The player pays in a worldwide app store: Google Play, the App Store or the Microsoft Store.</summary>
    globalStore,

    /// <summary>The player pays on the web page of the Parsian bank.</summary>
    /// <remarks>The game server provides a token for each payment.</remarks>
    gateway,

    /// <summary>The player pays on the game server's payment page in the browser, while <see cref="WebViewScreen"/> is open.</summary>
    webView,

    /// <summary>The player pays on the game server's payment page in the browser.</summary>
    /// <remarks>The page returns the player to the game with a link.</remarks>
    browser,
}

public static class PaymentMethods
{
    /// <summary>Returns how players pay with real money if they have installed the game from the given market.</summary>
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
    /// Returns the currency to show beside prices in real money, or <paramref name="ofGlobalStore"/> for worldwide app stores.
    /// </summary>
    /// <remarks>These stores format their prices themselves.</remarks>
    public static string GetCurrency(this Market market, string ofGlobalStore) => market.GetPaymentMethod() switch
    {
        PaymentMethod.globalStore => ofGlobalStore,
        PaymentMethod.plugin when market is Market.Disabled or Market.Aptoide || !Enum.IsDefined(market) => "$",
        _ => Localization.instance!.GetString("currency_toman"),
    };
}
