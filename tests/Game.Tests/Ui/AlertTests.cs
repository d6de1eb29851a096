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

    [Fact]
    public void Long_alerts_stay_until_the_player_has_read_them()
    {
        Alert("No room on the grass? Pick a spot in the sky beside the island to buy more land.");
        Pass(3.5, 0.01);
        Assert.Equal(1, Look().Alpha);
        Pass(2, 0.01);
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
        Pass(0.6, 0.01);
        Assert.Equal(("second", 1), (Look().Text, Look().Alpha));
        Assert.Equal(GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange), Line.SceneObject.GetInChildren<Label>()!.Color);
    }

    [Theory]
    [InlineData("first", 0)]
    [InlineData("another", 1)]
    public void An_alert_is_hidden_early_only_if_its_own_key_is_given(string key, float alpha)
    {
        Alert("first");
        Pass(0.5, 0.01);
        HideAlert(key);
        Pass(0.5, 0.01);
        Assert.Equal(alpha, Look().Alpha);
    }
}
