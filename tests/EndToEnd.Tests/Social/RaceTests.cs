using static Pellorin.Social.CoopManager;

namespace Pellorin.EndToEnd;

/// <summary>Whole races of the tribes, from enrolment to the chest.</summary>
public sealed class RaceTests : LifeTest
{
    const int Minute = 60, Enrolment = 20 * Minute, Interval = 120 * Minute;

    bool isDeaf, isOffline;

    static CoopManager Manager => CoopManager.instance!;

    static CoopShip Ship => ShipScreen.harbor!.coopShip;

    Race Race => Server.World.Race!;

    RaceTribe Mine => Race.Tribes.Find(tribe => tribe.Members.Contains((int)Account.Id))!;

    /// <summary>Whatever the player did not hear live he finds out when the line is there again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AMemberRacesWithHisTribe(bool withoutLine)
    {
        isDeaf = withoutLine;
        Server.TribeOf((int)Account.Id)!.Members.Find(member => member.Id == Account.Id)!.TribeRole = (int)Tribe.TribeRole.MEMBER;
        StartGame();
        Assert.Equal((CoopState.NotEnrolled, false), (Manager.coopState, Player.iAmTribeAuthority));

        During(4 * Minute);
        Assert.Equal(CoopState.WaitingForStart, Manager.coopState);
        During(Enrolment - 3 * Minute);
        Assert.Equal((CoopState.DuringTheEvent, 5), (Manager.coopState, Manager.coop.data.TribesInvolved!.Count));
        During(4 * Minute);
        Assert.Equal(Mine.Ship!.Id, Ship.shipData?.Id);
        LoadOnce(0);
        Assert.Contains(Mine.Ship.LeaderBoard.TopPlayers, member => member.Id == Account.Id);
        During(70 * Minute); // his tribe has filled that one, and maybe the next
        Assert.Equal(Mine.Ship?.Id, Ship.shipData?.Id);
        Assert.True(Manager.coop.coopPoint > 0);
        During(Race.EndTime - Server.Now + Minute);
        GetReward();
    }

    /// <summary>
    /// He has nobody else, so he does it all, and the game says no when somebody was faster. If a line dies at each step, he
    /// tries again when it is back.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void AFounderFillsTwoShipsAlone(bool withoutLine, bool withoutServer)
    {
        (isDeaf, isOffline) = (withoutLine, withoutServer);
        FoundTribe();
        Do(() =>
        {
            Manager.OpenProperView();
            Pass(1);
            Click("coop_event_enroll_button");
        }, () => Manager.coopState == CoopState.WaitingForStart);
        Wait(Enrolment - 2 * Minute);
        Do(() => Wait(3 * Minute), () => Manager.coopState == CoopState.DuringTheEvent);

        var taken = Manager.coop.data.ShipProposals![0].Id;
        Race.Ships.Find(ship => ship.Id == taken)!.AssignedToTribeId = 2; // the game has not heard of it yet
        Choose(0);
        Assert.Null(Mine.Ship);
        Manager.SendPushNotificaitonToTribeMembers();
        Manager.SendPushNotificaitonToTribeMembers(); // too soon
        Pass(1);
        Assert.Single(Server.Messages.Last(Tribes.TopicOf(Server.TribeOf((int)Account.Id)!)), message => message.Message == "[COOP_SHOUTED]");
        for (var filled = 1; filled <= 2; filled++)
        {
            Do(() => Choose(Manager.coop.data.ShipProposals!.FindIndex(ship => ship.AssignedToTribeId == 0)), () => Mine.Ship != null);
            Pass(12);
            Assert.Equal((Trade.Ship.State.haveShipLoading, Mine.Ship!.Id), (Ship.GetCurrentState(), Ship.shipData!.Id));
            Do(Fill, () => Mine.Ship == null);
            Pass(3);
            Assert.InRange(CoopShipMovementManager.instance!.Ships.Count, 1, 2);
        }
        Assert.Equal(2, Race.Ships.Count(ship => ship.AssignedToTribeId == Mine.Id && ship.GainedScore > 0));
        Assert.Equal(Race.GetScore(Mine), Manager.coop.coopPoint);
        Wait(Race.EndTime - Server.Now - Minute);
        var points = Race.GetScore(Mine);
        Do(() => Wait(2 * Minute), () => Manager.coopState == CoopState.CollectReward);
        GetReward();
        Assert.Equal(points, Player.tribe!.tribeData!.Score);
        SocialRequest.Post("player/playerExtendedRecordByName", answer =>
            Assert.True(ThriftCodec.FromBytes<PlayerRecord>(answer.data!).TotalCoopContribution > 10), ("playername", Player.playerName));
        Pass(1);
    }

