/*
 * Fills a tab button from a RankingTab, combining its board and icon with the player's current
 * league.
 */
namespace Pellorin.Social;

/// <summary>The button of a tab on the rankings screen.</summary>
public sealed class RankingsTabButtonItemRenderer : BaseTabButtonItemRenderer
{
    public static SceneObject Build() => ScreenFrame.Tab(new RankingsTabButtonItemRenderer());

    public override void SetData(object data)
    {
        base.SetData(data);
        var tab = (RankingTab)data;
        // League 0 passes an empty string; the board "tribe" gives "rankings_tribe".
        Show("rankings_" + tab.board, tab.icon, _player.currentLeague == 0 ? "" : _player.currentLeague.ToString());
    }
}
