/*
 * Checks tooltips from the touch that requests them to their removal: where they open, what closes
 * them and how overlapping requests end. The constructor registers card templates and puts the
 * manager on a canvas; a test then adds a trigger that names a template, touches it or calls its
 * pointer methods directly, and passes frames so that fades can end. Results are read from
 * `story`, which the manager's events fill, and from manager.toolTip, which is null when no card
 * is open.
 */
namespace Pellorin.Ui;

/// <summary>Tests tooltips in a window of 1280 x 720. A trigger is an image of 100 x 100 around the given position.</summary>
public class TooltipTests : TouchTest
{
    /// <summary>
    /// Lines such as "show Short" and "hide Short" in the order of the events, so a test can also
    /// notice a card that appeared briefly.
    /// </summary>
    readonly List<string> story = [];
    readonly ToolTipManager manager = new();
    readonly SceneObject screen = new("Screen", Box.Fill()) { new Canvas() };

    /// <summary>
    /// The templates are factories, so a request gets a newly built card. They are registered
    /// before a trigger can ask for them by name.
    /// </summary>
    public TooltipTests()
    {
        Core.Templates.Add("Long", () => Build(new("Long")));
        Core.Templates.Add("Short", () => Build(new("Short")));
        TooltipTemplates.Register();
        App.Scenes.Open.Last().Add(new SceneObject("Canvas", Box.Fill()) { new Canvas { Order = 300 }, manager });
        App.Scenes.Open.Last().Add(screen);
        manager.OnTooltipShow += (_, card) => story.Add("show " + card.SceneObject.Name);
        manager.OnTooltipHide += (_, card) => story.Add("hide " + card.SceneObject.Name);
    }

    static SceneObject Build(TestTooltip card)
    {
        // The frame adds 56 to the width and 48 to the height of the part, which makes the card
        // 200 x 100.
        var built = TooltipFrame.Build(card, new SceneObject("Part", new Box(144, 52)));
        // The events report this name, so it must be that of the card for `story` to be readable.
        built.Name = card.Name;
        return built;
    }

    SceneObject Trigger(float x, float y, string card = "Short", bool down = false)
    {
        var o = new SceneObject("Trigger", Box.At(x, y, 100, 100, Anchor.BottomLeft))
        {
            new Picture(Color.White),
            new BaseUIToolTipTrigger(card) { interractionMode = down ? BaseToolTipTrigger.InterractionModes.Down : default },
        };
        // With the pivot in the middle, x and y are the centre: a trigger at (640, 300) covers 590
        // to 690 and 250 to 350.
        o.Box.Pivot = new(0.5f);
        screen.Add(o);
        return o;
    }

    void Tap(float x, float y)
    {
        PressAndMove(new Vector2(x, y));
        Release();
        // These are frames, enough for a card to fade in or out before the test goes on.
        Pass(30);
    }

    /// <summary>Tooltips are 200 x 100 in these tests.</summary>
    [Theory]
    [InlineData(640, 300, 640, 378)] // Above the finger.
    [InlineData(30, 300, 105, 378)] // Not above the finger, because the tooltip would leave the window.
    [InlineData(1250, 300, 1175, 378)]
    [InlineData(600, 700, 718, 670)] // Beside the finger, on the side with more space, because there is none above it.
    [InlineData(700, 700, 582, 670)]
    public void A_tooltip_opens_near_the_finger_and_inside_the_window(float x, float y, float cardX, float cardY)
    {
        Trigger(x, y);
        Tap(x, y);
        Assert.Equal(["show Short"], story);
        var place = manager.toolTip!.Transform.Position;
        // A position is the middle of the card. Above a finger at y = 300, 378 puts the lower edge
        // at 328, 28 above the finger. At x = 30 the card is pushed to 105, so its left edge is 5
        // inside the window. At y = 700 it would reach 828, so it moves 118 sideways and its upper
        // edge touches 720.
        Assert.Equal((cardX, cardY), (MathF.Round(place.X), MathF.Round(place.Y)));
        Assert.Equal(1, manager.toolTip.alpha);
    }