    /// <summary>He comes back before the next race, or in the middle of it.</summary>
    [Theory]
    [InlineData(105, CoopState.WaitingForStart)]
    [InlineData(130, CoopState.DuringTheEvent)]
    public void WhoWasAwayFindsTheShipAndThenTheChest(int minutes, CoopState next)
    {
        Clock.Advance(TimeSpan.FromSeconds(Enrolment + 4 * Minute));
        StartGame();
        AssertTold("coop_event_started_toast_message");
        Assert.Equal(Mine.Ship!.Id, Ship.shipData!.Id);
        Assert.Equal(Map.ShipElement.AnimationState.open, Manager.portalState);
        Clock.Advance(TimeSpan.FromMinutes(minutes));
        StartGame();
        AssertTold("coop_event_result_gathering_ended_message");
        Assert.Equal(next == CoopState.DuringTheEvent ? Mine.Ship?.Id : null, Ship.shipData?.Id);
        if (next == CoopState.DuringTheEvent)
            FindChest();
        GetReward(next);
    }

    [Fact]
    public void WhoOpensHisPortHearsNothingOfTheRacesBefore()
    {
        var port = Account.Ports.Find(port => port.BaseData.Type == (int)MapElement.Type.harbor)!.BaseData;
        var level = port.Level;
        port.Level = 0;
        Wait(Interval + Minute);
        StartGame();
        port.Level = level;
        StartGame();
        Assert.Equal(CoopState.NotEnrolled, Manager.coopState);
        Assert.DoesNotContain(Server.Messages.Last(Tribes.TopicOf(Server.TribeOf((int)Account.Id)!)), message => message.Message.Contains("COOP"));
    }

    [Fact]
    public void WhatTheServerRefusesIsStillInTheChest()
    {
        Wait(Interval + Minute);
        var money = Player.money;
        var collect = Server.Paths["coop/collectreward"];
        Server.Paths["coop/collectreward"] = _ => new(400);
        OpenChest(option: 0);
        Server.Paths["coop/collectreward"] = collect;
        Click("retry_button");
        PassUntil(() => Core.AppController.instance is { loadingState: Core.AppController.LoadingStates.loaderKilled });
        Pass(5);
        Assert.Equal(money, Player.money);
        GetReward();
    }

    [Fact]
    public void WhoClosesThePopupWithoutAChestHasSeenIt()
    {
        var data = Assert.Single(Server.Accounts).Data;
        data.CoopReward = new(90, 12, 10, (int)Player.tribe!.tribeData!.Id, 1);
        StartGame();
        Assert.Equal(CoopState.CollectReward, Manager.coopState);
        Manager.OpenProperView();
        Pass(5);
        PressBack();
        Pass(1);
        Assert.Equal((CoopState.NotEnrolled, null), (Manager.coopState, data.CoopReward));
    }

    [Fact]
    public void WhoLeavesHisTribeSeesItsShipNoMore()
    {
        Wait(Enrolment + 4 * Minute);
        Assert.NotNull(Ship.shipData);
        Player.tribe!.Leave().LogFailure(this);
        Pass(12);
        Assert.Equal((null, Map.ShipElement.AnimationState.none, CoopState.noTribe),
            (Ship.shipData, Assert.Single(CoopShipMovementManager.instance!.Ships).state, Manager.coopState));
    }

    [Fact]
    public void TheShipLeavesWhoLeavesItsTribe()
    {
        Wait(Enrolment + 4 * Minute);
        Assert.Equal(Map.ShipElement.AnimationState.open, Manager.portalState);

        Player.tribe!.Leave().LogFailure(this);
        Pass(2);

        Assert.Equal((null, Map.ShipElement.AnimationState.closing), (Ship.shipData, Manager.portalState));
        Assert.DoesNotContain(CoopShipMovementManager.instance!.Ships, ship => ship.state == Map.ShipElement.AnimationState.open);
    }

