/*
 * Runs the shipped rules on a player without any server and checks the amounts they work with. A
 * test sets level, money and goods, fires events with Do, and reads the outcome from the player,
 * from the shared element or, through Ask, from the rules themselves. The level and status of that
 * element carry over from one call to the next within a test, so the order of the calls matters.
 */
namespace Pellorin.LocalServer;

/// <summary>Checks what the rules take from the player and give in return for buildings, goods and levels.</summary>
public sealed class PlayersActionsTests : RulesTest
{
    /// <summary>
    /// The element behind each Do and Ask, whatever kind the call names. The test runner creates
    /// the class anew for each case, so no level is left over from another one.
    /// </summary>
    readonly TestMapElement thing = new();

    [Fact]
    public void Building_and_upgrading_a_house_costs_money_and_adds_population()
    {
        Player.level = 5;
        Give(money: 1000, Resource.Type.brick, 10);

        Assert.True(Do("smallHouse", "OnCreateStarted"));
        Assert.Equal((true, 1), (Player.money < 1000, thing.level));
        // Noted after building, so that the upgrade is checked to the exact amount (380 money and
        // 1 brick), while of the building price only its existence is checked.
        var (money, bricks) = (Player.money, Count("brick"));
        Assert.Equal(1, Player.buildingCount.Count(MapElement.Type.smallHouse));

        // Population is read after opening: 12 at level 1 and 18 at level 2, so the upgrade adds 6
        // and does not add 18 to the 12.
        Do("smallHouse", "OnOpen", ("level", 1));
        Assert.Equal(12, Player.population);

        Assert.True(Do("smallHouse", "OnUpgrade"));
        Assert.Equal((money - 380, bricks - 1, 2), (Player.money, Count("brick"), thing.level));

        Do("smallHouse", "OnOpen", ("level", 2));
        Assert.Equal(18, Player.population);
    }

    [Theory]
    [InlineData(1, 1000, false)] // The house is not unlocked yet.
    [InlineData(2, 100, false)] // The player has not enough money.
    [InlineData(2, 1000, true)]
    public void A_house_can_be_built_only_from_its_level_and_with_enough_money(int level, int money, bool allowed)
    {
        Player.level = level;
        Give(money, Resource.Type.brick, 1);
        Assert.Equal(allowed, Do("smallHouse", "OnCreateStarted"));
        // A refused house must leave the money untouched, and an allowed one must cost something.
        Assert.Equal(allowed, Player.money < money);
    }

    [Fact]
    public void Building_more_houses_than_allowed_is_refused()
    {
        Player.level = 2;
        Give(money: 1000, Resource.Type.brick, 10);
        Assert.True(Do("smallHouse", "OnCreateStarted"));
        // The first house was never opened. It counts towards the limit from OnCreateStarted on.
        Assert.False(Do("smallHouse", "OnCreateStarted"));
    }

    /// <summary>These buildings are in a new city at level 0. If one of the last three is missing, the game adds it by itself.</summary>
    [Theory]
    [InlineData("club", 300, 120)]
    [InlineData("bridge", 250, 60)]
    [InlineData("caravansary", 600, 120)]
    [InlineData("tradeCenter", 2000, 0)]
    [InlineData("harbor", 5000, 0)]
    [InlineData("tribeBuilding", 0, 0)]
    public void A_locked_building_is_unlocked_by_its_first_upgrade(string kind, int price, int seconds)
    {
        // He gets exactly the price, so the balance of 0 below proves the amount.
        Give(money: price, Resource.Type.brick, 5);
        Player.storage.Increase(Resource.Type.rope, 3);
        Assert.Equal("true", Ask(kind, "upgradable").AsString);
        Assert.Equal(seconds, Ask(kind, "constructionTime", ("level", 0)).AsInt);
        Assert.True(Do(kind, "OnUpgrade"));
        Assert.Equal((0, 1), (Player.money, thing.level));

        // The rows with 0 seconds are the buildings that the game adds by itself, so constructing
        // them must not require anything.
        if (seconds == 0)
            Assert.Empty(Ask(kind, "constructionRequirements").AsMap!);
    }

