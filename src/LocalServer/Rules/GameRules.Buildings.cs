using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// Rules for what the player pays to construct and upgrade buildings, and for what the player gets from them. The game only animates the
// costs and rewards. These rules change the player's goods.
static partial class GameRules
{
    /// <summary>The names of the tables that describe what the player can build, such as "factory" and "decoration".</summary>
    /// <remarks>Each table is also a model in the game rules.</remarks>
    static readonly string[] buildings = ["service", "port", "residency", "factory", "decoration", "land"];

    static void AddBuildings(Script rules, Table animalLevels)
    {
        rules.Model("building")
            .Check("OnCreateStarted",
                Require(Var("@constructionLimit").Is(-1) | (Var("_player.buildingCount.[@name]") < Var("@constructionLimit"))),
                Require(CanPay("@constructionRequirements")))
            .Event("OnCreateStarted",
                Give("@constructionRequirements", "OnCreateStarted", times: -1),
                Change("_player.buildingCount.[@name]", "+=", 1),
                Let("@level", 1))
            .Check("OnUpgrade", Require(Var("@level") < Var("@maxLevel")), Require(CanPay("@upgradeRequirements")))
            .Event("OnUpgrade", Give("@upgradeRequirements", "OnUpgrade", times: -1), Change("@level", "+=", 1))
            .Event("OnUpgradeCompleted")
            .Event("OnOpen", Change("_player.xp", "+=", Var("@xpGain")), Give("@openingReward", "RewardCollect"))
            .Event("OnMove")
            .Event("OnDestroy",
                Change("_player.buildingCount.[@name]", "-=", 1),
                Give("@constructionRequirements", "OnDestroy", times: Var("@refundRate")));
        var models = buildings.ToDictionary(name => name, name => rules.Model(name, "building"));

        models["residency"].Event("OnOpen", Change("_player.population", "+=", Var("@thisLevelAddedPopulation")));
        models["factory"]
            .Event("OnCollect",
                Change("_player.storage.[product]", "+=", Var("@collectItemCount")),
                Change("_player.xp", "+=", Var("product.xp")))
            .Event("OnCreateProductFinished", Return(true));
        FindOrAdd(rules, "storage")
            .Set("canUpgradeLevel", Var("_player.level") >= 5)
            .Event("OnOpen", Change("_player.storageMaxCapacity", "+=", Growth("capacity")))
            .Check("OnSystemSell", Require(Var("_player.storage.[product]") >= Var("amount")))
            .Event("OnSystemSell",
                Let("_player.resourceUpdateReason", "TradeCenter"),
                Change("_player.storage.[product]", "-=", Var("amount")),
                Change("_player.money", "+=", Ceil(Var("product.price") * Var("amount") * Var("@systemSellRatio"))));

        foreach (var instance in rules.Instances)
            if (instance.Parent == "residency")
                instance.Set("thisLevelAddedPopulation", Growth("population"))
                    .Set("nextLevelAddedPopulation",
                        If(Var("@level") >= Var("@maxLevel"), Return(0)),
                        Return(Var("@population[@level+1]") - Var("@population[@level]")));
            else if (instance.Parent == "factory")
                AddGrowingUp(instance, animalLevels);
    }

    /// <summary>
    /// Returns an expression for the amount by which an attribute of a building, such as its capacity, has grown with the current level.
    /// </summary>
    static Expression Growth(string attribute) => Var($"@{attribute}[@level]") - Var($"@{attribute}[@level-1]");

    /// <summary>
    /// Adds the rules by which an animal reaches its next level after the player has collected from it a certain number of times.
    /// </summary>
    /// <remarks>
    /// The rules also give the numbers of collections at which the current and the next level start. After the last level, the next number
    /// is 0.
    /// </remarks>
    static void AddGrowingUp(Instance factory, Table animalLevels)
    {
        var steps = animalLevels.Rows.Select(row => (Level: row.Number("level"), Collects: row.Number("collects"))).ToList();
        var collects = Var("interactCount");
        factory
            .Set("levelForInteractCount", [.. steps.AsEnumerable().Reverse().Select(step =>
                If(collects >= step.Collects, Return(Min(step.Level, Var("@maxLevel")))))])
            .Set("previousInteractCheckpoint", [.. steps.AsEnumerable().Reverse().Select(step =>
                If(collects >= step.Collects, Return(step.Collects)))])
            .Set("nextInteractCheckpoint", [.. steps.Select(step =>
                If(collects < step.Collects, Return(step.Collects))), Return(0)]);
    }
}
