/*
 * Leads the harbor ship through its states with data made by the tests, and checks the popup, the
 * page, the ship on the map and the events sent to the server. NewShip gives arrival and deadline
 * relative to the current time, and these two times decide the state: on its way, loading, or
 * deadline passed. OpenShip hands the data to the ship and opens the page. Rows and Shows then
 * look at active objects only, so they report what the player can see.
 */
using State = Pellorin.Trade.Ship.State;

namespace Pellorin.EndToEnd;

/// <summary>Tests the trade ship in the harbor. The server does not provide this ship yet, so the tests set its data.</summary>
public sealed class HarborScreenTests : GameplayTest
{
    /// <summary>
    /// The chat topic contains this id, here harbor5. A test that needs another ship adds one to
    /// Id, which also gives that ship a chat of its own.
    /// </summary>
    const int ShipId = 5;

    static Harbor Harbor => ShipScreen.harbor!;

    static HarborShip Ship => Harbor.harborShip;

    [Fact]
    public void The_harbor_page_follows_the_ship_from_arrival_to_departure()
    {
        Harbor.Select(false);
        // With all popups removed here, the HarborPopup found below must have opened afterwards.
        PopupManager.instance!.RemoveAll();
        var now = TimeManagerCore.UtcNowTimestamp;
        Ship.Init(new() { BaseData = Harbor.buildingData!, NextHarborEnrollAt = now + 60 });
        Ship.RefreshData();
        Pass(1);
        var popup = Assert.IsType<HarborPopup>(Assert.Single(PopupManager.instance.openPopups));
        Assert.Equal(State.noShipWaiting, Ship.state);
        Assert.True(Shows(popup, "harbor_reach_time"));
        Assert.True(HasGem());
        // 1 + 31 = 32 of the 60 seconds are over, so 28 remain. The next 30 seconds bring the
        // total to 62 and end the wait.
        Pass(31, frame: 0.5); // The last seconds of the waiting time are free.
        Assert.False(HasGem());
        Pass(30, frame: 0.5);
        Assert.Equal(State.noShipCanEnroll, Ship.state);
        Assert.True(Shows(popup, "harbor_enrollment_text"));
        Assert.False(Shows(popup, "harbor_reach_time"));

        // The steps below reach 1, 22 and 67 seconds, which is before the arrival at 20, between
        // arrival and deadline, and after the deadline at 60.
        Ship.UpdateShipData(NewShip(arrival: 20, deadline: 60));
        Pass(1);
        var screen = Screen<HarborScreen>();
        Assert.Empty(PopupManager.instance.openPopups);
        Assert.Equal(2, Rows<ShipListResourceItemRenderer>(screen));
        Assert.Equal(4, Rows<RankingItemRenderer>(screen)); // Three players, and a gap in front of the last one.
        Assert.Equal(1, Requests);

        Pass(21, frame: 0.5); // The page stays open when the ship arrives.
        Assert.Equal((State.haveShipLoading, 2), (Ship.state, Rows<CoopShipLoadItemRenderer>(screen)));
        Assert.True(Shows(screen, "harbor_deadline_label"));

        Pass(45, frame: 0.5);
        Assert.Equal(State.shipDeadlinePassed, Ship.state);
        Assert.True(Shows(screen, "final_results"));

        bool HasGem() => popup.SceneObject.GetAllInChildren<Picture>(includeInactive: false).Any(picture => picture.Sprite?.Name == "gem");
    }

    [Fact]
    public void The_player_can_load_the_trade_ship()
    {
        OpenShip(NewShip(arrival: 0, deadline: 1000));
        var (carrots, line) = (new Product("carrot").numAvailables, Ship.shipData!.ShipOrderLines[1]);
        LoadSlot(line: 1);
        Assert.Equal(carrots - line.ProductCount, new Product("carrot").numAvailables);
        // LoadSlot takes the position in the list, but the event carries the id of the line, which
        // is 2 at position 1. The space after the number keeps an id such as 20 from matching.
        Assert.Contains(SentEvents, told => told.StartsWith("OnHarborLoadSlot") && told.Contains("orderLineId=2 ")
            && told.Contains("shipType=0"));
        var row = App.Scenes.FindAll<CoopShipLoadItemRenderer>().Single(row => row.index == 1);
        Assert.Equal(2, row.SceneObject.GetInChildren<CustomSlider>()!.value); // One slot was already loaded.
    }

