/*
 * Checks sliders, toggles and buttons by sending them touches, as a player would, and reading
 * their values, marks and handlers afterwards. Each test puts a control into a box in the middle
 * of the 1280 x 720 canvas, so a touch at 640, 360 hits its center. Touch sends a single phase,
 * Click a whole press and release, and Pass lets time go by between them.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class ControlTests : UiTest
{
    [Fact]
    public void A_slider_follows_the_finger_and_is_mirrored_for_right_to_left_text()
    {
        var values = new List<float>();
        var slider = new Slider { Max = 10, WholeNumbers = true, PressedScale = 1 };
        slider.Changed += values.Add;
        var fill = new SceneObject("Fill", Box.Fill());
        Canvas.Add(new SceneObject("Slider", new Box(200, 20)) { slider, fill });
        Assert.False(fill.Active);
        Touch(TouchPhase.Began, 582, 360);
        Touch(TouchPhase.Moved, 2000, 360);
        Touch(TouchPhase.Ended, 2000, 360);
        // The slider spans 540 to 740, so 582 gives (582 - 540) / 200 x 10 = 2.1, rounded to 2. A
        // finger beyond the end is held at Max, and the release there reports no further change.
        Assert.Equal([2, 10], values);

        slider.Value = 3;
        Assert.Equal((540, 350, 60, 20), Area(fill));
        ((Box)Canvas.Transform).RightToLeft = true;
        Assert.Equal((680, 350, 60, 20), Area(fill));
        Click(560, 360);
        // Mirrored values count from the right edge: (740 - 560) / 200 x 10 = 9.
        Assert.Equal(9, slider.Value);

        slider.Interactable = false; // Progress bars are sliders, too.
        Click(640, 360);
        Assert.Equal(9, slider.Value);
    }

    [Fact]
    public void A_click_switches_a_toggle_and_its_mark()
    {
        var toggle = new Toggle();
        var mark = new SceneObject("Mark", Box.Fill());
        Canvas.Add(new SceneObject("Toggle", new Box(50, 50)) { toggle, mark });
        Assert.False(mark.Active);
        Click(640, 360);
        Assert.True(toggle.IsOn && mark.Active);
        toggle.Interactable = false;
        Pass(0.5); // Otherwise the next click would count as a double click.
        Click(640, 360);
        Assert.True(toggle.IsOn);
    }

    /// <summary>A pressed button shrinks, so the finger is outside of it when it is released.</summary>
    [Fact]
    public void A_press_at_the_edge_of_a_button_counts_as_a_click()
    {
        var clicks = 0;
        Canvas.Add(new SceneObject("Button", new Box(200, 50)) { new Button(() => clicks++) });
        Touch(TouchPhase.Began, 541, 360);
        // The button's left edge is at 540, so the press is just inside. The pause gives the
        // button time to shrink away from the finger before the release.
        Pass(0.2);
        Touch(TouchPhase.Ended, 541, 360);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void An_error_in_a_click_handler_is_logged_and_the_next_handler_runs()
    {
        var clicks = 0;
        var button = new Button(() => throw new InvalidOperationException("broken"));
        button.Clicked += () => clicks++;
        Canvas.Add(new SceneObject("Button", new Box(50, 50)) { button });
        Click(640, 360);
        Assert.Equal(1, clicks);
        // Assert.Single also makes sure that the error is logged only once.
        Assert.Contains("broken", Assert.Single(Logged).Text);
    }
}
