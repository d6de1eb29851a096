namespace Pellorin.LocalServer;

/// <summary>What the rules take and give when the player builds, collects, sells and rises.</summary>
public sealed class PlayersActionsTests : RulesTest
{
    readonly Thing thing = new();

    [Fact]
    public void AHouseCostsGrowsAndIsRefunded()
    {
        Player.level = 5;
        Give(money: 1000, Resource.Type.brick, 10);

        Assert.True(Do("smallHouse", "OnCreateStarted"));
        Assert.Equal((true, 1), (Player.money < 1000, thing.level));
        var (money, bricks) = (Player.money, Count("brick"));
        Assert.Equal(1, Player.buildingCount.Count(MapElement.Type.smallHouse));

        Do("smallHouse", "OnOpen", ("level", new(1)));
        Assert.Equal(12, Player.population);

        Assert.True(Do("smallHouse", "OnUpgrade"));
        Assert.Equal((money - 380, bricks - 1, 2), (Player.money, Count("brick"), thing.level));

        Do("smallHouse", "OnOpen", ("level", new(2)));
        Assert.Equal(18, Player.population);
    }

    [Theory]
    [InlineData(1, 1000, false)] // not yet unlocked
    [InlineData(2, 100, false)] // too poor
    [InlineData(2, 1000, true)]
    public void AHouseNeedsALevelAndMoney(int level, int money, bool allowed)
    {
        Player.level = level;
        Give(money, Resource.Type.brick, 1);
        Assert.Equal(allowed, Do("smallHouse", "OnCreateStarted"));
        Assert.Equal(allowed, Player.money < money);
    }

    [Fact]
    public void OneMoreThanAllowedIsRefused()
    {
        Player.level = 2;
        Give(money: 1000, Resource.Type.brick, 10);
        Assert.True(Do("smallHouse", "OnCreateStarted"));
        Assert.False(Do("smallHouse", "OnCreateStarted"));
    }

    /// <summary>What stands in a new city at level 0. Where it is missing, the game itself puts the last three up, unasked.</summary>
    [Theory]
    [InlineData("club", 300, 120)]
    [InlineData("bridge", 250, 60)]
    [InlineData("caravansary", 600, 120)]
    [InlineData("tradeCenter", 2000, 0)]
    [InlineData("harbor", 5000, 0)]
    [InlineData("tribeBuilding", 0, 0)]
    public void WhatIsLockedIsUnlockedByItsFirstUpgrade(string kind, int price, int seconds)
    {
        Give(money: price, Resource.Type.brick, 5);
        Player.storage.Increase(Resource.Type.rope, 3);
        Assert.Equal("true", Ask(kind, "upgradable").AsString);
        Assert.Equal(seconds, Ask(kind, "constructionTime", ("level", new(0))).AsInt);
        Assert.True(Do(kind, "OnUpgrade"));
        Assert.Equal((0, 1), (Player.money, thing.level));

        if (seconds == 0)
            Assert.Empty(Ask(kind, "constructionRequirements").AsMap!);
    }

    [Theory]
    [InlineData("storage", "capacity", 105, 160)]
    [InlineData("smallHut", "population", 8, 10)]
    public void ANewLevelGivesRoomOnceItIsOpened(string kind, string room, int before, int after)
    {
        int At(Building.State state)
        {
            (thing.level, thing.status) = (3, (int)state);
            return Ask(kind, room).AsInt;
        }

        Assert.Equal((before, before, after), (At(Building.State.underConstruction), At(Building.State.opening), At(Building.State.normal)));
    }

    /// <summary>Half of the price, as the edit screen shows it.</summary>
    [Theory]
    [InlineData("quadLightOutCyan", "money", 8)] // of 15
    [InlineData("survive", "brick", 2)] // of 3
    [InlineData("sense", "brick", 0)] // of 1
    public void ARefundIsRoundedToTheEvenNumber(string kind, string item, int refund)
    {
        Do(kind, "OnDestroy");
        Assert.Equal(refund, Player.GetResourceCount(Resource.GetType(item)));
    }

    [Theory]
    [InlineData(9, 10)]
    [InlineData(10, 30)]
    [InlineData(150, 0)] // grown up
    public void AnAnimalGrowsWithItsCollects(int collects, int next) =>
        Assert.Equal(next, Ask("rabbit", "nextInteractCheckpoint", ("interactCount", new(collects))).AsInt);

    [Fact]
    public void GoodsAreCollectedAndSold()
    {
        var xp = Player.xp;
        Do("plantProducer", "OnCollect", ("product", new("turnip")));
        Assert.Equal((2, xp + 2), (Count("turnip"), Player.xp));

        Assert.False(Do("storage", "OnSystemSell", ("product", new("turnip")), ("amount", new(3))));
        Assert.True(Do("storage", "OnSystemSell", ("product", new("turnip")), ("amount", new(2))));
        Assert.Equal((0, 19), (Count("turnip"), Player.money));
    }

    [Theory]
    [InlineData("carrot", 4, 1)]
    [InlineData("carrot", 40, 7)]
    [InlineData("dragon", 4, 10)]
    [InlineData("brick", 1, 3)] // no factory makes it
    [InlineData("money", 120, 2)]
    [InlineData("gem", 5, 5)]
    public void TheGemsForWhatIsMissingFollowItsPrice(string item, int count, int gems) =>
        Assert.Equal(gems, new Requirement(item, count).ToGems());

    [Fact]
    public void ANewLevelBringsTheOldOnesReward()
    {
        Player.level = 3;
        Do("player", "OnLevelUp");
        Assert.Equal((4, 300, 2, 1), (Player.level, Player.money, Player.pearl, Count("box")));
    }

    Variant Ask(string kind, string attribute, params (string Name, Variant Value)[] arguments)
    {
        var question = new Scripting.ExecutionContext(kind, thing);
        foreach (var (name, value) in arguments)
            question.Arguments[name] = value;
        return Rules.GetVariable("@" + attribute, question);
    }

    int Count(string item) => Player.storage.Count(Resource.GetType(item));

    void Give(int money, Resource.Type item, int count)
    {
        Player.setVariable("money", new(money));
        Player.storage.Increase(item, count);
    }

    /// <summary>As the game does it: asks first, and acts if the answer is yes.</summary>
    bool Do(string instance, string action, params (string Name, Variant Value)[] arguments)
    {
        var question = new Scripting.ExecutionContext(instance, thing, action);
        foreach (var (name, value) in arguments)
            question.Arguments[name] = value;
        return Rules.FireCheck(question) && Rules.FireEvent(question);
    }
}
