using State = Pellorin.Trade.Ship.State;

namespace Pellorin.EndToEnd;

/// <summary>Tests the league's ship in the harbor. The server does not provide this ship yet, so the test sets its data.</summary>
public sealed class HarborScreenTests : GameplayTest
{
    static Harbor Harbor => ShipScreen.harbor!;

    static HarborShip Ship => Harbor.harborShip;

    [Fact]
    public void The_harbor_page_follows_the_ship_from_arrival_to_departure()
    {
        Harbor.Select(false);
        PopupManager.instance!.RemoveAll();
        var now = TimeManagerCore.UtcNowTimestamp;
        Ship.Init(new() { BaseData = Harbor.buildingData!, NextHarborEnrollAt = now + 60 });
        Ship.RefreshData();
        Pass(1);
        var popup = Assert.IsType<HarborPopup>(Assert.Single(PopupManager.instance.openPopups));
        Assert.Equal(State.noShipWaiting, Ship.state);
        Assert.True(Shows(popup, "harbor_reach_time"));
        Pass(61, frame: 0.5);
        Assert.Equal(State.noShipCanEnroll, Ship.state);
        Assert.True(Shows(popup, "harbor_enrollment_text"));
        Assert.False(Shows(popup, "harbor_reach_time"));

        now = TimeManagerCore.UtcNowTimestamp;
        Ship.UpdateShipData(new()
        {
            Id = 5, Members = 4, ArrivalTime = now + 20, Deadline = now + 60, LocalRank = 2,
            LeaderBoard = new([new(101, "Sahar") { Score = 48 }, new((int)Player.id, Player.playerName) { Score = 16 }], []),
            ShipOrderLines = [new(1, "turnip", 4, 2, 4), new(2, "carrot", 6, 3, 4)],
        });
        Pass(1);
        var screen = Screen<HarborScreen>();
        Assert.Empty(PopupManager.instance.openPopups);
        Assert.Equal(2, Rows<ShipListResourceItemRenderer>(screen));
        Assert.Contains("OnHarborPullData", string.Join("\n", SentEvents));

        Pass(21, frame: 0.5); // The page stays open when the ship arrives.
        Assert.Equal((State.haveShipLoading, 2), (Ship.state, Rows<HarborShipLoadItemRenderer>(screen)));
        Assert.True(Shows(screen, "harbor_deadline_label"));

        Pass(45, frame: 0.5);
        Assert.Equal(State.shipDeadlinePassed, Ship.state);
        Assert.True(Shows(screen, "final_results"));
    }

    static int Rows<T>(BaseScreen screen) where T : Component => screen.SceneObject.GetAllInChildren<T>(includeInactive: false).Count();

    static bool Shows(Component view, string key) =>
        view.SceneObject.GetAllInChildren<TextLocalization>(includeInactive: false).Any(text => text.localizationKey == key);
}
