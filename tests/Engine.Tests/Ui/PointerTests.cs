/*
 * Checks which object receives a touch, in which order the pointer events arrive, and which clicks
 * are ignored because they were probably meant for something else. Listener and Dragger write each
 * event they receive into a shared story, prefixed with the name of their object, and Expect
 * compares the story with the expected lines. Clicks and drags run through the frames of the App
 * from UiTest, so time counts: two quick clicks may be taken for a double click, and Pass
 * separates them.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class PointerTests : UiTest
{
    readonly List<string> story = [];

    SceneObject Listener(string name, Box box) => new(name, box) { new Listener(story) };

    SceneObject Dragger(string name, Box box) => new(name, box) { new Dragger(story) };

    /// <summary>
    /// Clears the story after the comparison, so each call covers only the events since the
    /// previous one.
    /// </summary>
    void Expect(params string[] expected)
    {
        Assert.Equal(expected, story);
        story.Clear();
    }

    [Fact]
    public void The_topmost_box_takes_the_click()
    {
        var below = Listener("below", new Box(200, 200));
        var above = Listener("above", Box.At(50, 0, 200, 200));
        Canvas.Add(below);
        Canvas.Add(above);
        Click(640, 360);
        // There is no exit after the release: the pointer still rests on the box, and the exit
        // follows only when another box takes its place.
        Expect("above enter", "above down", "above up", "above click");

        // Later siblings are drawn and hit on top, so moving the lower box to the last place swaps
        // the two.
        below.SiblingIndex = 1;
        Pass(0.5); // Otherwise the next click would count as a double click.
        Click(640, 360);
        Expect("above exit", "below enter", "below down", "below up", "below click");
        above.Active = false;
        Click(760, 360);
        // The remaining box ends at 740, so 760 is over nothing once the other box is inactive.
        Assert.False(App.Ui.IsOver(new(760, 360)));
        Assert.True(App.Ui.IsOver(new(640, 360)));
    }

    [Fact]
    public void Clipped_parts_and_groups_that_let_touches_through_are_not_hit()
    {
        var group = new CanvasGroup();
        Canvas.Add(new SceneObject("window", new Box(100, 100) { Clips = true }) { group, Listener("wide", new Box(300, 300)) });
        Assert.Equal("wide", App.Ui.ObjectAt(new(640, 360))?.Name);
        // The inner box reaches to 790, but the window clips it at 690.
        Assert.Null(App.Ui.ObjectAt(new(700, 360)));
        group.CatchesTouches = false;
        Assert.Null(App.Ui.ObjectAt(new(640, 360)));
    }

    [Fact]
    public void A_canvas_with_a_higher_order_is_hit_first_regardless_of_the_tree()
    {
        var lifted = new SceneObject("lifted", new Box(100, 100)) { new Listener(story), new Canvas { Order = 5 } };
        Canvas.Add(lifted);
        Canvas.Add(Listener("later", new Box(100, 100)));
        Assert.Same(lifted, App.Ui.ObjectAt(new(640, 360)));
        var plain = new SceneObject("plain", new Box(100, 100)) { new Listener(story), new Canvas() };
        Canvas.Add(plain);
        // A Canvas with the default Order does not lift its object: as the first sibling, it stays
        // behind the later box. The next line puts the lifted object behind as well.
        plain.SiblingIndex = 0;
        lifted.Get<Canvas>()!.Order = -1;
        Assert.Equal("later", App.Ui.ObjectAt(new(640, 360))?.Name);
    }

    [Fact]
    public void A_drag_goes_to_the_nearest_draggable_parent_and_prevents_the_click()
    {
        var list = Dragger("list", new Box(400, 400));
        list.Add(Listener("button", new Box(100, 100)));
        Canvas.Add(list);

        Drag(new(640, 360), new(643, 360), steps: 1);
        // A move of 3 units is too short for a drag, so the click survives. The list already hears
        // of the touch before the button is pressed.
        Expect("button enter", "list touched", "button down", "button up", "button click");

        Pass(0.5); // Otherwise the press would be ignored as the second one of a double click.
        Drag(new(640, 360), new(640, 400), steps: 2);
        // The button is released without a click before the list starts to drag. Each drag event
        // carries only the movement of its own step, 40 / 2 = 20. The pointer never left the
        // button, so it is not entered again.
        Expect("list touched", "button down", "button up", "list drag begins", "list drag 0 20", "list drag 0 20", "list drag ends");
    }

    [Fact]
    public void Leaving_a_pressed_button_prevents_the_click()
    {
        Canvas.Add(Listener("button", new Box(100, 100)));
        Drag(new(640, 360), new(800, 360), steps: 1);
        // The button still gets its release after the pointer has left, so it can end its pressed
        // state.
        Expect("button enter", "button down", "button exit", "button up");
    }

    [Theory]
    [InlineData("opens", 0.2, 5, false)]
    [InlineData("opens", 0.2, 60, true)] // The user already knows the next position, and is quick.
    [InlineData("opens", 0.5, 5, true)]
    [InlineData("opens in quick steps", 0.2, 5, true)]
    [InlineData("asks", 0.6, 5, false)]
    [InlineData("asks", 0.6, 60, true)]
    [InlineData("asks", 0.8, 5, true)]
    [InlineData("asks slowly", 0.6, 5, false)] // The time counts from the frame in which the question becomes visible.
    [InlineData("opens by itself", 0.3, 60, false)]
    [InlineData("opens by itself", 0.5, 60, true)]
    public void A_new_object_ignores_presses_that_were_meant_for_the_previous_one(string what, double seconds, float away, bool isHeard)
    {
        var cover = Listener("cover", new Box(600, 600));
        cover.Active = false;
        if (what != "opens by itself")
            Canvas.Add(new SceneObject("opener", new Box(100, 100))
            {
                new Button(Open) { AllowsQuickClicks = what == "opens in quick steps" },
            });
        Canvas.Add(cover);
        // In most cases this click presses the opener, whose handler shows the cover. When the
        // cover opens by itself, there is no opener and the click hits nothing.
        Click(640, 360);
        if (!cover.Active)
            Open();
        if (what == "asks slowly")
            Pass(0.3, inOneFrame: true);
        // After a normal click, 0.2 seconds are too short for a press at the same place and 0.5
        // are enough. A question that comes in over 0.3 seconds moves this limit: 0.6 are still
        // too short, 0.8 are enough.
        Pass(seconds);
        Click(640 + away, 360);
        Assert.Equal(isHeard, story.Contains("cover click"));

        // Shows the cover and announces it as the case requires. For a plain "opens", it announces
        // nothing, so the protection there comes from the button's click alone.
        void Open()
        {
            cover.Active = true;
            if (what.StartsWith("asks"))
                App.Ui.IgnoreLatePresses(comesIn: 0.3f);
            else if (what == "opens by itself")
                App.Ui.IgnoreLatePresses();
        }
    }

    [Fact]
    public void A_drag_reaches_an_object_that_appears_after_the_press()
    {
        var list = Dragger("list", new Box(400, 400));
        list.Active = false;
        Canvas.Add(new SceneObject("opener", new Box(100, 100)) { new Button() });
        Canvas.Add(list);
        Click(640, 360);
        // This press goes to the opener, because the list is still inactive. The list gets no
        // press of its own, yet it is told of the touch before its drag begins.
        Touch(TouchPhase.Began, 640, 360);
        list.Active = true;
        Touch(TouchPhase.Moved, 640, 380);
        Touch(TouchPhase.Ended, 640, 380);
        Expect("list touched", "list drag begins", "list drag 0 20", "list drag ends");
    }

    /// <summary>A player who collects several rewards presses where the next one appears, which may happen before the release.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_quick_click_counts_for_a_button_that_replaces_the_pressed_one(bool areQuick)
    {
        var clicks = new List<string>();
        // ToList runs the query once, so the buttons added to the canvas are the same objects that
        // are switched below.
        var buttons = new[] { "first", "second" }.Select(name =>
            new SceneObject(name, new Box(100, 100)) { new Button(() => clicks.Add(name)) { AllowsQuickClicks = areQuick } }).ToList();
        buttons.ForEach(Canvas.Add);
        buttons[1].Active = false;
        Touch(TouchPhase.Began, 640, 360);
        (buttons[0].Active, buttons[1].Active) = (false, true);
        Touch(TouchPhase.Ended, 640, 360);
        // The release finds a button that never saw the press. Only a button for quick clicks
        // accepts it, and the replaced button gets no click in either case.
        Assert.Equal(areQuick ? ["second"] : [], clicks);
    }

    /// <summary>A button for quick clicks can still cost something.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Repeated_clicks_right_after_a_change_reach_only_harmless_buttons(bool isHarmless)
    {
        var clicks = 0;
        Canvas.Add(new SceneObject("button", new Box(100, 100))
        {
            new Button(() => clicks++) { AllowsQuickClicks = true, IsHarmless = isHarmless },
        });
        Click(640, 360);
        App.Ui.IgnoreLatePresses();
        for (var i = 0; i < 8; i++)
        {
            Pass(0.2);
            Click(640, 360);
        }
        // Eight clicks with pauses of 0.2 seconds span more than 1.6 seconds, and still none may
        // reach the button unless it is harmless. Waiting only counts without clicks in between.
        // The first click, before the call to IgnoreLatePresses, may count in both cases.
        Assert.Equal(isHarmless, clicks > 1);
    }

    /// <summary>The first click opens a page, and the button slides to the pointer only after the second, ignored click.</summary>
    [Fact]
    public void Slow_clicks_reach_a_costly_button_only_after_a_pause()
    {
        var clicks = 0;
        var button = new SceneObject("button", new Box(100, 100)) { new Button(() => clicks++) { IsCostly = true } };
        button.Active = false;
        Canvas.Add(button);
        Click(640, 360);
        App.Ui.IgnoreLatePresses(0.3f);
        for (var i = 0; i < 5; i++)
        {
            Pass(0.4);
            Click(640, 360);
            // The button appears after the click of the first round, so the remaining four clicks
            // hit it and must be ignored.
            button.Active = true;
        }
        Assert.Equal(0, clicks);
        // A pause of 0.4 seconds between clicks was not enough for a costly button, but 0.6
        // without a click is.
        Pass(0.6);
        Click(640, 360);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Fingers_are_independent_and_a_canceled_touch_causes_no_click()
    {
        Canvas.Add(Listener("left", Box.At(-200, 0, 100, 100)));
        Canvas.Add(Listener("right", Box.At(200, 0, 100, 100)));
        Touch(TouchPhase.Began, 440, 360);
        Touch(TouchPhase.Began, 840, 360, finger: 1);
        Touch(TouchPhase.Canceled, 440, 360);
        Touch(TouchPhase.Ended, 840, 360, finger: 1);
        // The canceled touch releases its button but does not click it. The second finger exits
        // its button after the release, because a lifted finger no longer points at anything.
        Expect("left enter", "left down", "right enter", "right down", "left up", "right up", "right click", "right exit");
    }

    [Fact]
    public void The_game_receives_touches_after_the_user_interface()
    {
        Canvas.Add(Listener("button", new Box(100, 100)));
        Scene.Add(new SceneObject("game") { new GameTouches(story) });
        App.Frame();
        // Drops whatever the first frame has written, so the story holds only the events of the
        // click.
        story.Clear();
        Click(640, 360);
        // The click takes two frames, one for the press and one for the release, and the game
        // comes last in both.
        Expect("button enter", "button down", "game", "button up", "button click", "game");
    }
}

/// <summary>
/// Records the events of a press, but does not implement IDragged, so a drag that starts on it
/// passes to a draggable parent.
/// </summary>
class Listener(List<string> story) : Widget, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerExit
{
    public void OnPointerDown(PointerEvent pointer) => Tell("down");

    public void OnPointerUp(PointerEvent pointer) => Tell("up");

    public void OnPointerClick(PointerEvent pointer) => Tell("click");

    public void OnPointerEnter(PointerEvent pointer) => Tell("enter");

    public void OnPointerExit(PointerEvent pointer) => Tell("exit");

    void Tell(string what) => story.Add($"{SceneObject.Name} {what}");
}

/// <summary>
/// Records the events of a drag only. It takes no part in presses and clicks, so those stay with
/// the objects inside it.
/// </summary>
sealed class Dragger(List<string> story) : Widget, IDragged
{
    public void OnTouched(PointerEvent pointer) => Tell("touched");

    public void OnDragBegin(PointerEvent pointer) => Tell("drag begins");

    public void OnDrag(PointerEvent pointer) => Tell($"drag {pointer.Movement.X} {pointer.Movement.Y}");

    public void OnDragEnd(PointerEvent pointer) => Tell("drag ends");

    void Tell(string what) => story.Add($"{SceneObject.Name} {what}");
}

sealed class GameTouches(List<string> story) : Component, ITouchHook
{
    public void OnTouches()
    {
        // Skips frames without touches, so that idle frames leave no trace in the story.
        if (App.Input.Touches.Count > 0)
            story.Add("game");
    }
}
