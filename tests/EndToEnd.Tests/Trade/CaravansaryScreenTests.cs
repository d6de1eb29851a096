namespace Pellorin.EndToEnd;

/// <summary>Caravans as the player's finger loads and empties them.</summary>
public sealed class CaravansaryScreenTests : LifeTest
{
    static Caravansary Caravansary => Caravansary.instance!;

    static List<PortOrderItemRenderer> Wagons => [.. App.Scenes.FindAll<PortOrderItemRenderer>()];

    static SceneObject FetchButton =>
        App.Scenes.FindAll<CaravansaryItemRenderer>().SelectMany(row => row.SceneObject.GetAllInChildren<Button>(includeInactive: false)).Single().SceneObject;

    static PortOrder Full => Caravansary.lines[1].orders!.First(wagon => wagon.state == PortOrder.State.hasReward);

    /// <summary>The rows pay, and are used again: each wagon may pay only once.</summary>
    [Fact]
    public void WhatAWagonBroughtIsCollectedOnce()
    {
        for (var time = 0; time < 2; time++)
        {
            Tap(Caravansary);
            Pass(1);
            var (wagon, brought) = (Full, Full.rewards[0]);
            var before = brought.product.numAvailables;
            Touch(wagon);
            Assert.Equal((before + brought.count, PortOrder.State.loading), (brought.product.numAvailables, wagon.state));
            Navigator.instance!.PopAll(quick: false);
            Pass(1);
        }
        Pass(40);
        Assert.Equal(Account.Storage[(int)Resource.Type.brick], Player.storage.Count(Resource.Type.brick));
    }

    [Fact]
    public void ACaravanIsLoadedAndFetchedBackForGems()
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
            Pass(3); // its coins have landed
        }
        Assert.Equal(Player.money, shown); // the last wagon's row goes with the caravan, but not its pay
        Assert.True(Caravansary.lines[0].waiting && Caravansary.lines[0] != line); // the server has sent the next wagons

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

    /// <summary>Nobody pays for the end of what has ended while he thought about it.</summary>
    [Fact]
    public void TheQuestionWhetherToFetchACaravanEndsWithItsJourney()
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

    /// <summary>His tribe has chosen its next ship meanwhile, and the view has gone there.</summary>
    [Fact]
    public void WhatALoadPaysIsShownAlsoWhenThePageHasGone()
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

    void Touch(PortOrder wagon)
    {
        Click(Wagons.Single(row => row.owner?.data?[row.index] == wagon).SceneObject);
        Pass(1);
    }
}
