/*
 * Lists tribe members and their scores from the leaderboard in the data of the harbor's tribe
 * ship. SetData clears the list and fills it anew, while updates of the ship only refresh the
 * rows. Both paths end in Refresh, which reads the current ship data each time.
 */
namespace Pellorin.Social;

/// <summary>The ranking of the tribe members by how much they have loaded into the tribe ship.</summary>
public sealed class CoopShipRanking : DravelObject
{
    readonly ListUI list = new(CoopShipRankingItemRenderer.Build);
    CoopShip? ship;

    public static SceneObject Build(CoopShipRanking ranking)
    {
        var view = Kit.List(ranking.list, new(0, 58) { Columns = 1, Spacing = new(6) }, new("coop_ship_ranking_empty"));
        view.Add(ranking);
        return view;
    }

    /// <summary>Displays the ranking from its start.</summary>
    public void SetData()
    {
        list.Invalidate(clearData: true);
        Refresh();
    }

    protected override void OnStarted()
    {
        // The ship is kept so that OnDestroyed unsubscribes from the same object, even if the
        // harbor is gone by then.
        ship = CoopManager.harbor?.coopShip;
        ship?.DataUpdate += CoopShip_UpdateHandler;
    }

    protected override void OnDestroyed() => ship?.DataUpdate -= CoopShip_UpdateHandler;

    void CoopShip_UpdateHandler(Trade.Ship sender)
    {
        // A hidden ranking skips updates, so it needs SetData when it is shown again.
        if (IsActive && sender.GetCurrentState() == Trade.Ship.State.haveShipLoading)
            Refresh();
    }

    void Refresh()
    {
        if (CoopManager.harbor?.coopShip.shipData is not { } data)
        {
            Qeltlogger.LogWarning("Harbor's coop ship data is null");
            return;
        }
        // Top players come before near players, and entries named "-" are left out.
        list.Update([.. data.LeaderBoard.TopPlayers.Concat(data.LeaderBoard.NearPlayers).Where(member => member.Name != "-")
            .Select(member => new CoopShipRankingItemData(member.Name, member.Score))]);
    }
}
