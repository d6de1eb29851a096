using System.Net;

namespace Pellorin.Store;

/// <summary>
/// The server's payment page, where the game shows it itself. It outlives the screen and the session: whoever pays after all
/// gets his pack.
/// </summary>
public sealed class WebViewManager : MonoSingleton<WebViewManager>
{
    const string Settled = "paymentsettled", Receipt = "receipt", Error = "error";

    /// <summary>What is being paid; null once that is settled.</summary>
    StorePack? storePack;

    bool isClosedByUser;

    /// <summary>The page for a pack.</summary>
    public static string GetPurchaseUrl(StorePack pack)
    {
        var controller = AppController.instance!;
        (string Name, string Value)[] parameters =
        [
            ("playerId", Player.instance!.id.ToString()),
            ("amount", pack.cost.count + "0"), // the bank counts in a tenth of the catalogue's currency
            ("package", pack.key),
            ("mobileNo", MobileNumberRequestPopup.Number),
            ("market", controller.market.ToString()),
            ("version", controller.bundleVersion),
            ("timezone", AppConfig.GetTimeZoneStandardName()),
        ];
        return $"{controller.baseURL}shop/startwebpayment?"
            + string.Join('&', parameters.Select(parameter => $"{parameter.Name}={Uri.EscapeDataString(parameter.Value)}"));
    }

    public void LaunchWebViewPayment(StorePack pack, IWebView webView)
    {
        (storePack, isClosedByUser) = (pack, false);
        webView.Load(GetPurchaseUrl(pack), ChackForUpdate);
    }

    /// <summary>The player has enough of it. What he pays nevertheless still counts.</summary>
    public void WebViewClosedByUser()
    {
        if (storePack is not { } pack)
            return;
        isClosedByUser = true;
        OnPurchaseFinished(pack, "", 1, "User canceled");
    }

    /// <summary>Only the first address counts that settles the payment: an error page may repeat it.</summary>
    void ChackForUpdate(string text)
    {
        if (storePack is not { } pack || !text.Contains(Settled))
            return;
        storePack = null;
        if (text.Contains(Receipt))
            OnPurchaseFinished(pack, RetrieveValueFromEndOfURL(text, Receipt), 0, "");
        else if (!isClosedByUser)
            OnPurchaseFinished(pack, "", 1, text.Contains(Error) ? RetrieveValueFromEndOfURL(text, Error) : "");
        if (Navigator.instance?.Peek() is WebViewScreen)
            Navigator.instance.Pop(quick: false);
    }

    /// <summary>What follows a key and the sign after it, up to the end.</summary>
    static string RetrieveValueFromEndOfURL(string url, string key)
    {
        var text = WebUtility.UrlDecode(url);
        return text[Math.Min(text.Length, text.IndexOf(key, StringComparison.Ordinal) + key.Length + 1)..];
    }

    static void OnPurchaseFinished(StorePack pack, string token, int response, string message) => IAB.Instance?.OnIABPurchaseFinished(new()
    {
        response = response, message = message, data = new() { purchaseToken = token, productId = pack.key },
    });
}
