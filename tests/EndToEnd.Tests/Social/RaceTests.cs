using Pellorin.Desktop;
using static Pellorin.Social.CoopManager;

namespace Pellorin.EndToEnd;

/// <summary>Tests complete ship races, in which tribes load ships together, from the registration to the reward chest.</summary>
public sealed class RaceTests : GameplayTest
{
    const int Minute = 60, Enrolment = 20 * Minute, Interval = 120 * Minute;

    bool isBrokerInterrupted, isOffline;

    static CoopManager Manager => CoopManager.instance!;

    static CoopShip Ship => ShipScreen.harbor!.coopShip;

    Race Race => Server.World.Race!;

    RaceTribe Mine => Race.Tribes.Find(tribe => tribe.Members.Contains((int)Account.Id))!;

    /// <summary>If the connection to the message broker fails, the game learns what it has missed when the connection returns.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_member_takes_part_in_a_race_even_if_messages_were_missed(bool withoutLine)
    {
        isBrokerInterrupted = withoutLine;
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
        Wait(5 * Minute); // Meanwhile, another member loads the ship.
        Assert.Equal(Mine.Ship.ShipOrderLines.Select(line => line.AvailableSlots),
            Ship.shipData!.ShipOrderLines.Select(line => line.AvailableSlots));
        During(70 * Minute); // By now, the tribe has filled this ship and maybe the next one.
        Assert.Equal(Mine.Ship?.Id, Ship.shipData?.Id);
        Assert.True(Manager.coop.coopPoint > 0);
        During(Race.EndTime - Server.Now + Minute);
        GetReward();
    }