    [Fact]
    public void A_tap_elsewhere_closes_a_tooltip_but_a_drag_does_not()
    {
        Trigger(640, 300);
        Tap(640, 300);
        // Kept here because the manager forgets the card when it closes.
        var card = manager.toolTip!;
        PressAndMove(new Vector2(100, 100), new(100, 140), new(100, 200));
        Release();
        Pass(30);
        Tap(640, 378); // This tap hits the tooltip itself.
        Assert.True(card.SceneObject.Active);
        Tap(100, 100);
        Assert.Equal(["show Short", "hide Short"], story);
        Assert.Equal((false, null), (card.SceneObject.Active, manager.toolTip));
    }

    [Fact]
    public void Closing_a_tooltip_while_another_finger_presses_causes_no_error()
    {
        AssertNothingLogged(() =>
        {
            Trigger(640, 300);
            Tap(640, 300);
            PressAndMove(new Vector2(100, 100));
            // Finger 0 lifts and finger 1 lands on the trigger without a Pass between them, so
            // closing and a new request meet.
            Fingers.Release(0);
            Fingers.Press(1, new(640, 300));
            Pass();
        });
    }

    [Fact]
    public void An_item_in_a_tooltip_opens_its_own_tooltip()
    {
        // The part in the middle of this card is a trigger itself. The card opens with its middle
        // at (640, 378), which is where the second tap goes. The outer card is hidden before the
        // inner one is shown.
        Core.Templates.Add("Recipe", () =>
        {
            var card = Build(new("Recipe"));
            card.Find("Part")!.Add(new Picture(Color.White));
            card.Find("Part")!.Add(new BaseUIToolTipTrigger("Short"));
            return card;
        });
        Trigger(640, 300, "Recipe");
        Tap(640, 300);
        Tap(640, 378);
        Assert.Equal(["show Recipe", "hide Recipe", "show Short"], story);
        Tap(100, 100);
        Assert.Null(manager.toolTip);
    }

    [Fact]
    public void A_touch_that_stops_a_scrolling_list_opens_no_tooltip()
    {
        var icon = new SceneObject("Icon", Box.Fill()) { new Picture(Color.White), new BaseUIToolTipTrigger("Short") };
        screen.Add(new SceneObject("List", new Box(400, 400)) { new ScrollView(), new SceneObject("Rows", Box.Top(9000)) { icon } });
        // The drag ends while the list is still moving, so the list rolls on after the release.
        // The first tap only stops it; the second one meets a resting list and opens the card.
        PressAndMove(new(640, 300), new(640, 350), new(640, 400));
        Release();
        Tap(640, 300);
        Assert.Empty(story);
        Tap(640, 300);
        Assert.Equal(["show Short"], story);
    }

    /// <summary>The second tooltip is requested the given number of frames after the first one.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(60)]
    public void Only_the_latest_of_two_requested_tooltips_stays_open(int frames)
    {
        var (one, other) = (Trigger(300, 300, "Long", down: true), Trigger(900, 300, down: true));
        // The handlers are called directly, so the number of frames between the two requests is
        // exact.
        one.Get<BaseToolTipTrigger>()!.OnPointerDown(null);
        Pass(frames);
        other.Get<BaseToolTipTrigger>()!.OnPointerDown(null);
        Pass(60);
        Assert.Equal("show Short", story[^1]);
        // With few frames between the requests the first card may never appear. Either way it must
        // have been hidden as often as it was shown.
        Assert.Equal(story.Count(line => line == "show Long"), story.Count(line => line == "hide Long"));
        Wait(manager.HideToolTip(quick: true));
        // A card that the manager has lost track of would still be active on the canvas after the
        // hiding.
        Assert.DoesNotContain(GUIUtils.canvas!.SceneObject.Children, o => o.Active && o.Get<BaseTooltip>() != null);
    }

    [Fact]
    public void A_tooltip_that_is_requested_again_while_it_fades_out_stays_open()
    {
        var trigger = Trigger(640, 300, down: true).Get<BaseToolTipTrigger>()!;
        trigger.OnPointerDown(null);
        Pass(60);
        manager.HideToolTip(quick: false);
        // After two frames the card is still fading. The 60 frames after the new request give a
        // leftover fade enough time to do harm, which the alpha of 1 rules out.
        Pass(2);
        trigger.OnPointerDown(null);
        Pass(60);
        Assert.Equal(["show Short", "hide Short", "show Short"], story);
        Assert.Equal((true, 1f), (manager.toolTip!.SceneObject.Active, manager.toolTip.alpha));
    }

