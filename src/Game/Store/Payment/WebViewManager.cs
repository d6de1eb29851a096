using System.Net;

namespace Pellorin.Store;

/// <summary>Carries out payments on the server's payment page in the browser, while <see cref="WebViewScreen"/> is open.</summary>
/// <remarks>
/// This object is kept when the screen closes and when the game reloads, so that a player who pays late still receives the pack.
/// </remarks>
public sealed class WebViewManager : MonoSingleton<WebViewManager>
{
    const string Settled = "paymentsettled", Receipt = "receipt", Error = "error";

    /// <summary>The pack that the player is currently paying for. Null when the payment has ended.</summary>
    StorePack? storePack;

    bool isClosedByUser;

    /// <summary>Returns the address of the page on which the player can pay for the given pack.</summary>
    public static string GetPurchaseUrl(StorePack pack)
    {
        var controller = AppController.instance!;
        (string Name, string Value)[] parameters =
        [
            ("playerId", Player.instance!.id.ToString()),
            // The bank's unit of money is a tenth of the unit in the store, so the price gets another zero.
            ("amount", pack.cost.count + "0"),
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

    /// <summary>Reports the purchase as canceled, because the player has closed the screen that waits for the payment.</summary>
    /// <remarks>If the player pays nevertheless, the player still receives the pack.</remarks>
    public void WebViewClosedByUser()
    {
        if (storePack is not { } pack)
            return;
        isClosedByUser = true;
        OnPurchaseFinished(pack, "", 1, "User canceled");
    }

    /// <summary>Ends the purchase if the given web address contains the result of the payment.</summary>
    /// <remarks>Only the first such address counts, because an error page may repeat it.</remarks>
    void ChackForUpdate(string text)
    {
        if (storePack is not { } pack || !text.Contains(Settled))
            return;
        storePack = null;
        if (text.Contains(Receipt))
        {
            Qeltlogger.Log("The receipt retrieved from the web view URL");
            OnPurchaseFinished(pack, RetrieveValueFromEndOfURL(text, Receipt), 0, "");
        }
        else
        {
            var error = text.Contains(Error) ? RetrieveValueFromEndOfURL(text, Error) : "";
            Qeltlogger.LogWarning(error == "" ? "There is no receipt or error in the web view paymentsettled URL."
                : "The error retrieved from the web view URL : " + error);
            if (!isClosedByUser)
                OnPurchaseFinished(pack, "", 1, error);
        }
        if (Navigator.instance?.Peek() is WebViewScreen)
            Navigator.instance.Pop(quick: false);
    }

    /// <summary>Returns the part of a web address that follows the given key and the separator after it.</summary>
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