    [Theory]
    [InlineData("storage", "capacity", 105, 160)]
    [InlineData("smallHut", "population", 8, 10)]
    public void An_upgrade_adds_capacity_only_after_the_building_was_opened(string kind, string room, int before, int after)
    {
        // Puts the shared element at level 3 in the given state before asking. The tuple below
        // evaluates its parts from left to right, so each answer belongs to its own state: storage
        // gives 105, 105 and then 160.
        int At(Building.State state)
        {
            (thing.level, thing.status) = (3, (int)state);
            return Ask(kind, room).AsInt;
        }

        Assert.Equal((before, before, after),
            (At(Building.State.underConstruction), At(Building.State.opening), At(Building.State.normal)));
    }

    /// <summary>The edit screen shows the same amounts.</summary>
    [Theory]
    [InlineData("quadLightOutCyan", "money", 8)] // Half of 15.
    [InlineData("survive", "brick", 2)] // Half of 3.
    [InlineData("sense", "brick", 0)] // Half of 1.
    public void A_refund_is_half_of_the_price_rounded_to_the_even_number(string kind, string item, int refund)
    {
        Do(kind, "OnDestroy");
        // The player owned nothing before, so the whole amount is the refund: 7.5 becomes 8, 1.5
        // becomes 2 and 0.5 becomes 0.
        Assert.Equal(refund, Player.GetResourceCount(Resource.GetType(item)));
    }

    /// <summary>
    /// A checkpoint that has just been reached no longer counts as the next one: 9 collections lead
    /// to 10, but 10 lead to 30. After the last one the answer is 0.
    /// </summary>
    [Theory]
    [InlineData(9, 10)]
    [InlineData(10, 30)]
    [InlineData(150, 0)] // The animal is fully grown.
    public void An_animal_grows_after_a_certain_number_of_collections(int collects, int next) =>
        Assert.Equal(next, Ask("rabbit", "nextInteractCheckpoint", ("interactCount", collects)).AsInt);

    [Fact]
    public void Collecting_goods_gives_experience_and_selling_them_gives_money()
    {
        var xp = Player.xp;
        Do("plantProducer", "OnCollect", ("product", "turnip"));
        Assert.Equal((2, xp + 2), (Count("turnip"), Player.xp));

        // One turnip too many refuses the whole sale. The next line shows that both turnips are
        // still there.
        Assert.False(Do("storage", "OnSystemSell", ("product", "turnip"), ("amount", 3)));
        Assert.True(Do("storage", "OnSystemSell", ("product", "turnip"), ("amount", 2)));
        Assert.Equal((0, 19), (Count("turnip"), Player.money));
    }

    [Theory]
    [InlineData("carrot", 4, 1)]
    [InlineData("carrot", 40, 7)]
    [InlineData("dragon", 4, 10)]
    [InlineData("brick", 1, 3)] // No factory makes bricks.
    [InlineData("money", 120, 2)]
    [InlineData("gem", 5, 5)]
    public void The_gems_for_missing_items_depend_on_the_price_of_the_items(string item, int count, int gems) =>
        Assert.Equal(gems, new Requirement(item, count).ToGems());

    [Fact]
    public void A_level_up_gives_the_reward_of_the_old_level()
    {
        Player.level = 3;
        Do("player", "OnLevelUp");
        Assert.Equal((4, 300, 2, 1), (Player.level, Player.money, Player.pearl, Count("box")));
    }

    Variant Ask(string kind, string attribute, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        Rules.GetVariable("@" + attribute, new(kind, thing, arguments: arguments));

    int Count(string item) => Player.storage.Count(Resource.GetType(item));

    void Give(int money, Resource.Type item, int count)
    {
        // Money is set to the amount, whereas the goods are added to what is in the storage.
        Player.setVariable("money", new(money));
        Player.storage.Increase(item, count);
    }

    /// <summary>Fires an event of the rules if their check allows it, as the game does.</summary>
    bool Do(string instance, string action, params ReadOnlySpan<(string Name, Variant Value)> arguments)
    {
        // Check and event share one context, and the event is not fired when the check refuses. A
        // false result therefore comes from either of them.
        var question = new Scripting.ExecutionContext(instance, thing, action, arguments);
        return Rules.FireCheck(question) && Rules.FireEvent(question);
    }
}
