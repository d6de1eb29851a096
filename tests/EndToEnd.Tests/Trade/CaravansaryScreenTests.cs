namespace Pellorin.EndToEnd;

/// <summary>Tests the page of the caravansary, where the player loads caravans and collects what they have brought.</summary>
public sealed class CaravansaryScreenTests : GameplayTest
{
    static Caravansary Caravansary => Caravansary.instance!;

    static List<PortOrderItemRenderer> Wagons => [.. App.Scenes.FindAll<PortOrderItemRenderer>()];

    static SceneObject FetchButton =>
        App.Scenes.FindAll<CaravansaryItemRenderer>().SelectMany(row => row.SceneObject.GetAllInChildren<Button>(includeInactive: false))
            .Single().SceneObject;

    static PortOrder Full => Caravansary.lines[1].orders!.First(wagon => wagon.state == PortOrder.State.hasReward);

    /// <summary>The list reuses its rows, and the rows deliver the goods. So a reused row must not deliver them a second time.</summary>
    [Fact]
    public void The_materials_in_a_wagon_are_collected_only_once()
    {
        for (var time = 0; time < 2; time++)
        {
            Tap(Caravansary);
            Pass(1);
            var (wagon, brought) = (Full, Full.rewards[0]);
            var before = brought.product.numAvailables;
            Player.storageMaxCapacity = Player.storage.sum + brought.count; // The materials exactly fill the warehouse.
            Touch(wagon, frames: time == 0 ? 3 : 36); // The second click lasts 0.6 seconds, because slow clicks must work, too.
            Assert.Equal((before + brought.count, PortOrder.State.loading), (brought.product.numAvailables, wagon.state));
            Pass(2);
            Assert.Equal(Kit.Ratio(Player.storage.sum, Player.storageMaxCapacity), Shown<CaravansaryStorageIndicator>());
            Navigator.instance!.PopAll(quick: false);
            Pass(1);
        }
        Pass(40);
        Assert.Equal(Account.Storage[(int)Resource.Type.brick], Player.storage.Count(Resource.Type.brick));
    }

    [Fact]
    public void A_caravan_can_be_loaded_and_then_called_back_for_gems()
    {
        Tap(Caravansary);
        Pass(1);
        var line = Caravansary.lines[0];
        var shown = 0;
        Player.MoneyGUIUpdate += (player, _) => shown = player.money;
        foreach (var wagon in line.orders!.ToList())
        {
            var before = wagon.requirement.product.numAvailables;
            Touch(wagon);
            Click("load_button");
            Assert.Equal((before - wagon.requirement.count, true), (wagon.requirement.product.numAvailables, wagon.accomplished));
            Pass(3); // Waits until the coins have reached their counter.
        }
        // The last wagon disappears from the screen when its caravan leaves. The money that the player got for loading the wagon must
        // still be added to the money counter.
        Assert.Equal(Player.money, shown);
        Assert.True(Caravansary.lines[0].waiting && Caravansary.lines[0] != line); // The server has sent the next wagons.

        var gems = Player.pearl;
        Click(FetchButton);
        PopupManager.instance!.openPopups.OfType<BaseConfirmPopup>().Last().acceptButton!.Click();
        Pass(1);
        Assert.False(Caravansary.lines[0].waiting);
        Assert.True(Player.pearl < gems);
        Assert.Contains(Wagons, row => row.SceneObject.ActiveInHierarchy);
        Pass(35);
        Assert.Equal(Player.pearl, Account.Pearl);
    }

    [Fact]
    public void A_flag_rises_on_a_loaded_wagon()
    {
        Tap(Caravansary);
        Pass(1);
        var flag = Wagons[0].SceneObject.Find("Flag")!;
        Assert.False(flag.Active);
        Touch(Caravansary.lines[0].orders![0]);
        Click("load_button");
        Assert.Equal((true, "appearing"), (flag.Active, Animation()));
        Pass(1);
        Assert.Equal((true, "idle"), (flag.Active, Animation()));

        StartGame();
        Tap(Caravansary);
        Pass(1);
        flag = Wagons[0].SceneObject.Find("Flag")!;
        Assert.Equal((true, "idle"), (flag.Active, Animation()));

        string Animation() => flag.Get<SkeletonGraphic>()!.State!.Current(0)!.Animation;
    }

    /// <summary>The player must not pay for the end of a journey that has already ended.</summary>
    [Fact]
    public void The_offer_to_call_a_caravan_back_closes_when_the_caravan_arrives()
    {
        Account.Ports.SelectMany(port => port.Lines ?? []).First().ArrivalTime = Server.Now + 200;
        StartGame();
        Tap(Caravansary);
        Pass(1);
        Click(FetchButton);
        Assert.IsType<ConsumeGemPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Pass(200, frame: 1);
        Assert.Empty(PopupManager.instance.openPopups);
    }

    /// <summary>The game can close the page by itself, for example when the player's tribe has chosen its next ship.</summary>
    [Fact]
    public void The_payment_for_a_load_reaches_the_counter_after_the_page_has_closed()
    {
        Tap(Caravansary);
        Pass(1);
        Touch(Caravansary.lines[0].orders![0]);
        Navigator.instance!.Pop(quick: false);
        Pass(1);
        var before = Player.money;
        Click("load_button");
        Pass(3);
        Assert.True(Player.money > before);
        Assert.Equal(Kit.Number(Player.money), Shown<MoneyIndicator>());
    }

    [Fact]
    public void The_offer_of_double_loads_opens_the_tab_of_the_store_that_sells_them()
    {
        Tap(Caravansary);
        Pass(1);
        Click("boost_button");
        Pass(1);
        Assert.Equal(PurchaseScreen.ViewTypes.exchanges, Screen<PurchaseScreen>().currentTab);
    }

    void Touch(PortOrder wagon, int frames = 3)
    {
        Touch(Wagons.Single(row => row.owner?.data?[row.index] == wagon).SceneObject.Box.WorldRectangle.Middle, frames);
        Pass(1.7);
    }
}