    /// <summary>The first players in the ranking win league points, and the last ones lose some.</summary>
    [Theory]
    [InlineData(1, "harbor_reward_text", 5)]
    [InlineData(4, "harbor_penalty_text", -5)]
    public void The_player_collects_the_result_once_after_the_ship_has_left(int rank, string text, int points)
    {
        var collected = 0;
        // Counts the requests for the reward. The answer reads Ship.shipData when the request
        // comes, so it also fits the second ship further below.
        Server.Paths["harbor/collectReward"] = _ =>
        {
            collected++;
            return new CargoData { Success = true, Ports = [new() { BaseData = Harbor.buildingData!, HarborData = Ship.shipData }] };
        };
        var ship = NewShip(arrival: -100, deadline: -10);
        ship.LocalRank = rank;
        OpenShip(ship);
        var screen = Screen<HarborScreen>();
        Assert.False(Shows(screen, text));
        Pass(7); // The server needs some time to calculate the results.
        Assert.True(Shows(screen, text) && Shows(screen, "gained_score"));

        var before = Player.leaguePoints;
        // The second press must neither reach the server nor change the points again, so collected
        // stays 1 and the points change by 5 once.
        for (var i = 0; i < 2; i++)
        {
            Click("collect_button");
            Pass(2);
        }
        Assert.Equal((before + points, 1), (Player.leaguePoints, collected));

        // The rewards of the next ship can be collected, even if the player has not opened the page since then.
        PressBack();
        Pass(1);
        ship = NewShip(arrival: -100, deadline: -10);
        // The times are the same as before, so the new id is what makes this another ship.
        ship.Id++;
        OpenShip(ship);
        Pass(7);
        Click("collect_button");
        Pass(2);
        Assert.Equal(2, collected);
    }

    [Fact]
    public void The_players_who_load_the_ship_can_chat()
    {
        var topic = $"kovin/pellorin/harbor{ShipId}";
        // The message is posted before the page opens, so the chat has to fetch earlier messages
        // to show it.
        Server.Messages.Post(topic, new ChatMessageData(new(101, "Sahar"), "ahoy", Server.Now) { Id = "a" }, Server.Now);
        OpenShip(NewShip(arrival: 0, deadline: 1000));
        Click("tribe_chat");
        Assert.True(Shows(Screen<HarborScreen>(), "ahoy"));
        Assert.Equal(0, Rows<CoopShipLoadItemRenderer>(Screen<HarborScreen>()));

        Click("tribe_chat");
        Assert.Equal(2, Rows<CoopShipLoadItemRenderer>(Screen<HarborScreen>()));
        // Without a ship there is nobody to chat with, so the topic must be gone from the broker.
        Ship.UpdateShipData(null);
        Pass(1);
        Assert.DoesNotContain(topic, Broker.Topics);
    }

    [Fact]
    public void The_next_ship_starts_with_an_empty_chat_behind_its_goods()
    {
        var ahoy = new ChatMessageData(new(101, "Sahar"), "ahoy", Server.Now) { Id = "a" };
        Server.Messages.Post($"kovin/pellorin/harbor{ShipId}", ahoy, Server.Now);
        var ship = NewShip(arrival: 0, deadline: 1000);
        OpenShip(ship);
        Click("tribe_chat");
        // The page is left while the chat is open. The next ship must nevertheless start with its
        // goods.
        PressBack();
        Pass(1);
        ship = NewShip(arrival: 0, deadline: 1000);
        ship.Id++;
        OpenShip(ship);
        Assert.Equal(2, Rows<CoopShipLoadItemRenderer>(Screen<HarborScreen>()));
        Click("tribe_chat");
        Assert.True(Shows(Screen<HarborScreen>(), "chat_empty"));
    }

    [Fact]
    public void A_clock_is_visible_until_the_server_has_responded()
    {
        OpenShip(NewShip(arrival: 0, deadline: 1000));
        var screen = Screen<HarborScreen>();
        Assert.Equal(0, Rows<WaitingSign>(screen));
        screen.SendRefereshRequestEvent();
        // No time has passed since the request, so its answer cannot have arrived yet.
        Assert.Equal(1, Rows<WaitingSign>(screen));
        Pass(1);
        Assert.Equal(0, Rows<WaitingSign>(screen));
    }

