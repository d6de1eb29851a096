/*
 * Checks small controls: a repeating button, a slider, amounts, badges, bars, a button that fades
 * its pictures, and a tab. Show puts a component into the open scene and runs a frame, so that it
 * has started before the test acts on it; views built by Kit are checked without a scene. The
 * tests then set values or call the handlers directly and compare what the player would see.
 */
using static Pellorin.Ui.CustomSlider.labelFormat;

namespace Pellorin.Ui;

public class WidgetTests : GameTest
{
    /// <summary>
    /// The children are added before the object enters the scene, so the component can find them in
    /// its first frame.
    /// </summary>
    T Show<T>(T component, params SceneObject[] children) where T : Component
    {
        var o = new SceneObject("Widget", new Box(100, 50)) { component };
        foreach (var child in children)
            o.Add(child);
        App.Scenes.Open.Last().Add(o);
        App.Frame();
        return component;
    }

    /// <summary>
    /// The first click comes at once and the next one after a second. Then there are 4 clicks per second, and after 3.5 seconds 12.
    /// </summary>
    [Theory]
    [InlineData(0.9, 1)]
    [InlineData(1.1, 2)]
    [InlineData(3.45, 11)]
    [InlineData(4.48, 23)]
    [InlineData(4.48, 23, true)]
    public void A_held_button_repeats_its_click_faster_and_faster(double seconds, int expected, bool isHiddenAtEnd = false)
    {
        var clicks = 0;
        var button = Show(new RepeatButton());
        button.OnClick += _ => clicks++;
        button.OnPointerDown(new());
        // Steps of a millisecond keep the length of a frame from shifting the count. By 3.45
        // seconds there is 1 click at the start and 10 from 1.0 to 3.25. The 12th comes at 3.5,
        // and 11 more follow by 4.48, which makes 23.
        Pass(seconds, 0.001);
        if (isHiddenAtEnd)
            button.SceneObject.Active = false; // A hidden button does not notice that the player releases it.
        else
            button.OnPointerUp(new());
        // A button that kept repeating would add clicks in this time.
        Pass(2);
        Assert.Equal(expected, clicks);
    }

    [Theory]
    [InlineData(Normal, false, 0, "0")]
    [InlineData(Normal, false, 2.7, "2")]
    [InlineData(Normal, false, 1200, "1,200")]
    [InlineData(Normal, true, 200, "1300")]
    [InlineData(Ratio, false, 200, "200 / 1,500")]
    [InlineData(Time, true, 60, "24:00")]
    [InlineData(Percentage, false, 40, "40%")]
    public void A_slider_shows_its_value_in_the_chosen_format(CustomSlider.labelFormat format, bool reverse, float value, string expected)
    {
        // Reverse mode shows what is left of Max: 1500 - 200 = 1300, and 1500 - 60 = 1440, which
        // is 24 times 60. Fractions are cut off, not rounded, and a percentage is shown as it is,
        // not relative to Max. The value is set after the first frame, so the setter itself has to
        // update the text.
        var label = new Label();
        Show(new CustomSlider
        {
            Max = 1500, format = format, reverseMode = reverse, label = label,
        }, new SceneObject("Text", Box.Fill()) { label }).value = value;
        Assert.Equal(expected, label.Text);
    }

    [Theory]
    [InlineData(4, GUIUtils.Colors.unavailbledOrange)]
    [InlineData(5, GUIUtils.Colors.availabledWhite)]
    public void An_amount_is_orange_only_if_the_player_has_too_few_items(int available, GUIUtils.Colors color)
    {
        var item = new ItemAmount();
        var view = Kit.Item(item);
        // Five of five is enough, so the colour changes only below the required amount.
        item.Set("carrot", available, 5);
        Assert.Equal(GUIUtils.GetColor(color), view.GetInChildren<Label>()!.Color);
    }

    [Theory]
    [InlineData(0, false, "0")]
    [InlineData(99, true, "99")]
    [InlineData(100, true, "99+")]
    public void A_badge_is_visible_only_if_there_are_new_entries(int entries, bool isVisible, string text)
    {
        var badge = new Badge();
        var view = Kit.Badge(badge);
        // The badge is visible first, so the case with 0 proves that it gets hidden. Its label
        // must then be searched among inactive objects.
        badge.Number = 5;
        badge.Number = entries;
        Assert.Equal((isVisible, text), (view.Active, view.GetInChildren<Label>(includeInactive: true)!.Text));
    }

    /// <summary>Rows of a list are visible in the frame in which they are created.</summary>
    [Fact]
    public void The_filled_part_of_an_empty_bar_is_hidden_from_the_start()
    {
        var bar = new CustomSlider();
        _ = Kit.Bar(bar);
        // No frame has run yet, so building the bar must be enough to hide this part.
        Assert.False(bar.rectFill!.Active);
    }

    [Fact]
    public void A_button_that_is_enabled_again_gets_its_original_transparency_back()
    {
        var (pale, plain) = (new Picture { Alpha = 0.7f }, new Picture());
        var button = Show(new MaskableGraphicButton(), new SceneObject("A", Box.Fill()) { pale },
            new SceneObject("B", Box.Fill()) { plain });
        button.Interactable = false;
        // The second call must not remember the faded 0.5 as the transparency to restore; both
        // pictures would then stay pale.
        button.Interactable = false;
        Assert.Equal((0.5f, 0.5f), (pale.Alpha, plain.Alpha));
        button.Interactable = true;
        Assert.Equal((0.7f, 1f), (pale.Alpha, plain.Alpha));
    }

    [Fact]
    public void A_tab_shows_its_state_and_reports_a_press()
    {
        var icon = new Picture();
        var tab = new BaseTabButtonItemRenderer { icon = icon };
        var background = new Picture();
        App.Scenes.Open.Last().Add(new SceneObject("Tab", new Box(100, 50))
        {
            background, tab, new SceneObject("Icon", Box.Fill()) { icon },
        });
        App.Frame();
        Assert.Equal((0f, 0.5f), (background.Alpha, icon.Alpha));
        var presses = 0;
        tab.OnSelect += () => presses++;
        tab.StateChanged(BaseItemRenderer.States.down, BaseItemRenderer.States.normal);
        // Both changes together may raise OnSelect only once.
        tab.StateChanged(BaseItemRenderer.States.selected, BaseItemRenderer.States.normal);
        Assert.Equal((1, 1f, 1f), (presses, background.Alpha, icon.Alpha));
    }
}