    /// <summary>On the last card, which may have gone.</summary>
    static void AssertTold(string text) => Assert.Contains(
        ToastManager.instance!.GetToast(ToastManager.Type.simple)!.SceneObject.GetAllInChildren<TextLocalization>(), shown => shown.localizationKey == text);

    /// <summary>Hours pass in long steps.</summary>
    void Wait(int seconds) => Pass(seconds, frame: 30);

    /// <summary>Lets the time pass. If the line to the others is dead meanwhile, it comes back in the end.</summary>
    void During(int seconds)
    {
        Broker.IsDead = isDeaf;
        Wait(seconds);
        Broker.IsDead = false;
        Pass(40, frame: 1);
    }

    /// <summary>Does it, and once more if it was in vain because a line was dead.</summary>
    void Do(Action step, Func<bool> isDone)
    {
        if (isDeaf)
        {
            (IsOnline, Broker.IsDead) = (!isOffline, true);
            step();
            Pass(60, frame: 0.5);
            (IsOnline, Broker.IsDead) = (true, false);
            if (PopupManager.instance!.openPopups.Exists(popup => popup.type == PopupManager.PopupType.noInternetConnection))
                Reload();
            Pass(30, frame: 0.5);
        }
        if (!isDone())
            step();
        Pass(1);
        Assert.True(isDone());
    }

    /// <summary>A tribe of his own, full stores, and no warehouse limit to think of.</summary>
    void FoundTribe()
    {
        var id = (int)Account.Id;
        Server.TribeOf(id)!.Members.RemoveAll(member => member.Id == id);
        Server.World.Tribes.Add(new() { Id = 77, Name = "Alone", Description = "", Level = 1, Members = [] });
        Server.Join(Server.World.Tribes[^1], id, Tribe.TribeRole.CREATOR);
        foreach (var product in (Resource.Type[])[Resource.Type.carrot, Resource.Type.turnip, Resource.Type.leaves, Resource.Type.berry, Resource.Type.chicken])
            Account.Storage[(int)product] = 200;
        Account.Pearl = 2000;
        StartGame();
    }

    void Choose(int index)
    {
        Manager.OpenProperView();
        Pass(1);
        App.Scenes.Find<CoopShipItemRenderer>()!.owner!.ItemClicked(index, dispatchChangeEvent: true);
        Pass(1);
        Click("yes_button");
        Pass(2);
    }

    void LoadOnce(int line)
    {
        CoopEventView.OpenShipScreen();
        Pass(12);
        LoadSlot(line);
        Pass(8);
        Navigator.instance!.PopAll(quick: true);
        Pass(1);
    }

    /// <summary>What he lacks he pays for: first in a popup, then with a second tap.</summary>
    void Fill()
    {
        CoopEventView.OpenShipScreen();
        Pass(1);
        var lines = Ship.shipData!.ShipOrderLines.Count;
        for (var tap = 0; Ship.shipData != null; tap++)
        {
            Assert.True(tap < 60, "The ship does not get full.");
            LoadSlot(tap % lines);
        }
        Pass(8);
    }

    /// <summary>The new race's ship sends him to the harbor.</summary>
    void FindChest()
    {
        Click("portal");
        Pass(2);
        Assert.Null(Navigator.instance!.Peek());
        Touch(new Vector2(App.Platform.Graphics.ScreenSize.Width, App.Platform.Graphics.ScreenSize.Height) / 2);
        Pass(1);
        Assert.IsType<CoopRewardPopup>(PopupManager.instance!.openPopups.Single());
        PopupManager.instance.RemoveAll();
        Pass(1);
    }

    /// <summary>He takes the money, and has it in the next session, too.</summary>
    void GetReward(CoopState next = CoopState.NotEnrolled)
    {
        Assert.Equal(CoopState.CollectReward, Manager.coopState);
        var (money, score) = (Player.money, Manager.coop.coopPoint);
        Assert.True(Manager.GetChestObtained(score), $"There is no chest for {score}.");
        OpenChest(option: 0);
        Assert.True(Player.money > money);
        Assert.Equal(next, Manager.coopState);
        Assert.InRange(Manager.GetRemainingTimeOfState(), 1, Interval);
        money = Player.money;
        StartGame();
        Assert.Equal((money, next), (Player.money, Manager.coopState));
    }
}
