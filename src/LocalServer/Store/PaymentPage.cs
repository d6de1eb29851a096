using System.Net;
using System.Text;
using static Pellorin.LocalServer.PaidPack;

namespace Pellorin.LocalServer;

/// <summary>
/// The page on which players pay whose market has no store: it stands in for a bank's. At its end it sends them back into the
/// game with a link. If the game has gone meanwhile, the link comes again with the next log-in.
/// </summary>
static class PaymentPage
{
    public static void AddTo(GameServer server)
    {
        server.Paths["shop/startwebpayment"] = request => Begin(server, request);
        server.Paths["shop/endwebpayment"] = request => End(server, request);
        server.Paths["shop/getpurchasetoken"] = _ => new Protocol.GetPurchaseTokenResult { Token = GameServer.MakeSecret(), ExpiresAt = "", OrderId = 1 };
        server.LoggingIn += account => Remind(server, account);
    }

    /// <summary>Opens the link of a payment that the game has not verified. Only the last one counts there, so they come one by one.</summary>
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
        return Page($"""
            <p>{string.Join(", ", pack.Goods.Select(item => $"{item.Value:n0} {(Resource.Type)item.Key}"))} for {pack.Price:n0} Toman.</p>
            <p>It is only a game: no money is paid.</p>
            <p><a class="yes" href="{Link("pay")}">Pay</a> <a href="{Link("cancel")}">Cancel</a> <a href="{Link("fail")}">Let it fail</a></p>
            """);

        string Link(string end) => WebUtility.HtmlEncode(
            $"endwebpayment?order={pack.Receipt}&end={end}&market={WebUtility.UrlEncode(request["market"])}");
    }

    static Reply End(GameServer server, GameRequest request)
    {
        var pack = server.Accounts.SelectMany(Payments.PacksOf).FirstOrDefault(pack => pack.Receipt == request["order"]);
        if (pack == null)
            return Page("This payment is not known.") with { Status = 404 };
        if (request["end"] == "pay")
            pack.State = Math.Max(pack.State, (int)Stage.paid);
        server.OpenLink(request["end"] switch
        {
            // the game watches where its own browser goes
            "pay" when request["market"] == "WebView" => "http://localhost/paymentsettled?receipt=" + pack.Receipt,
            "cancel" or "fail" when request["market"] == "WebView" => "http://localhost/paymentsettled?error=billing_failed",
            "pay" => LinkOf(pack, response: 0, ""),
            "cancel" => LinkOf(pack, response: 1, "User canceled"),
            _ => LinkOf(pack, response: 1, "billing_failed"),
        });
        return Page("<p>Done. You can close this page and go on playing.</p>");
    }

    static string LinkOf(PaidPack pack, int response, string message) => StoreManager.purchaseDeepLinkUrlPrefix
        + $"message={WebUtility.UrlEncode(message)}&response={response}&token={pack.Receipt}&productId={WebUtility.UrlEncode(pack.Sku)}";

    static Reply Page(string content) => new(200, Encoding.UTF8.GetBytes($$"""
        <!doctype html>
        <html lang="en"><meta charset="utf-8"><title>Pellorin</title><link rel="icon" href="data:,">
        <style>
          body { font: 22px sans-serif; text-align: center; margin: 15vh 5vw; background: #fff7ea; color: #352a7a }
          a { display: inline-block; margin: 8px; padding: 12px 28px; border-radius: 14px; background: #8a7ff0; color: #fff; text-decoration: none }
          a.yes { background: #37b56b }
        </style>
        <h1>Pellorin</h1>
        {{content}}
        </html>
        """)) { ContentType = "text/html; charset=utf-8" };
}