    [Fact]
    public void The_game_requests_the_data_of_the_ship_less_often_after_the_page_has_closed()
    {
        // The deadline is far beyond the roughly 700 seconds of this test, so the ship does not
        // leave and change the requests.
        var port = new PortData { BaseData = Harbor.buildingData!, HarborData = NewShip(arrival: 0, deadline: 10_000) };
        Server.On("OnHarborPullData", action => action.Answer.Ports = [port]);
        OpenShip(port.HarborData);
        Pass(61, frame: 0.5);
        // About 62 seconds have passed with the page open, so 6 to 8 requests mean one about every
        // ten seconds.
        Assert.InRange(Requests, 6, 8);

        PressBack();
        Pass(15, frame: 0.5); // The next request was already planned.
        var before = Requests;
        Pass(620, frame: 0.5);
        // Two requests in 620 seconds mean one about every five minutes.
        Assert.Equal(before + 2, Requests);
    }

    [Fact]
    public void The_ship_is_at_the_harbor_until_its_deadline()
    {
        var manager = App.Scenes.Find<HarborShipMovementManager>()!;
        var element = manager.CurrentShip!;
        Ship.Init(new() { BaseData = Harbor.buildingData!, NextHarborEnrollAt = TimeManagerCore.UtcNowTimestamp + 5 });
        Ship.RefreshData();
        Pass(10); // The end of this waiting time must not send away a ship that has not arrived.
        Assert.Same(element, Assert.Single(manager.Ships));

        Ship.UpdateShipData(NewShip(arrival: 20, deadline: 60));
        // After 15 seconds the ship is not there yet, after 25 it has passed its arrival at 20,
        // and after 70 its deadline at 60. Then it is leaving while the next one already exists,
        // hence two ships.
        Pass(15);
        Assert.Equal(ShipElement.AnimationState.none, element.state);
        Pass(10);
        Assert.Equal(ShipElement.AnimationState.open, element.state);
        Tap(element);
        Screen<HarborScreen>();
        Pass(45);
        Assert.Equal((ShipElement.AnimationState.closing, 2), (element.state, manager.Ships.Count));
        Pass(10);
        Assert.NotSame(element, Assert.Single(manager.Ships));
    }

    /// <summary>
    /// Counts the whole event log anew at each use, so a test that needs the requests of one period
    /// subtracts an earlier count.
    /// </summary>
    int Requests => SentEvents.Count(told => told.StartsWith("OnHarborPullData"));

    /// <summary>
    /// Negative values lie in the past: arrival -100 and deadline -10 describe a ship that has
    /// already left. LocalRank repeats the rank of the local player in LeaderBoard.
    /// </summary>
    static HarborShipData NewShip(int arrival, int deadline)
    {
        var now = TimeManagerCore.UtcNowTimestamp;
        return new()
        {
            Id = ShipId, Members = 4, ArrivalTime = now + arrival, Deadline = now + deadline, LocalRank = 2,
            LeaderBoard = new([new(101, "Sahar") { Score = 48, Rank = 1 }, new((int)Player.id, Player.playerName) { Score = 16, Rank = 2 }],
                [new(102, "Tavi") { Rank = 4 }, new(0, "-")]),
            ShipOrderLines = [new(1, "turnip", 4, 2, 4), new(2, "carrot", 6, 3, 4)],
        };
    }

    void OpenShip(HarborShipData ship)
    {
        // A ship without data needs Init first. A second ship in the same test skips this and only
        // replaces the data.
        if (!Ship.hasData)
            Ship.Init(new() { BaseData = Harbor.buildingData! });
        Ship.UpdateShipData(ship);
        Navigator.instance!.Push(Navigator.ScreenType.harbor, new(Harbor, null));
        Pass(1);
    }

    static int Rows<T>(BaseScreen screen) where T : Component => screen.SceneObject.GetAllInChildren<T>(includeInactive: false).Count();

    /// <summary>
    /// Compares keys instead of translated texts, so the language does not matter. A chat message
    /// is found by its own text.
    /// </summary>
    static bool Shows(Component view, string key) =>
        view.SceneObject.GetAllInChildren<TextLocalization>(includeInactive: false).Any(text => text.localizationKey == key);
}
