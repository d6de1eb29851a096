using Pellorin.Engine;
using Pellorin.Ui;

namespace Pellorin.Social;

/// <summary>A board's tab.</summary>
public sealed class RankingsTabButtonItemRenderer : BaseTabButtonItemRenderer
{
    public static SceneObject Build() => ScreenFrame.Tab(new RankingsTabButtonItemRenderer { icon = new() { PreservesAspect = true } });

    public override void SetData(object data)
    {
        base.SetData(data);
        var tab = (RankingTab)data;
        title.SetText(true, "rankings_" + tab.board, _player.currentLeague == 0 ? "" : _player.currentLeague.ToString());
        icon!.Sprite = Kit.Sprite(tab.icon);
    }
}
