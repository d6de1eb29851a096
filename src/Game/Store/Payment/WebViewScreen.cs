using System.Net;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Map;
using Pellorin.Ui;

namespace Pellorin.Store;

/// <summary>Holds the payment page until it is settled, or the player has enough of it.</summary>
public sealed class WebViewScreen : BaseScreen
{
    const string Settled = "paymentsettled", Receipt = "receipt", Error = "error";

    readonly IWebView webViewObject = new OutsideWebView();
    StorePack? storePack;
    bool isSettled;

    public static SceneObject Build()
    {
        var screen = new WebViewScreen();
        return ScreenFrame.Page(screen, new("purchase_title"), new SceneObject("Waiting", Box.Fill())
        {
            new Column { Spacing = 24, Align = Anchor.Center },
            Kit.Icon("pack-gems-4", 260, 220),
            Kit.Paragraph(new("webview_menu_description")),
            new SceneObject("Buttons", Box.Top(76)) { new Row { Align = Anchor.Center }, Kit.Button("red", new("cancel_button"), new(screen.Close)) },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        SceneManager.instance!.DispatchEarthTouch(passTrainingLock: false);
        base.Open(args);
        storePack = (StorePack)payload!["storePack"];
        isSettled = false;
        webViewObject.Load(StoreManager.GetPurchaseUrl(storePack), ChackForUpdate);
    }

    /// <summary>However the screen was closed, the purchase has an end.</summary>
    public override void Closed()
    {
        webViewObject.Close();
        if (!isSettled)
            Finish("", 1, "User canceled");
    }

    /// <summary>Only the first address counts that settles the payment: an error page may repeat it.</summary>
    void ChackForUpdate(string text)
    {
        if (isSettled || !text.Contains(Settled))
            return;
        isSettled = true;
        if (text.Contains(Receipt))
            Finish(RetrieveValueFromEndOfURL(text, Receipt), 0, "");
        else if (text.Contains(Error))
            Finish("", 1, RetrieveValueFromEndOfURL(text, Error));
        else
        {
            Qeltlogger.LogWarning("There is no receipt or error in the web view paymentsettled URL.");
            Finish("", 1, "");
        }
        _navigator.Pop(quick: false);
    }

    void Finish(string token, int response, string message) => IAB.Instance?.OnIABPurchaseFinished(new()
    {
        response = response, message = message, data = new() { purchaseToken = token, productId = storePack!.key },
    });

    /// <summary>What follows a key and the sign after it, up to the end.</summary>
    static string RetrieveValueFromEndOfURL(string url, string key)
    {
        var text = WebUtility.UrlDecode(url);
        return text[Math.Min(text.Length, text.IndexOf(key, StringComparison.Ordinal) + key.Length + 1)..];
    }
}
