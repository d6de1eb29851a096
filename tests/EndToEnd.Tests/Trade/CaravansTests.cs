namespace Pellorin.EndToEnd;

/// <summary>Tests the journey of a caravan: the player loads its wagons, and it returns with building materials.</summary>
public sealed class CaravansTests : GameplayTest
{
    static Caravansary Caravansary => SceneManager.instance!.mapElements.Get<Caravansary>(MapElement.Type.caravansary)!;

    static PortLine Line => Caravansary.lines[0];

    [Theory, InlineData(false), InlineData(true)]
    public void A_loaded_caravan_returns_with_building_materials_even_if_the_game_was_closed(bool isGameClosed)
    {
        Assert.Equal([1, 2, 0], Caravansary.lines.Select(line => line.locked ? 0 : line.position));
        var (first, money, xp) = (Line.baseData!.Id, Player.money, Player.xp);
        var pay = Line.orders!.Sum(wagon => wagon.money);
        var gain = Line.orders!.Sum(wagon => wagon.xp);
        foreach (var wagon in Line.orders!.ToList())
        {
            Assert.True(wagon.feasible); // The first caravan only requests goods that the player has.
            wagon.RequestChangeState(PortOrder.State.loaded, null);
            Pass(1);
        }
        Assert.Equal((money + pay, xp + gain), (Player.money, Player.xp));
        Assert.True(Line.waiting && Line.baseData.Id != first);
        Assert.Equal(Account.Money, Player.money);

        if (isGameClosed)
        {
            Clock.Advance(TimeSpan.FromMinutes(31));
            StartGame();
        }
        else
            Pass(31 * 60, frame: 1);

        Assert.False(Line.waiting);
        Assert.True(Caravansary.HasReward());
        foreach (var wagon in Line.orders!)
        {
            var reward = Assert.Single(wagon.rewards);
            var before = reward.product.numAvailables;
            Caravansary.CollectCargoRewards(wagon);
            wagon.RequestChangeState(PortOrder.State.loading, null);
            Assert.Equal(before + reward.count, reward.product.numAvailables);
        }
        Pass(40);
        foreach (var item in Account.Storage)
            Assert.Equal(item.Value, Player.storage.Count((Resource.Type)item.Key));

        StartGame();
        Assert.All(Line.orders!, wagon => Assert.Equal(PortOrder.State.loading, wagon.state));
    }

    /// <summary>
    /// Each level-up replaces the object of the last caravan, which is still locked. If the old object stayed subscribed to events, it
    /// would keep its whole session in memory.
    /// </summary>
    [Fact]
    public void The_caravan_object_that_a_level_up_replaces_is_released_from_memory()
    {
        Rise();
        var line = LastLine();
        Rise();
        GC.Collect();
        Assert.False(line.IsAlive);

        static WeakReference LastLine() => new(Caravansary.lines[^1]);

        void Rise()
        {
            Player.xp = Player.maxXp;
            PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
            Pass(1);
            Click("ok_button");
            Pass(5);
        }
    }

    [Fact]
    public void A_caravan_that_a_new_level_unlocks_can_be_loaded_at_once()
    {
        Account.Level = 13; // The next level unlocks the third caravan, which has four wagons.
        StartGame();
        Account.Xp = Player.xp = Player.maxXp - 1;
        Line.orders![0].RequestChangeState(PortOrder.State.loaded, null);
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(1);
        Click("ok_button");
        Pass(5);
        Assert.Equal(4, Caravansary.lines[2].orders?.Count);
    }

    [Theory]
    [InlineData(null, 5)]
    [InlineData(5, 0)]
    public void A_caravans_journey_can_be_ended_early_for_gems_or_a_video(int? videoGems, int gems)
    {
        foreach (var wagon in Line.orders!.ToList())
            wagon.RequestChangeState(PortOrder.State.loaded, null);
        Assert.False(Line.gemConsumeAllowed); // The journey can be ended early only after the server has sent the next wagons.
        PassUntil(() => Line.gemConsumeAllowed);

        Line.ForcedArrival(videoGems, gems);
        Pass(35);

        Assert.False(Line.waiting);
        Assert.Equal(0, Account.Ports.Find(port => port.BaseData.Id == Caravansary.id)!.Lines![0].ArrivalTime);
    }
}
