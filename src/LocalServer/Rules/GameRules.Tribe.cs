using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// Rules for the tribes and the ships.
static partial class GameRules
{
    /// <summary>The production levels of products, each with the shortest production time to which it applies.</summary>
    /// <remarks>The higher a product's level, the fewer units a member may request.</remarks>
    static readonly (int Seconds, double Level)[] _productionLevels = [(0, 1), (600, 1.2), (1200, 1.5), (2400, 1.8), (3600, 2)];

    /// <summary>
    /// The price in gems for upgrading a tribe from level 1. For higher levels, it is multiplied by the tribe's current level.
    /// </summary>
    public const int PriceOfTribeLevel = 15;

    /// <summary>The number of league points that the best players of a trade ship win, and the last ones lose.</summary>
    const int LeaguePointsOfTradeShip = 5;

    static void AddTribe(Script rules, Table products)
    {
        FindOrAdd(rules, "tribe")
            .Set("maxMembersLimitByLevel", Return(Var("tribeLevel") * 6))
            .Check("OnCreate", Require(CanPay("@creationCost")))
            .Event("OnCreate", Give("@creationCost", "OnCreateStarted", times: -1))
            .Set("upgradeRequirements", Return(ListOf(MapOf(("name", "gem"), ("value", Var("@level") * PriceOfTribeLevel)))))
            .Check("OnUpgrade", Require(CanPay("@upgradeRequirements")))
            .Event("OnUpgrade", Give("@upgradeRequirements", "OnUpgrade", times: -1))
            // The list row in the game has already removed the donated goods from the warehouse.
            .Event("OnDonate", Change("_player.xp", "+=", Var("product.xp") * Var("count")));
        foreach (var row in products.Rows)
        {
            // Take the last production time, because the earlier ones are for beginners.
            var time = Cell.Seconds(row["productionTime"].Split(", ")[^1].Split(" at ")[0]);
            rules.Instances.Find(instance => instance.Name == row["kind"])!
                .Set("productionLevel", _productionLevels.Last(step => step.Seconds <= time).Level);
        }
    }

    /// <summary>
    /// Adds the rules for the ship race between tribes: the cost of loading a slot, and the contents of the reward chests.
    /// </summary>
    static void AddCoop(Script rules, Table chests)
    {
        FindOrAdd(rules, "harbor")
            .Check("OnCoopShipLoadSlot", Require(Call("amount_of", ("name", Var("product"))) >= Var("count")))
            .Event("OnCoopShipLoadSlot",
                Let("_player.resourceUpdateReason", "OnLoadCargo"),
                Change("_player.storage.[product]", "-=", Var("count")),
                Change("_player.xp", "+=", Var("product.xp") * Var("count")));
        var options = chests.Columns.Skip(1).ToList();
        FindOrAdd(rules, "coop")
            .Set("checkpointsScore2", ListOf([.. chests.Rows.Select(chest => MapOf(("score", chest.Number("score"))))]))
            .Set("finalCoopReward2",
            [
                .. chests.Rows.AsEnumerable().Reverse().Select(chest => If(Var("coopPoint") >= chest.Number("score"),
                    Return(ListOf([.. options.Select(option => Cell.List(chest[option]))])))),
                Return(ListOf()),
            ]);
    }

    /// <summary>Adds the rules for the rewards of a trade ship, which depend on the player's rank among all who have loaded it.</summary>
    static void AddTradeShip(Script rules)
    {
        static Statement Points(int count) => Return(ListOf(MapOf(("name", "leaguePoint"), ("value", count))));
        FindOrAdd(rules, "harbor")
            .Set("rewardedPlayersCount", Return(Min(3, Floor(Var("totalShipMembers") / 2))))
            .Set("finalLeaguePointReward",
                If(Var("localRank") <= Var("@rewardedPlayersCount"), Points(LeaguePointsOfTradeShip)),
                If(Var("localRank") > Var("totalShipMembers") - Var("@rewardedPlayersCount"), Points(-LeaguePointsOfTradeShip)),
                Return(ListOf()))
            .Event("OnHarborCollectReward",
                Foreach("reward", Var("@finalLeaguePointReward"), Change("_player.leaguePoints", "+=", Var("reward.value"))));
    }
}
