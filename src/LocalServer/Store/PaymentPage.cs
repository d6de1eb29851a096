using System.Net;
using System.Text;
using static Pellorin.LocalServer.PaidPack;

namespace Pellorin.LocalServer;

/// <summary>A simulated payment page in the browser, for players whose platform has no app store.</summary>
/// <remarks>
/// At the end, the page sends the player back to the game with a link. If the game is closed before it has verified the payment, the link
/// is opened again at the next log-in.
/// </remarks>
static class PaymentPage
{
    const string Start = "shop/startwebpayment", Finish = "shop/endwebpayment";

    /// <summary>The paths that a browser may request, because they belong to the payment page.</summary>
    public static readonly string[] Paths = [Start, Finish];

    public static void AddTo(GameServer server)
    {
        server.Paths[Start] = request => Begin(server, request);
        server.Paths[Finish] = request => End(server, request);
        server.Paths["shop/getpurchasetoken"] = _ => new Protocol.GetPurchaseTokenResult
        {
            Token = GameServer.MakeSecret(), ExpiresAt = "", OrderId = 1,
        };
        server.LoggingIn += account => Remind(server, account);
    }

    /// <summary>
    /// Notifies the game of a payment in the browser that the game has not verified yet, by opening the payment's link again.
    /// </summary>
    /// <remarks>The game only handles the latest link, so the next payment follows after this one is verified.</remarks>
    public static void Remind(GameServer server, Account account)
    {
        if (Payments.PacksOf(account).Find(pack => pack is { IsConsumed: true, State: (int)Stage.paid }) is { } pack)
            server.OpenLink(LinkOf(pack, response: 0, ""));
    }

    static Reply Begin(GameServer server, GameRequest request)
    {
        var account = server.Accounts.FirstOrDefault(account => account.Player.Id.ToString() == request["playerId"]);
        if (account == null || Payments.Order(server, account, request["package"]) is not { } pack)
            return Page("This pack is not on sale.") with { Status = 404 };
        pack.IsConsumed = true;
        var texts = TextsFor(server, account);
        var message = texts.GetString("billing_message").Split('#');
        return Page($"""
            <p>{message[0]}{texts.GetString("shop_" + pack.Sku)}{message[1]}{pack.Price:n0} {texts.GetString("currency_toman")}{message[2]}</p>
            <p><a class="yes" href="{Link("pay")}">{texts.GetString("billing_pay_button")}</a>
            <a href="{Link("cancel")}">{texts.GetString("cancel_button")}</a> <a href="{Link("fail")}">{texts.GetString("billing_fail_button")}</a></p>
            """);

        string Link(string end) => WebUtility.HtmlEncode(
            $"endwebpayment?order={pack.Receipt}&end={end}&market={WebUtility.UrlEncode(request["market"])}");
    }

    static Reply End(GameServer server, GameRequest request)
    {
        var account = server.Accounts.FirstOrDefault(account => Payments.Find(account, request["order"]) != null);
        if (account == null || Payments.Find(account, request["order"]) is not { } pack)
            return Page("This payment is not known.") with { Status = 404 };
        if (request["end"] == "pay")
            pack.State = Math.Max(pack.State, (int)Stage.paid);
        server.OpenLink(request["end"] switch
        {
            // The game watches the addresses in its own browser window, and recognizes these.
            "pay" when request["market"] == "WebView" => "http://localhost/paymentsettled?receipt=" + pack.Receipt,
            "cancel" when request["market"] == "WebView" => "http://localhost/paymentsettled?error=User%20canceled",
            "fail" when request["market"] == "WebView" => "http://localhost/paymentsettled?error=billing_failed",
            "pay" => LinkOf(pack, response: 0, ""),
            "cancel" => LinkOf(pack, response: 1, "User canceled"),
            _ => LinkOf(pack, response: 1, "billing_failed"),
        });
        return Page($"<p>{TextsFor(server, account).GetString("done_button")}</p>");
    }

    static EnhancedCatalog TextsFor(GameServer server, Account account)
    {
        var (all, english) = (server.Content.Texts, server.Content.Texts["en_US"]);
        return new((all.GetValueOrDefault(account.Data.Language ?? "") ?? english).Data) { Fallback = new(english.Data) };
    }

    static string LinkOf(PaidPack pack, int response, string message) => StoreManager.purchaseDeepLinkUrlPrefix
        + $"message={WebUtility.UrlEncode(message)}&response={response}&token={pack.Receipt}&productId={WebUtility.UrlEncode(pack.Sku)}";

    static Reply Page(string content) => new(200, Encoding.UTF8.GetBytes($$"""
        <!doctype html>
        <html><meta charset="utf-8"><title>Pellorin</title><link rel="icon" href="data:,">
        <style>
          body { font: 22px sans-serif; text-align: center; margin: 15vh 5vw; background: #fff7ea; color: #352a7a }
          p { unicode-bidi: plaintext }
          a { display: inline-block; margin: 8px; padding: 12px 28px; border-radius: 14px; background: #8a7ff0; color: #fff; text-decoration: none }
          a.yes { background: #37b56b }
        </style>
        <h1>Pellorin</h1>
        {{content}}
        </html>
        """)) { ContentType = "text/html; charset=utf-8" };
}
