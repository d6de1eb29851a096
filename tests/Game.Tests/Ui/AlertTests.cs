/*
 * Shows alerts through the one LogManager and reads back their text, opacity and height. The
 * constructor builds the canvas and runs a frame before any test calls Alert. Time passes in steps
 * of 0.01 seconds, so that the animation can be checked midway.
 */
using static Pellorin.Ui.LogManager;

namespace Pellorin.Ui;

public class AlertTests : GameTest
{
    static LogManager Line => LogManager.instance!;

    public AlertTests()
    {
        TooltipTemplates.Register();
        App.Scenes.Open.Last().Add(new SceneObject("Canvas", Box.Fill()) { new Canvas() });
        App.Frame();
    }

    /// <summary>
    /// Single also ensures that a new alert does not add a second text. Rounding hides small errors
    /// of the animation.
    /// </summary>
    static (string Text, float Alpha, float Height) Look() => (
        Line.SceneObject.GetAllInChildren<TextLocalization>().Single().localizationKey,
        MathF.Round(Line.Get<CanvasGroup>()!.Alpha, 2), MathF.Round(Line.Transform.LocalPosition.Y));

    [Fact]
    public void An_alert_appears_rises_and_fades_out()
    {
        Alert("first", alertPosiotion: AlertPosition.bottom);
        Pass(0.25, 0.01);
        Assert.Equal(("first", 1), (Look().Text, Look().Alpha));
        Assert.InRange(Look().Height, -279, -270);
        Pass(2, 0.01);
        Assert.Equal(-250, Look().Height);
        Pass(0.5, 0.01);
        Assert.Equal(0, Look().Alpha);
    }

    /// <summary>The fade-out of the first alert must not hide the second one.</summary>
    [Theory]
    [InlineData(0.05)]
    [InlineData(1)]
    [InlineData(2.3)]
    public void A_new_alert_replaces_the_previous_one(double after)
    {
        Alert("first");
        Pass(after, 0.01);
        Alert("second", color: GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange));
        // With 2.3, this ends at 2.9 seconds, when the first alert alone would have faded out.
        Pass(0.6, 0.01);
        Assert.Equal(("second", 1), (Look().Text, Look().Alpha));
        Assert.Equal(GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange), Line.SceneObject.GetInChildren<Label>()!.Color);
    }
}
