/*
 * Checks the values, the fill area and the label of progress bars, and a text that fades out. Most
 * cases build a bar without a scene and read the result right after setting a property, so the
 * order of the assignments matters. Only the fading text joins a scene, because it needs time to
 * pass.
 */
using static Pellorin.Ui.Progressbar.Direction;

namespace Pellorin.Ui;

public class ProgressbarTests : GameTest
{
    /// <summary>
    /// Five steps allow 0, 0.25, 0.5, 0.75 and 1. The input is scaled by 4 and rounded, with halves
    /// going to the even number: 0.375 gives 1.5 and then 2, and 0.625 gives 2.5 and also 2, so
    /// both become 0.5. Zero steps means no snapping, and 7 is limited to 1.
    /// </summary>
    [Theory]
    [InlineData(0, 0.3f, 0.3f)]
    [InlineData(5, 0.3f, 0.25f)]
    [InlineData(5, 0.375f, 0.5f)]
    [InlineData(5, 0.625f, 0.5f)]
    [InlineData(5, 7, 1)]
    public void A_progress_bar_snaps_to_its_steps_and_reports_changes(int steps, float input, float value)
    {
        var bar = new Progressbar { numberOfSteps = steps, value = 0 };
        var moves = 0;
        // The handler comes after the initial value. Setting the same input twice must then report
        // one change, while force reports even an unchanged value.
        bar.onValueChanged += _ => moves++;
        (bar.value, bar.value) = (input, input);
        Assert.Equal((value, 1), (bar.value, moves));
        bar.Set(input, force: true);
        Assert.Equal(2, moves);
    }

    /// <summary>
    /// The filled length is a quarter of the side plus 3: 200 / 4 + 3 = 53 and 100 / 4 + 3 = 28.
    /// Filling from the far side starts at 200 - 53 = 147 or 100 - 28 = 72.
    /// </summary>
    [Theory]
    [InlineData(leftToRight, 0, 0, 53, 100)]
    [InlineData(rightToLeft, 147, 0, 53, 100)]
    [InlineData(bottomToTop, 0, 0, 200, 28)]
    [InlineData(topToBottom, 0, 72, 200, 28)]
    public void A_progress_bar_fills_its_area_from_one_side(Progressbar.Direction direction, float x, float y, float width, float height)
    {
        var handle = new Box();
        _ = new SceneObject("Bar", new Box(200, 100)) { new SceneObject("Handle", handle) };
        _ = new Progressbar { handleRect = handle, direction = direction, value = 0.25f };
        var corner = handle.LocalPosition + new Vector3(handle.LocalMin, 0);
        // Positions are relative to the middle of the 200 x 100 bar, so 100 and 50 are added to
        // count from its lower left corner.
        Assert.Equal((x, y, width, height), (corner.X + 100, corner.Y + 50, handle.Width, handle.Height));
    }

    [Fact]
    public void A_progress_bar_shows_its_value_as_a_number_ratio_or_time()
    {
        var label = new Label();
        _ = new SceneObject("Count", new Box()) { label };
        // The value 0.35 of 10 is 3.5 and is shown as 3. The reversed label shows 10 - 3 = 7, so
        // both numbers add up to the maximum.
        var bar = new MinMaxProgressbar { label = label, maxValue = 10, value = 0.35f, showRatioFormat = true };
        Assert.Equal("3/10", label.Text);
        (bar.showRatioFormat, bar.reverseLabel) = (false, true);
        Assert.Equal("7", label.Text);

        (bar.reverseLabel, bar.maxValue, bar.isTime) = (false, 9000, true);
        // The bar stores a fraction, so whole seconds must survive the division by 9000 and the
        // way back without losing one to rounding.
        for (var seconds = 0; seconds <= 9000; seconds++)
        {
            bar.modifiedValue = seconds;
            Assert.Equal(seconds, bar.modifiedValue);
        }
        // 3725 = 62 x 60 + 5. Minutes do not turn into hours, and seconds have two digits.
        bar.modifiedValue = 3725;
        Assert.Equal("62m:05s", label.Text);
    }

    [Fact]
    public void A_faded_text_is_hidden_and_opaque_again_for_the_next_time()
    {
        var label = new Label("gone");
        var o = new SceneObject("Text", new Box()) { label, new FadingText { fadeOnEnabling = true, lifeTime = 1, fadeSpeed = 2 } };
        App.Scenes.Open.Last().Add(o);
        // The text stays opaque for 1 second and then loses 2 per second, so 0.25 seconds later
        // about 0.5 is left. Short frames keep the error small.
        Pass(1.25, 0.01);
        Assert.InRange(label.Alpha, 0.4f, 0.6f);
        Pass(0.5, 0.01);
        Assert.Equal((false, 1f), (o.Active, label.Alpha));
    }
}
