using System.Text;
using System.Text.Json;

namespace Pellorin.LocalServer;

/// <summary>Verifies purchases for real money, and adds the purchased packs to the players' accounts.</summary>
/// <remarks>
/// Each receipt is credited only once, when it is first verified, to the account that paid. The server also simulates the app stores, which
/// know the purchases that are paid but not consumed.
/// </remarks>
static class Payments
{
    public static void AddTo(GameServer server)
    {
        server.Paths["shop/payment"] = request => Verify(server, request);
        server.Paths["shop/globalPayment"] = request => Verify(server, request);
        server.Paths["billing/order"] = request => Order(server, request);
        server.Paths["billing/pay"] = request => Pay(request.Account, request["receipt"]);
        server.Paths["billing/owned"] = request => Owned(request.Account);
        server.Paths["billing/consume"] = Consume;
        // The answer is always yes, because the game itself counts the videos that the player has watched today.
        server.Paths["ads/canWatchAnyMoreVideoAdsToday"] = _ => new(200);
        server.On("OnExchange", Exchange);
        server.LoggingIn += account => PacksOf(account)
            .FindAll(pack => pack.State == (int)PaidPack.Stage.credited).ForEach(pack => pack.State = (int)PaidPack.Stage.loaded);
    }

    static void Exchange(PlayerAction action)
    {
        if (action.Event.Parameters.ContainsKey("gems"))
            // The server deducts the gems of each event before it calls this method. Add them back, because the rules deduct the price too.
            action.Player.Pearl += action.Number("gems");
        action.Account.Fire("OnExchange", "store", ("key", action["key"]));
    }

    static Reply Owned(Account account)
    {
        var purchases = PacksOf(account).Where(IsOwned).Select(pack => new Purchase { purchaseToken = pack.Receipt, productId = pack.Sku });
        return Text(JsonSerializer.Serialize(new IABInventoryResult { data = new() { purchases = [.. purchases] } }));
    }

    static Reply Verify(GameServer server, GameRequest request)
    {
        var (account, receipt) = (request.Account, request["receipt"]);
        var payer = server.Accounts.FirstOrDefault(known => Find(known, receipt) != null);
        if (payer == null || Find(payer, receipt) is not { State: not (int)PaidPack.Stage.ordered } pack || pack.Sku != request["sku"])
            return Reply.NotFound;
        if (pack.State == (int)PaidPack.Stage.paid)
        {
            Credit(server, payer, pack);
            PaymentPage.Remind(server, payer);
        }
        var reply = new Reply(new NetworkResultData
        {
            PurchasedGemPack = new()
            {
                Name = pack.Sku, Sku = pack.Sku, Price = pack.Price, Quantity = pack.Goods.GetValueOrDefault((int)Resource.Type.gem),
            },
            CurrentGemCount = account.Player.Pearl,
        });
        return reply with { Status = payer == account && pack.State == (int)PaidPack.Stage.credited ? 200 : 409 };
    }

    /// <summary>Adds the contents of a paid pack to the player's account.</summary>
    /// <remarks>
    /// Gems are added at once, everything else later with the waiting events. The event for an earlier purchase in the game may not have
    /// arrived yet. If the player paid gems for missing coins, that event must not take coins from this pack.
    /// </remarks>
    static void Credit(GameServer server, Account account, PaidPack pack)
    {
        account.Now = server.Now;
        account.Player.Pearl += pack.Goods.GetValueOrDefault((int)Resource.Type.gem);
        server.Give(account, pack.Goods.Where(item => item.Key != (int)Resource.Type.gem)
            .ToDictionary(item => ((Resource.Type)item.Key).ToString(), item => item.Value));
        if (account.Ask("singleUseBundlePacksList", "store").AsMap!.Values.Any(once => once.AsMap!["bundle"].AsString == pack.Sku))
            (account.Player.PurchasedSingleUseBundles ??= []).Add(pack.Sku);
        pack.State = (int)PaidPack.Stage.credited;
    }

    static Reply Order(GameServer server, GameRequest request) =>
        Order(server, request.Account, request["sku"]) is { } order ? Text(order.Receipt) : Reply.NotFound;

    /// <summary>Creates the order for a pack that the player wants to buy for real money.</summary>
    /// <returns>The order, or null if there is no such pack.</returns>
    public static PaidPack? Order(GameServer server, Account account, string sku)
    {
        account.Now = server.Now;
        if (Packs.Find(account, sku) is not { } pack)
            return null;
        var order = new PaidPack
        {
            Receipt = GameServer.MakeSecret(),
            Sku = pack.key,
            Price = pack.cost.count,
            Goods = pack.outcomes.ToDictionary(outcome => (int)outcome.product.type, outcome => outcome.total),
        };
        PacksOf(account).Add(order);
        return order;
    }

    static Reply Pay(Account account, string receipt)
    {
        if (Find(account, receipt) is not { } pack)
            return Reply.NotFound;
        pack.State = Math.Max(pack.State, (int)PaidPack.Stage.paid);
        return Text("");
    }

    static Reply Consume(GameRequest request)
    {
        if (PacksOf(request.Account)
            .Find(pack => IsOwned(pack) && pack.Sku == request["sku"] && pack.State != (int)PaidPack.Stage.paid) is not { } pack)
            return Reply.NotFound;
        pack.IsConsumed = true;
        return Text("");
    }

    static bool IsOwned(PaidPack pack) => !pack.IsConsumed && pack.State != (int)PaidPack.Stage.ordered;

    public static List<PaidPack> PacksOf(Account account) => account.Data.PaidPacks ??= [];

    public static PaidPack? Find(Account account, string receipt) => PacksOf(account).Find(pack => pack.Receipt == receipt);

    static Reply Text(string text) => new(200, Encoding.UTF8.GetBytes(text));
}
