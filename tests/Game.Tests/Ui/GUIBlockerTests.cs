/*
 * Checks which object a touch in the middle of the window reaches while a tooltip, a screen or a
 * restart is active. One session goes through all these states in turn, so each step must undo its
 * own before the next begins.
 */
using static Pellorin.Core.AppController.LoadingStates;

namespace Pellorin.Ui;

public class GUIBlockerTests : SessionTest
{
    /// <summary>The name of the object that a touch in the middle of the window would reach.</summary>
    static string? Reached => App.Ui.ObjectAt(new Vector2(640, 200))?.Name;

    [Fact]
    public void An_open_tooltip_blocks_touches_on_the_city_but_not_on_screens()
    {
        StartGame();
        Templates.Add("101_Screen", () => new("Screen", Box.Fill()) { new BaseScreen(), new Picture() });
        PassUntil(() => Controller.loadingState == loaderKilled);
        Pass(1);
        Assert.Null(Reached);

        var trigger = new SimpleTooltipTrigger("yes_button");
        GUIUtils.canvas!.SceneObject.Add(new SceneObject("Trigger", Box.At(0, 0, 50, 50, Anchor.TopLeft)) { trigger });
        // A press and release opens the tooltip.
        trigger.OnPointerDown(null);
        trigger.OnPointerUp(null);
        Pass(0.5);
        Assert.Equal("GUIBlocker", Reached);
        Navigator.instance!.Push((Navigator.ScreenType)101);
        Pass(1);
        Assert.Equal("Screen", Reached);
        Navigator.instance.Pop(quick: true);
        ToolTipManager.instance!.HideToolTip(quick: true).LogFailure(trigger);
        Pass(0.5);
        Assert.Null(Reached);

        Navigator.instance.Push((Navigator.ScreenType)101);
        Pass(1);
        string? reachedLast = null;
        // Reached is read inside the event, because the blocker matters at the moment when the
        // restart begins. Here it must cover even the open screen, unlike the blocker of a
        // tooltip.
        GameManager.instance!.OnStartingGameRestart += () => reachedLast = Reached;
        GameManager.instance.Reload(newSession: false);
        Pass(0.1);
        Assert.Equal("GUIBlocker", reachedLast);
    }
}
