/*
 * Checks the queries of ScriptEngine that ask what a player gets at a level. The constructor
 * builds a session with four buildings, a player at level 2 and a small set of rules written in
 * C#, and gives the rules to the engine. The queries evaluate rules that depend on _player.level
 * for levels other than the current one, so the last test checks that the player's level is
 * unchanged afterwards.
 */
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Scripting;

public class LevelQueryTests : GameTest
{
    readonly ScriptEngine engine = new();
    readonly Player player = new() { level = 2 };

    public LevelQueryTests()
    {
        // The queries look for buildings among these names, which also have to exist in
        // MapElement.Type.
        var controller = new AppController
        {
            assetsData = new AssetsData
            {
                buildings = [.. new[] { "mill", "cow", "house", "club" }.Select(name => new BuildingsRules { name = name })],
            },
        };
        App.Scenes.Open.Last().Add(new SceneObject("Session") { controller, player, engine });

        var rules = NewRules();
        rules.Instance("player").Set("maxXp", Var("_player.level") * 100);
        // The limit of the mill is 0 at levels 1 and 2, 1 at levels 3 and 4, and 4 from level 5
        // on.
        rules.Instance("mill").Set("unlockLevel", 3).Set("constructionLimit", ByLevel(0, 0, 1, 1, 4));
        rules.Instance("cow").Set("constructionLimit", ByLevel(2, 2, 1));
        rules.Instance("house").Set("constructionLimit", ByLevel(1, 2, 3, -1));
        // The name of the variable is put together from the level. There is a value for levels 1
        // to 3, so evaluating this limit at level 4 fails, which the last test needs.
        rules.Instance("club").Set("constructionLimit", Var("@oops[_player.level]")).Set("oops1", 1).Set("oops2", 1).Set("oops3", 1);
        rules.Model("product");
        // Products are instances of food, which is derived from product, so the product query has
        // to follow the chain of models.
        rules.Model("food", "product");
        foreach (var (name, level, available) in new[] { ("egg", 3, 1), ("milk", 4, 1), ("bread", 3, 0) })
            rules.Instance(name, "food").Set("unlockLevel", level).Set("isAvailableForFactories", available);
        engine.SetScript(rules);
    }

    /// <summary>Returns a rule with one value for each level from 1 on. The last value also applies to all higher levels.</summary>
    static List<Statement> ByLevel(params int[] values) =>
    [
        .. values.SkipLast(1).Select((value, index) => If(Var("_player.level") < index + 2, Return(value))),
        Return(values[^1]),
    ];

    [Fact]
    public void The_new_buildings_and_products_of_a_level_are_found()
    {
        // From level 2 to 3 the limit of the mill rises from 0 to 1 and that of the house from 2
        // to 3. The cow drops from 2 to 1 and the club stays at 1, so both are left out.
        Assert.Equal(new() { [MapElement.Type.mill] = 1, [MapElement.Type.house] = 1 }, engine.GetUnlockBuildingsInLevel(3));
        Assert.Equal(new() { [MapElement.Type.mill] = 1, [MapElement.Type.house] = 1 }, engine.GetAvailableBuildingsInLevel(3));
        Assert.Equal(["egg"], engine.GetUnlockProductsInLevel(3));
        // The result is the limit at level 9, not the sum of the limits of all levels.
        Assert.Equal(4, engine.GetNumberOfAvailablesUntilLevel(MapElement.Type.mill, 9));
    }

    [Fact]
    public void The_unlock_level_of_a_building_is_found()
    {
        Assert.Equal(3, engine.GetBuildingUnlockLevel("mill"));
        Assert.Equal(1, engine.GetBuildingUnlockLevel("cow"));
        // 0 means that the building is unknown.
        Assert.Equal(0, engine.GetBuildingUnlockLevel("palace"));
    }

    /// <summary>
    /// With one mill, level 4 still allows only 1, so the answer is 5. With four mills no level
    /// allows more, which gives 0. A limit of -1 means no limit, so even nine houses can grow at
    /// level 4.
    /// </summary>
    [Theory]
    [InlineData("mill", 0, 3)]
    [InlineData("mill", 1, 5)]
    [InlineData("mill", 4, 0)]
    [InlineData("house", 9, 4)]
    public void The_next_level_that_allows_one_more_building_is_found(string name, int owned, int level)
    {
        player.buildingCount.setVariable(name, new(owned));
        Assert.Equal(level, engine.GetBuildingAvailabilityLevel(Enum.Parse<MapElement.Type>(name)));
    }

    [Fact]
    public void Queries_about_another_level_do_not_change_the_players_level()
    {
        // A level starts at the maxXp of the level before it: level 2 starts at 1 * 100.
        Assert.Equal(100, engine.GetMinXpForPlayerLevel(2));
        Assert.Equal(0, engine.GetMinXpForPlayerLevel(1));
        // The level has to be restored even if a rule throws in the middle of a query.
        Assert.Throws<ArgumentException>(() => engine.GetNumberOfAvailablesUntilLevel(MapElement.Type.club, 4));
        Assert.Equal(2, player.level);
    }
}
