using System.Net;

namespace Pellorin.EndToEnd;

/// <summary>Tests how the tribe's ship arrives, is loaded and leaves, without a ship race.</summary>
public sealed class ShipTests : GameplayTest
{
    const int Arrival = 60, Deadline = 160; // In seconds after the start of the test. Both are before the tribes can register for a race.

    readonly List<Ship.State> told = [];
    readonly int begin;

    public ShipTests()
    {
        begin = TimeManagerCore.UtcNowTimestamp;
        Ship.ShipStateChange += (_, args) => told.Add(args.newState);
        Ship.UpdateShipData(NewShip());
    }

    static Harbor Harbor => SceneManager.instance!.mapElements.Get<Harbor>(MapElement.Type.harbor)!;

    static CoopShip Ship => Harbor.coopShip;

    [Fact]
    public void A_ship_arrives_is_loaded_and_leaves_after_its_deadline()
    {
        Assert.Equal((Trade.Ship.State.enrolledShipComing, true), (Ship.state, Ship.IsShipComming()));
        Pass(Arrival + 1, frame: 0.5);
        Assert.Equal(Trade.Ship.State.haveShipLoading, Ship.state);
        Pass(Deadline - Arrival + 1, frame: 0.5);
        Assert.Equal(Trade.Ship.State.haveShipLoading, Ship.state); // The ship stays a few seconds longer than its deadline.
        Pass(5);
        Assert.Equal([Trade.Ship.State.enrolledShipComing, Trade.Ship.State.haveShipLoading, Trade.Ship.State.shipDeadlinePassed], told);
    }

    /// <summary>The ship has two slots for carrots, with three carrots each.</summary>
    [Fact]
    public void The_page_of_a_coming_ship_lists_the_goods_that_fill_all_its_slots()
    {
        CoopEventView.OpenShipScreen();
        Pass(1);
        var wish = Screen<CoopShipScreen>().SceneObject.GetInChildren<ShipListResourceItemRenderer>()!;
        Assert.Equal(Kit.Number(6), wish.SceneObject.GetInChildren<Label>()!.Text);
    }

    /// <summary>Ships are drawn behind the land, so a ship above the land would be hidden.</summary>
    [Fact]
    public void A_ship_stops_beside_the_land_even_if_the_player_owns_all_land()
    {
        var city = SceneManager.instance!;
        foreach (var square in city.allPossiblePlatformPositions)
            city.AddPlatform(square);
        var berth = CoopShipMovementManager.instance!.CurrentShip!.Get<ShipDecorator>()!.Berth;
        Assert.False(city.IsLand(TileManager2.instance!.GetTilePosition(berth)));
    }

    /// <summary>The page must show the current time as soon as it opens, and not only after the next second.</summary>
    [Fact]
    public void The_ship_page_never_shows_an_outdated_remaining_time()
    {
        for (var opening = 0; opening < 2; opening++)
        {
            CoopEventView.OpenShipScreen();
            Assert.Contains(Toolbox.ConvertToTimeFormat(Ship.countdown_remaining),
                Screen<CoopShipScreen>().SceneObject.GetAllInChildren<TextLocalization>().Select(text => text.localizationKey));
            PressBack();
            Pass(10);
        }
    }

    [Fact]
    public void The_ship_page_shows_who_has_loaded_the_ship_while_it_slides_in()
    {
        Pass(Arrival + 1, frame: 0.5);
        Ship.shipData!.LeaderBoard.TopPlayers.Add(new() { Name = "Wren", Score = 18 });
        CoopEventView.OpenShipScreen();
        Pass(0.2);
        Assert.DoesNotContain(App.Scenes.FindAll<TextLocalization>(), text => text.localizationKey == "coop_ship_ranking_empty");
    }

    [Fact]
    public void Outdated_data_from_the_server_does_not_undo_what_the_player_loaded()
    {
        Pass(Arrival + 1, frame: 0.5);
        Load();
        Assert.Equal(1, Ship.shipData!.ShipOrderLines[0].AvailableSlots);

        var answer = new CargoData { Success = true, Ports = [new() { BaseData = Harbor.buildingData!, CoopShipData = NewShip() }] };
        Buildings.Harbor.PullDataCallback(
            new(HttpStatusCode.OK, NetworkResult.NetworkResultStatus.Ok, Guid.Empty, ThriftCodec.ToBytes(answer)));
        Assert.Equal(1, Ship.shipData.ShipOrderLines[0].AvailableSlots);

        Load();
        Assert.Equal((null, Trade.Ship.State.shipDeadlinePassed), (Ship.shipData, Ship.state)); // The ship is full, so it leaves.
    }

    /// <summary>The ship of the previous session must not count the load as well.</summary>
    [Fact]
    public void A_load_counts_only_once_after_the_session_was_reloaded()
    {
        Reload();
        Ship.UpdateShipData(NewShip());
        Load();
        Assert.Equal(1, Ship.shipData?.ShipOrderLines[0].AvailableSlots);
    }

    static void Load() =>
        ShipLineLoadController.LoadLine(Ship.shipData!.ShipOrderLines[0], Harbor.id, gemCount: 0, videoWatchedGemsGained: 0,
            callBack: null);

    HarborShipData NewShip() => new()
    {
        Id = 7, Members = 4, ArrivalTime = begin + Arrival, Deadline = begin + Deadline,
        LeaderBoard = new() { TopPlayers = [], NearPlayers = [] },
        ShipOrderLines = [new() { Id = 1, ProductType = "carrot", ProductCount = 3, AvailableSlots = 2, TotalSlots = 2 }],
    };
}
