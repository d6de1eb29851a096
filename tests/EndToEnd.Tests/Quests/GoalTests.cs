/*
 * Checks quest goals from the player's action to the counter in the JavaScript program.
 * CountProgress installs a goal, performs the action on the game's own objects and returns the
 * difference between two readings of the counter. The actions share one city and run in order: the
 * money and goods added after the purchase are there for the later steps.
 */
namespace Pellorin.EndToEnd;

/// <summary>Tests that each type of quest goal counts the events that the game sends when the player performs the action.</summary>
public sealed class GoalTests : GameplayTest
{
    /// <summary>
    /// The query is evaluated anew at each use, so it sees the map as it is at that moment.
    /// </summary>
    static IEnumerable<T> All<T>() where T : Building => SceneManager.instance!.mapElements.OfType<T>();

    [Fact]
    public void Each_type_of_goal_counts_the_matching_action()
    {
        var field = All<Factory2>().First(maker => maker.workingState == FactoryProduct.State.ready);
        // Product 0 marks an empty place. The product is read before the harvest because the goal
        // must name it.
        var ripe = field.data!.StorageLine.First(place => place.Product != 0).Product;
        Assert.Equal(1, CountProgress($"collect 9 {(Resource.Type)ripe}", () => field.Collect(0)));
        Assert.Equal(1, CountProgress("make 9 carrot", () => Assert.True(
            All<Factory2>().First(maker => maker.type == MapElement.Type.plantProducer && maker.data!.FreeQueueSlot != null)
                .Produce(new("carrot")))));

        var dealer = All<TradeCenter>().Single();
        var pack = dealer.packs.First(offer => offer.cost.name == "money");
        // A goal does not count beyond its target: a pack of 20 would advance it by 9, a pack of 5
        // by 5.
        Assert.Equal(Math.Min(9, pack.outcomes[0].count), CountProgress("buy 9", () =>
            ((TradeCenterScreen)Navigator.instance!.Push(Navigator.ScreenType.tradecenter, new(dealer, null))!).BuyOffer(pack, 0, 0)));

        Player.setVariable("money", new(100_000));
        foreach (var item in Player.storage.allKeis)
            Player.storage.Increase(item, 10);
        Assert.Equal(1, CountProgress("build 9 smallHut", () => Build(MapElement.Type.smallHut)));
        Assert.Equal(1, CountProgress("decorate 9", () => Build(MapElement.Type.legoRed0)));
        Assert.Equal(1, CountProgress("decorate 9", () => Build(MapElement.Type.brickyBlock)));
        // Assert.True makes a refused upgrade fail here, instead of looking like an upgrade that
        // was not counted.
        Assert.Equal(1, CountProgress("upgrade 9",
            () => Assert.True(All<Residency>().First(home => home.upgradeRequirements.enough).Upgrade(0))));
        var club = All<Club>().Single();
        // The level is set in the game and in the server's account, so that both agree on the
        // state from which the club is upgraded.
        club.level = Account.Find(club.id).Level = 0;
        // The club is only unlocked, which does not count as an upgrade.
        Assert.Equal(0, CountProgress("upgrade 9", () => Assert.True(club.Upgrade(0))));
        Assert.Equal(1, CountProgress("clear 9", () =>
        {
            var land = All<Obstacle>().First(land => !land.locked);
            Assert.True(land.Upgrade(0));
            // Land that needs time to clear is finished at once, and the tap then completes the
            // clearing. All the steps together must count once.
            if (land.state == Building.State.underConstruction)
                land.FinishCreate(1, setToOpening: true);
            Tap(land);
        }));
        Assert.Equal(1, CountProgress("serve 9", () => OrderProvider.Instance!.CurrentOrderCharacters[0].Order.Fill(0, 0)));
        // A line without orders is treated as empty, and First fails if no wagon can be loaded.
        Assert.Equal(1, CountProgress("load 9", () => Caravansary.instance!.lines.Where(line => line is { locked: false, waiting: false })
            .SelectMany(line => line.orders ?? []).First(wagon => wagon.feasible).RequestChangeState(PortOrder.State.loaded, null)));
        // The popup is opened before the measurement, so that only the click on its button is
        // counted.
        var offer = (SystemSellPopup)PopupManager.instance!.Add(PopupManager.PopupType.systemSell, new Dictionary<string, object>
        {
            ["storage"] = All<Storage>().Single(), ["requirment"] = new Requirement("carrot", 1),
        });
        Pass(1);
        Assert.Equal(9, CountProgress("sell 9", offer.acceptButton!.Click)); // The popup sells half of the stock at once.
    }

    /// <summary>Performs an action and returns by how much the goal has advanced.</summary>
    int CountProgress(string goal, Action deed)
    {
        const string Count = "QuestController.progress.chapters[12].counts[0]";
        // Replaces the goal of chapter 12 and opens that chapter again. The script ends with the
        // counter, so its value is the result.
        var before = Ask(JsScriptEngine.instance!.ExecuteRawJsAsync(
            $"Chapters[12] = '{goal}'; QuestController.progress.next = 12; QuestController.openChapters(); {Count}")).ToInt32();
        deed();
        // Gives the event time to reach the program before the counter is read again.
        Pass(1);
        return Ask(JsScriptEngine.instance.ExecuteRawJsAsync(Count)).ToInt32() - before;
    }
}
