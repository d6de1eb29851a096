using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// What customers, caravans and the dealer go by.
static partial class GameRules
{
    /// <summary>Empty until the player has had a boost.</summary>
    const string boostEnd = "_player.metadata.rovuv.boost_expire_date";

    static void AddTrade(Script rules)
    {
        FindOrAdd(rules, "player").Set("orderCount", Var("@orderPlaces") + Var("@orderQueue"));
        // The more customers there are, the longer the next one takes.
        rules.Formula("order_delay", Return((Var("n") - Var("player.orderQueue")) * 60));

        // Nobody is greeted with an advertisement: a new city begins at level 12.
        rules.Formula("special_offer_active", If(Var("_player.level") > 12, Return(1)), Return(0));
        rules.Formula("rovuv_offer_active", If(Var("_player.level") > 5, Return(1)), Return(0)); // his first caravan comes first

        FindOrAdd(rules, "caravansary").Set("boostEnabled",
            If(Var(boostEnd).Is(""), Return(0)).Elif(Var(boostEnd) > Var("_timestamp"), Return(1)), Return(0));

        // The game cuts the price to full hundreds.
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
