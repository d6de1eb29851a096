using Pellorin.Engine;
using Pellorin.Ui;

namespace Pellorin.Hud;

/// <summary>
/// What stands around the city. Each group is a row or column at an edge, so what is hidden leaves no gap, and a new counter only
/// joins one. All are active when the scene begins: what is not would never hear that the city is there.
/// </summary>
static class Counters
{
    /// <summary>Between the groups and the edges of the window.</summary>
    const float margin = 16;

    public static SceneObject Build()
    {
        var (own, visit) = (OwnCity(), VisitedCity());
        return new("Counters", GUIUtils.FullScreen())
        {
            new Canvas { Order = CanvasOrder.Counters },
            new MapVisitUISetter(own, visit),
            own,
            visit,
        };
    }

    static SceneObject OwnCity() => new("OwnCity", Box.Fill(margin))
    {
        new SceneObject("Player", At(Anchor.TopLeft))
        {
            new Row { Spacing = 20 },
            new LevelIndicator().Build("level", 210),
            new PopulationIndicator().Build("population", 120),
        },
        new SceneObject("Fame", Box.At(0, -62, anchor: Anchor.TopLeft))
        {
            new Column { Spacing = 12 },
            new RankIndicator().Build("cup", 130),
            new PlayerNameIndicator().Build("profile", 170),
            new VandrelIndicator().Build("league-1-selected", 120),
        },
        new SceneObject("Purse", At(Anchor.TopRight))
        {
            new Row { Spacing = 20 },
            new MoneyIndicator().Build("money", 150),
            new GemIndicator().Build(150),
        },
        new SceneObject("Building", At(Anchor.BottomRight))
        {
            new Row { Spacing = 16, Align = Anchor.BottomRight },
            new PortalIndicator().Build(),
            new MenuButton().Build(),
        },
        new StorageIndicator().Build("storage", 190),
    };

    static SceneObject VisitedCity() => new("VisitedCity", Box.Fill(margin))
    {
        new SceneObject("Fame", At(Anchor.TopLeft)) { new Row(), new VisitRankIndicator().Build("cup", 130) },
    };

    static Box At(Anchor corner) => Box.At(0, 0, anchor: corner);
}