    [Fact]
    public void A_tooltip_moves_and_disappears_with_its_trigger()
    {
        var trigger = Trigger(640, 300);
        // The tap is 20 beside the middle of the trigger, but the card must still follow the
        // trigger by exactly the distance that it moves.
        Tap(620, 300);
        var place = manager.toolTip!.Transform.Position;
        trigger.Box.AnchoredPosition += new Vector2(0, -50);
        Pass(2);
        Assert.Equal(place - new Vector3(0, 50, 0), manager.toolTip.Transform.Position);
        trigger.Active = false;
        Pass(30);
        Assert.Equal("hide Short", story[^1]);
    }

    [Theory]
    [InlineData(1000, 500, true)]
    [InlineData(700, 500, true)]
    [InlineData(200, 200, true)]
    [InlineData(200, -10, false)] // The middle of the row is below the window's lower edge.
    public void A_menu_opens_beside_its_row_only_if_the_row_is_visible(float x, float rowY, bool opens)
    {
        var trigger = new ButtonListTooltipTrigger { buttonTypes = [ListButtonData.Type.visitMap, ListButtonData.Type.report] };
        screen.Add(new SceneObject("Row",
            new Box(100, 80) { AnchorMin = default, AnchorMax = default, AnchoredPosition = new(x, rowY) }) { trigger });
        // A row at -10 reaches from -50 to 30, so a press at 20 still hits its visible strip. The
        // menu must stay closed even though the row was touched.
        PressAndMove(new Vector2(x, Math.Max(rowY, 20)));
        trigger.OnPointerUp(null);
        Release();
        Pass(30);
        Assert.Equal(opens, manager.toolTip != null);
        if (!opens)
        {
            Assert.DoesNotContain(story, line => line.StartsWith("show"));
            return;
        }
        var area = manager.toolTip!.SceneObject.Box.WorldRectangle;
        // The menu opens towards the middle of the window: left of a row in the right half,
        // otherwise right of it.
        Assert.Equal(x > 640, area.Right < x);
        // Beside a row in the upper half the menu hangs down, otherwise it grows up. For a row at
        // 500 its top is near 540, for one at 200 its bottom is near 160.
        Assert.Equal(rowY, rowY > 360 ? area.Top - 40 : area.Bottom + 40, 1f); // The arrow of the menu points at the row.
        Assert.Equal(["button_text_visitMap", "button_text_report"],
            manager.toolTip.SceneObject.GetAllInChildren<TextLocalization>().Select(text => text.localizationKey));
        Tap(640, 100);
        Assert.Null(manager.toolTip);
    }

    /// <summary>
    /// The two rows lie on either side of the middle at 360, so the long menu is tested both
    /// downwards and upwards. It must still span the height of its row.
    /// </summary>
    [Theory]
    [InlineData(370)]
    [InlineData(350)]
    public void A_long_menu_beside_a_row_stays_inside_the_window(float rowY)
    {
        var trigger = new ButtonListTooltipTrigger { buttonTypes = [.. Enum.GetValues<ListButtonData.Type>().Take(7)] };
        screen.Add(new SceneObject("Row",
            new Box(100, 80) { AnchorMin = default, AnchorMax = default, AnchoredPosition = new(300, rowY) }) { trigger });
        PressAndMove(new Vector2(300, rowY));
        trigger.OnPointerUp(null);
        Release();
        Pass(30);
        var area = manager.toolTip!.SceneObject.Box.WorldRectangle;
        Assert.InRange(area.Bottom, 0, rowY);
        Assert.InRange(area.Top, rowY, 720);
    }

    /// <summary>
    /// A card with fixed content: it ignores the data of its trigger, since the tests look only at
    /// its name, place and state.
    /// </summary>
    sealed class TestTooltip(string name) : BaseTooltip
    {
        public string Name => name;

        public override void SetData(object data)
        {
        }
    }
}
