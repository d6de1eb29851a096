/*
 * Sets up a player without a server or a loading phase. The constructor puts the player, the
 * script engine and the other session objects into the open scene, and then gives the engine a
 * small set of rules. It leaves the player uninitialized, so derived tests can add event handlers
 * or change the result of NewData before they call Player.Init.
 */
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Players;

/// <summary>Base class for tests of a player with 100 coins, 3 gems and 10 carrots, and with rules for a few items.</summary>
public abstract class PlayerTest : GameTest
{
    readonly ScriptEngine engine = new();

    protected PlayerTest()
    {
        // Buildings outside this list have no count at first. Mill and cow share group 1, so that
        // a group count can add up two types.
        var controller = new AppController
        {
            assetsData = new AssetsData
            {
                buildings = [new()
                {
                    name = "mill", tabGroup = 1,
                }, new() { name = "cow", tabGroup = 1 }, new() { name = "club", tabGroup = 2 }],
            },
        };
        App.Scenes.Open.Last().Add(new SceneObject("Session")
        {
            new PersistanceScript(), new NetworkManager(), new Localization(), Player, engine, new OrderProvider(), controller,
        });
        engine.SetScript(SomeRules());
    }

    protected Player Player { get; } = new();

    /// <summary>
    /// Creates a new object for each call, so a test can change it without affecting others. In the
    /// storage, 601 is carrot.
    /// </summary>
    protected static LoadData NewData() => new()
    {
        Id = 7, Name = "Rovi", Money = 100, Pearl = 3, Xp = 3, Level = 1, Rank = 9, LikesReceivedTotal = 2, Orders = [],
        Storage = new() { [601] = 10, [301] = 4 },
        SettingsData = new() { SettingsData = new() { ["flag.rate"] = "1" }, IsFilled = true, Count = 1 },
    };

    protected static Script SomeRules()
    {
        var rules = NewRules();
        rules.Formula("pearl_missing_money", Return(Var("m") / 10));
        rules.Formula("pearl_missing_resource", Return(Var("c") * Var("p") + 1));
        // The limit is 100 at level 1 and 200 at level 2.
        rules.Instance("player").Set("maxXp", Var("_player.level") * 100);
        rules.Model("product").Event("OnNothing");
        Item("axe", price: 50, seconds: 70, cost: 0);
        Item("carrot", price: 5, seconds: 10, cost: 2);
        Item("turnip", price: 7, seconds: 20, cost: 0);
        Item("carrotSoup", price: 40, seconds: 100, cost: 3, ("carrot", 2), ("turnip", 1), ("axe", 1));
        rules.Model("factory");
        // Carrot is in both lists, so a test can check which factory is chosen.
        rules.Instance("mill", "factory").Set("availableProducts", ListOf("beef", "carrot"));
        rules.Instance("cow", "factory").Set("availableProducts", ListOf("carrot"));
        return rules;

        // The unlock level follows the player's level at the time of evaluation, so a newly
        // created item is one level out of reach.
        void Item(string name, int price, int seconds, int cost, params (string Name, int Count)[] parts) => rules.Instance(name, "product")
            .Set("price", price).Set("productionTime", seconds).Set("cost", cost).Set("unlockLevel", Var("_player.level") + 1)
            .Set("requirements", ListOf([.. parts.Select(part => MapOf(("name", part.Name), ("value", part.Count)))]));
    }
}