    /// <summary>
    /// The player has no other members and does everything alone. The game must refuse a ship that another tribe has already taken. If the
    /// connection fails at each step, the player repeats the step when it returns.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_founder_without_members_can_fill_two_ships_alone(bool withoutLine, bool withoutServer)
    {
        (isBrokerInterrupted, isOffline) = (withoutLine, withoutServer);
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
        // Another tribe has taken the ship, but the game does not know it yet.
        Race.Ships.Find(ship => ship.Id == taken)!.AssignedToTribeId = 2;
        Choose(0);
        Assert.Null(Mine.Ship);
        Manager.SendPushNotificaitonToTribeMembers();
        Manager.SendPushNotificaitonToTribeMembers(); // The server ignores this request, because it follows the first one too soon.
        Pass(1);
        Assert.Single(Server.Messages.Last(Tribes.TopicOf(Server.TribeOf((int)Account.Id)!)),
            message => message.Message == "[COOP_SHOUTED]");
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

    [Fact]
    public void A_founder_who_has_left_a_racing_tribe_can_take_part_in_the_next_race()
    {
        Wait(Enrolment + Minute);
        FoundTribe();
        Manager.OpenProperView();
        Pass(1);
        Click("coop_event_enroll_button");
        Wait(Interval);
        Assert.Equal((CoopState.DuringTheEvent, Server.TribeOf((int)Account.Id)!.Id), (Manager.coopState, Mine.Id));
    }

    /// <summary>The player returns before the next race, or in the middle of it.</summary>
    [Theory]
    [InlineData(105, CoopState.WaitingForStart)]
    [InlineData(130, CoopState.DuringTheEvent)]
    public void A_returning_player_finds_the_tribes_ship_and_later_the_chest(int minutes, CoopState next)
    {
        Clock.Advance(TimeSpan.FromSeconds(Enrolment + 4 * Minute));
        StartGame();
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
    public void The_lighthouse_burns_from_the_start_of_a_race_until_its_reward_is_collected()
    {
        Wait(Enrolment - Minute);
        Assert.Equal("idle", Fire());
        Wait(2 * Minute);
        Assert.Equal((CoopState.DuringTheEvent, "fire-effect"), (Manager.coopState, Fire()));
        Wait(Interval - Enrolment);
        Assert.Equal((CoopState.CollectReward, "fire-effect"), (Manager.coopState, Fire()));
        OpenChest(option: 0);
        Assert.Equal("idle", Fire());

        static string? Fire() => App.Scenes.Find<LightHouse>()!.Get<FixedSkeletonAnimation>()!.AnimationName;
    }

    [Fact]
    public void A_running_race_is_explained_at_the_first_visit_only()
    {
        Wait(Enrolment + Minute);
        Assert.True(Visit());
        StartGame();
        Assert.False(Visit());

        bool Visit()
        {
            Manager.OpenProperView();
            Pass(2);
            var isExplained = App.Scenes.Find<SimpleMentorPopup>() != null;
            CloseAll();
            return isExplained;
        }
    }

    [Fact]
    public void The_race_page_shows_its_content_while_it_slides_in()
    {
        Manager.OpenProperView();
        Pass(0.2);
        Assert.NotNull(App.Scenes.Find<CoopEnrollView>());
    }

    /// <summary>The simulated leader chooses a ship three minutes after the start of the race.</summary>
    [Fact]
    public void The_choice_of_a_ship_closes_the_open_page_and_moves_the_camera_to_the_ship()
    {
        Wait(Enrolment + Minute);
        Navigator.instance!.Push(Navigator.ScreenType.inbox);
        Wait(4 * Minute);
        Pass(12);
        Assert.Null(Navigator.instance.Peek());
        var ship = OnScreen(CoopShipMovementManager.instance!.CurrentShip!.Transform.Position);
        Assert.InRange(ship.X, 0, WindowSize.Width);
        Assert.InRange(ship.Y, 0, WindowSize.Height);
    }

    [Fact]
    public void The_choice_of_a_ship_does_not_interrupt_a_drag()
    {
        Wait(Enrolment + Minute);
        var field = SceneManager.instance!.mapElements.GetAll<Factory2>(Map.MapElement.Type.plantProducer)[0];
        Tap(field);
        Pass(1);
        GUIUtils.singleDraggable!.Init(field, new("carrot"));
        var view = Map.CameraPan.instance!.target;
        Wait(4 * Minute);
        Assert.Equal(Mine.Ship!.Id, Ship.shipData?.Id);
        Assert.Equal((view, true), (Map.CameraPan.instance.target, Navigator.instance!.IsAnyScreenOpen()));
    }

    [Fact]
    public void A_newly_opened_harbor_does_not_report_earlier_races()
    {
        var port = Account.Ports.Find(port => port.BaseData.Type == (int)MapElement.Type.harbor)!.BaseData;
        var level = port.Level;
        port.Level = 0;
        Wait(Interval + Minute);
        StartGame();
        port.Level = level;
        StartGame();
        Assert.Equal(CoopState.NotEnrolled, Manager.coopState);
        Assert.Null(App.Scenes.Find<PortalIndicator>()); // The button of the tribe's ship is hidden, because there is no ship.
        Assert.DoesNotContain(Server.Messages.Last(Tribes.TopicOf(Server.TribeOf((int)Account.Id)!)),
            message => message.Message.Contains("COOP"));
    }

    [Fact]
    public void A_reward_that_the_server_refuses_stays_in_the_chest()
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
    public void A_late_response_does_not_offer_a_collected_reward_again()
    {
        Wait(Interval + Minute);
        var (answer, early) = (Server.Paths["coop/current"], (Reply?)null);
        Server.Paths["coop/current"] = request => early ??= answer(request);
        Manager.GetCurrentCoop();
        Pass(1);
        OpenChest(option: 0);
        Manager.GetCurrentCoop(); // Receives the response from before the collection.
        Pass(1);
        Assert.Equal(CoopState.NotEnrolled, Manager.coopState);
    }

    [Fact]
    public void A_race_without_a_chest_is_over_once_the_player_has_confirmed_its_result()
    {
        var data = Assert.Single(Server.Accounts).Data;
        data.CoopReward = new(90, 12, 10, (int)Player.tribe!.tribeData!.Id, 1);
        StartGame();
        Assert.Equal(CoopState.CollectReward, Manager.coopState);
        Manager.OpenProperView();
        Pass(5);
        PressBack();
        Pass(1);
        Manager.OpenProperView();
        Pass(5);
        Click("ok_button");
        Assert.Equal((CoopState.NotEnrolled, null), (Manager.coopState, data.CoopReward));
    }

    [Fact]
    public void Leaving_a_tribe_removes_its_ship_from_the_harbor()
    {
        Wait(Enrolment + 4 * Minute);
        Assert.NotNull(Ship.shipData);
        Player.tribe!.Leave().LogFailure(this);
        Pass(12);
        Assert.Equal((null, Map.ShipElement.AnimationState.none, CoopState.noTribe),
            (Ship.shipData, Assert.Single(CoopShipMovementManager.instance!.Ships).state, Manager.coopState));
    }

    [Fact]
    public void Leaving_a_tribe_closes_the_portal_of_its_ship()
    {
        Wait(Enrolment + 4 * Minute);
        Assert.Equal(Map.ShipElement.AnimationState.open, Manager.portalState);

        Player.tribe!.Leave().LogFailure(this);
        Pass(2);

        Assert.Equal((null, Map.ShipElement.AnimationState.closing), (Ship.shipData, Manager.portalState));
        Assert.DoesNotContain(CoopShipMovementManager.instance!.Ships, ship => ship.state == Map.ShipElement.AnimationState.open);
    }

    [Fact]
    public void The_load_button_always_shows_the_price_that_the_player_pays()
    {
        Stock(7); // A slot needs 5.
        Assert.Equal(0, Pay(() => LoadSlot(2)));
        var missing = Pay(() => LoadSlot(2)); // The popup asks only for the 3 missing products.
        PressBack();
        Stock(2);
        Assert.Equal(missing, Pay(() => LoadSlot(2)));
        var whole = Pay(() =>
        {
            Load().Click(); // After the popup, a second press on the button pays for the whole slot.
            Load().Click();
        });
        Assert.InRange(missing, 1, whole - 1);

        void Stock(int count)
        {
            Player.storage.setVariable("grassland", new(count));
            Showcase.Open("ship");
            Pass(1);
        }

        static Button Load() =>
            App.Scenes.FindAll<CoopShipLoadItemRenderer>().Single(row => row.index == 2).SceneObject.GetInChildren<Button>()!;

        static int Pay(Action load)
        {
            var (gems, shown) = (Player.pearl, Load().SceneObject.GetAllInChildren<Label>().SingleOrDefault()?.Text);
            load();
            var paid = gems - Player.pearl;
            Assert.Equal(paid > 0 ? Kit.Times(paid) : null, shown);
            return paid;
        }
    }

    /// <summary>Checks the text of the latest notification, even if it has already disappeared.</summary>
    static void AssertTold(string text) => Assert.Contains(
        ToastManager.instance!.GetToast(ToastManager.Type.simple)!.SceneObject.GetAllInChildren<TextLocalization>(),
        shown => shown.localizationKey == text);

    /// <summary>Lets time pass in long frames, because the races take hours.</summary>
    void Wait(int seconds) => Pass(seconds, frame: 30);

    /// <summary>Lets time pass. If the test interrupts the connection to the message broker, the connection returns at the end.</summary>
    void During(int seconds)
    {
        Broker.IsDead = isBrokerInterrupted;
        Wait(seconds);
        Broker.IsDead = false;
        Pass(40, frame: 1);
    }

    /// <summary>Performs a step, and repeats it if it had no effect because a connection was interrupted.</summary>
    void Do(Action step, Func<bool> isDone)
    {
        if (isBrokerInterrupted)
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

    /// <summary>Gives the player a tribe without other members, and enough goods and gems to fill ships.</summary>
    void FoundTribe()
    {
        var id = (int)Account.Id;
        Server.TribeOf(id)!.Members.RemoveAll(member => member.Id == id);
        Server.World.Tribes.Add(new() { Id = 77, Name = "Alone", Description = "", Level = 1, Members = [] });
        Server.Join(Server.World.Tribes[^1], id, Tribe.TribeRole.CREATOR);
        foreach (var product in (Resource.Type[])[Resource.Type.carrot, Resource.Type.turnip, Resource.Type.leaves, Resource.Type.berry,
            Resource.Type.chicken])
            Account.Storage[(int)product] = 200;
        Account.Pearl = 2000;
        StartGame();
    }

    void Choose(int index)
    {
        Manager.OpenProperView();
        Pass(1);
        ClickShip();
        PressBack(); // The player hesitates, and clicks the ship again.
        ClickShip();
        Click("yes_button");
        Pass(2);

        void ClickShip()
        {
            App.Scenes.Find<CoopShipItemRenderer>()!.owner!.ItemClicked(index, dispatchChangeEvent: true);
            Pass(1);
        }
    }

    void LoadOnce(int line)
    {
        var ships = CoopShipMovementManager.instance!;
        ships.CameraMoveToCurrentShipPosition();
        Pass(12);
        Assert.True(ships.CurrentShip!.Get<FixedSkeletonAnimation>()!.IsShown);
        TapAt(ships.CurrentShip);
        LoadSlot(line);
        Pass(8);
        Navigator.instance!.PopAll(quick: true);
        Pass(1);
    }

    /// <summary>Loads the ship until it is full, and pays for missing goods.</summary>
    void Fill()
    {
        Manager.OpenProperView();
        PopupManager.instance!.RemoveAll(); // Closes the popup that explains the first race.
        Pass(1);
        Click("coop_event_go_to_ship_button");
        Pass(1);
        var lines = Ship.shipData!.ShipOrderLines.Count;
        for (var tap = 0; Ship.shipData != null; tap++)
        {
            Assert.True(tap < 60, "The ship is still not full.");
            LoadSlot(tap % lines);
        }
        Pass(8);
    }

    /// <summary>
    /// The button of the new race leads the player to the harbor. There, a touch opens the reward chest of the last race.
    /// </summary>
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

    /// <summary>Takes the gems from the reward chest, and checks that the player still has them in the next session.</summary>
    void GetReward(CoopState next = CoopState.NotEnrolled)
    {
        Assert.Equal(CoopState.CollectReward, Manager.coopState);
        var (gems, score) = (Player.pearl, Manager.coop.coopPoint);
        Assert.True(Manager.GetChestObtained(score), $"There is no chest for {score}.");
        OpenChest(option: 1);
        Assert.True(Player.pearl > gems);
        Assert.Equal(next, Manager.coopState);
        Assert.InRange(Manager.GetRemainingTimeOfState(), 1, Interval);
        gems = Player.pearl;
        StartGame();
        Assert.Equal((gems, next), (Player.pearl, Manager.coopState));
    }
}
