using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// What building, growing and collecting need and do. The game only shows costs and rewards flying: they are applied here.
static partial class GameRules
{
    /// <summary>The tables of what is built; each of them is a model.</summary>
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
            else if (instance.Name.EndsWith("Reward"))
                instance.Set("refundRate", 1); // half a token would be none
    }

    /// <summary>What the building's present level brought.</summary>
    static Expression Growth(string attribute) => Var($"@{attribute}[@level]") - Var($"@{attribute}[@level-1]");

    /// <summary>The game names a number of collects: which level it is worth, and the steps around it. None follows the last.</summary>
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
