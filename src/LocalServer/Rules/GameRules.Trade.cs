using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// Rules for customers, caravans and the trader.
static partial class GameRules
{
    /// <summary>The name of the variable with the time until which caravans bring twice as many building materials.</summary>
    /// <remarks>The variable is empty until the player has used this offer for the first time.</remarks>
    const string boostEnd = "_player.metadata.rovuv.boost_expire_date";

    static void AddTrade(Script rules)
    {
        FindOrAdd(rules, "player").Set("orderCount", Var("@orderPlaces") + Var("@orderQueue"));
        // The more customers the player has, the longer the next one takes to arrive.
        rules.Formula("order_delay", Return((Var("n") - Var("player.orderQueue")) * 60));

        // The large sample city has level 12, and its owner should not be greeted with an advert.
        rules.Formula("special_offer_active", If(Var("_player.level") > 12, Return(1)), Return(0));
        // This offer doubles what caravans bring, so the player should have loaded a first caravan before it appears.
        rules.Formula("rovuv_offer_active", If(Var("_player.level") > 5, Return(1)), Return(0));

        FindOrAdd(rules, "caravansary").Set("boostEnabled",
            If(Var(boostEnd).Is(""), Return(0)).Elif(Var(boostEnd) > Var("_timestamp"), Return(1)), Return(0));

        // The game rounds the price down to full hundreds, so the rules round it up before.
        FindOrAdd(rules, "tradeCenter")
            .Set("tradePrice", Ceil(Var("product_price") * Var("count") * 2 / 100) * 100)
            .Check("OnSystemBuy",
                Require(Var("_player.storageCurrentCapacity") + Var("count") <= Var("_player.storageMaxCapacity")),
                Require(Call("amount_of", ("name", Var("costType"))) >= Var("costAmount")))
            .Event("OnSystemBuy",
                Let("_player.resourceUpdateReason", "TradeCenter"),
                If(Var("costType").Is("gem"), Change("_player.pearl", "-=", Var("costAmount")))
                    .Else(Change("_player.money", "-=", Var("costAmount"))),
                Change("_player.storage.[product]", "+=", Var("count")));
    }
}
