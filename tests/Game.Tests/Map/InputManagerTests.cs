/*
 * Drives an InputManager with simulated fingers, wheel turns and keys, and checks which gestures
 * it reports. The constructor subscribes one handler to the touch events, and that handler writes
 * each event as a line of text into a shared list. Tests change the fingers, let frames pass, and
 * then compare the list, so a missing, extra or misplaced event fails them. The locks on
 * InputManager are static and outlive a single manager, so a test that sets one has to see it
 * cleared again.
 */
namespace Pellorin.Map;

public sealed class InputManagerTests : TouchTest
{
    readonly List<string> gestures = [];

    public InputManagerTests()
    {
        void Note(InputManager sender, InputEvent.TouchEventArgs touch)
        {
            // Only the zoom phases carry a distance in data, so the suffix is left out for the
            // others. A pinch step reads "1 zoom -210,0 by 10", a tap "1 began 100,100".
            var pinch = touch.phase.ToString().StartsWith("zoom") ? $" by {touch.data:0.##}" : "";
            gestures.Add($"{touch.id} {touch.phase} {touch.inputPosition.X:0},{touch.inputPosition.Y:0}{pinch}");
        }
        Input.Began += Note;
        Input.MoveBegan += Note;
        Input.Moved += Note;
        Input.Stationary += Note;
        Input.Ended += Note;
        Input.ZoomBegan += Note;
        Input.Zoom += Note;
        Input.ZoomEnded += Note;
    }

    /// <summary>
    /// Compares the complete list in order and then empties it, so the next call sees only what was
    /// reported since. Without arguments it demands that nothing was reported.
    /// </summary>
    void Expect(params string[] expected)
    {
        Assert.Equal(expected, gestures);
        gestures.Clear();
    }

    [Fact]
    public void A_tap_may_move_by_a_few_pixels()
    {
        // The finger strays about 11 pixels from the press and comes back. No move is reported,
        // but the end carries the position of the release, not that of the press.
        PressAndMove(new(100, 100), new(110, 105), new(105, 100));
        Release();
        Expect("1 began 100,100", "1 ended 105,100");
    }

    [Fact]
    public void A_tap_during_a_long_frame_is_not_a_long_press()
    {
        PressAndMove(new Vector2(100, 100));
        Fingers.Move(0, new(105, 100));
        Fingers.Release(0);
        // Press, small move and release all fall around one frame of 0.4 seconds. The length of
        // that frame alone must not count as holding the finger.
        Pass(seconds: 0.4);
        Pass();
        Expect("1 began 100,100", "1 ended 105,100");
    }

    [Fact]
    public void A_long_press_is_reported_once_for_each_touch()
    {
        // The second round shows that the long press is armed again for a new touch and that ids
        // count up. The 60 frames after the first 13 yield one stationary event, not one for each
        // frame.
        for (var touch = 1; touch <= 2; touch++)
        {
            PressAndMove(new Vector2(100, 100));
            Pass(13);
            Expect($"{touch} began 100,100");
            Pass(60);
            Expect($"{touch} stationary 100,100");
            Release();
            Expect($"{touch} ended 100,100");
        }
    }

    [Fact]
    public void A_drag_starts_at_the_position_of_the_press_and_is_not_a_long_press()
    {
        // The first 50 pixels turn the press into a drag. moveBegan then repeats the press
        // position 100,100, and moved follows with 150,100, so no distance is lost to the
        // threshold. Resting for 60 frames afterwards reports nothing.
        PressAndMove(new(100, 100), new(150, 100), new(180, 100));
        Pass(60);
        Fingers.Move(0, new(190, 100));
        Release();
        Pass();
        Expect("1 began 100,100", "1 moveBegan 100,100", "1 moved 150,100", "1 moved 180,100", "1 moved 190,100", "1 ended 190,100");
    }

    /// <summary>Often only one of the two fingers moves in a frame.</summary>
    [Fact]
    public void A_pinch_reports_how_far_the_fingers_have_moved_apart()
    {
        PressAndMove(new Vector2(400, 300));
        Fingers.Press(1, new(600, 300));
        Pass(2);
        Fingers.Move(0, new(395, 300));
        Fingers.Move(1, new(605, 300));
        Pass();
        Fingers.Move(1, new(615, 300));
        Pass(2);
        // zoomBegan gives the middle between the fingers, (400 + 600) / 2 = 500. zoom instead
        // gives the first finger minus the second, 395 - 605 = -210, and the growth of their
        // distance since the last report, 210 - 200 = 10. A frame without movement adds no zoom.
        Expect("1 began 400,300", "1 zoomBegan 500,300 by 0", "1 zoom -210,0 by 10", "1 zoom -220,0 by 10");

        // The finger that remains starts a drag at its current position.
        Release(0);
        Pass(2);
        Fingers.Move(1, new(715, 300));
        Pass();
        Release(1);
        // zoomEnded returns to the middle, (395 + 615) / 2 = 505, and repeats the last step of 10.
        // The remaining finger keeps id 1 and gets no second began.
        Expect("1 zoomEnded 505,300 by 10", "1 moveBegan 615,300", "1 moved 715,300", "1 ended 715,300");
    }

    [Fact]
    public void A_step_of_the_mouse_wheel_is_reported_as_a_complete_pinch()
    {
        // The wheel uses id 0 and the position 0,0 in its events, so a handler that needs the
        // pointer has to read inputPosition, as the last assertion does.
        TurnWheel(-1, new(300, 200));
        Expect("0 zoomBegan 0,0 by -10", "0 zoom 0,0 by -10", "0 zoomEnded 0,0 by -10");
        Assert.Equal(new(300, 200), Input.inputPosition);
    }

    /// <summary>
    /// The view has just changed, so the player cannot have seen yet what is below the finger. A tap would hit the wrong building, but a
    /// drag or a pinch is meant for the whole view.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "")]
    [InlineData(20, 0, "began moveBegan moved ended")]
    [InlineData(1, 60, "zoomBegan zoom zoomEnded")]
    public void An_ignored_press_can_become_a_drag_or_a_pinch_but_not_a_tap(float way, float wayOfOther, string told)
    {
        App.Ui.IgnoreLatePresses();
        Pass();
        PressAndMove(new Vector2(400, 300));
        if (wayOfOther > 0)
        {
            Fingers.Press(1, new(600, 300));
            Pass();
            Fingers.Move(1, new(600 + wayOfOther, 300));
            Pass();
            Release(1);
        }
        Fingers.Move(0, new(400 + way, 300));
        Pass();
        Release();
        // The second word of each line is the phase. The plain tap leaves an empty string, the
        // drag reports its began late, and the pinch has neither began nor ended because the first
        // finger then moves only 1 pixel.
        Assert.Equal(told, string.Join(" ", gestures.Select(gesture => gesture.Split(' ')[1])));
    }

    /// <summary>Without the end of the touch, a dragged building would stay lifted and the next tap would be lost.</summary>
    [Theory]
    [InlineData("the window lost the focus")]
    [InlineData("the input was locked")]
    [InlineData("two fingers left at once")]
    public void A_touch_ends_even_if_its_release_was_missed(string why)
    {
        PressAndMove(new Vector2(100, 100));
        if (why == "two fingers left at once")
        {
            Fingers.Press(1, new(200, 100));
            Pass();
            Fingers.Release(1);
        }
        // The assignment also writes false in the other two cases. The lock is taken while the
        // finger is down, so the release below happens unseen.
        InputManager.disableForTutorial = why == "the input was locked";
        if (why == "the window lost the focus")
            Fingers.ReleaseAll();
        Release();
        InputManager.disableForTutorial = false;
        Pass();
        Assert.Contains(gestures, gesture => gesture.StartsWith("1 ended")); // The touch must not last until the next press.
        PressAndMove(new Vector2(300, 100));
        // Only the case with two fingers produces zoom lines. Without them, all three cases must
        // leave the same sequence: 1 began, 1 ended, 2 began.
        gestures.RemoveAll(gesture => gesture.Contains("zoom"));
        Assert.Equal(3, gestures.Count);
        Assert.StartsWith("1 ended", gestures[1]);
        Assert.Equal("2 began 300,100", gestures[2]);
    }

    [Fact]
    public void A_locked_city_ignores_input_until_the_next_session()
    {
        var keys = 0;
        Input.KeyDown += (_, _) => keys++;
        // Both locks are set and never reset by hand. Adding a new InputManager to the scene below
        // is what clears them, which the same key press then proves by being counted.
        InputManager.disableForTutorial = InputManager.disableForBuildingManipulation = true;
        App.Input.KeysDown.Add(Key.Back);
        PressAndMove(new Vector2(100, 100));
        Release();
        TurnWheel(1, default);
        Expect();
        Assert.Equal(0, keys);

        App.Scenes.Open.Last().Add(new SceneObject("Next session") { new InputManager() });
        Assert.False(InputManager.disableForNow);
        App.Input.KeysDown.Add(Key.Back);
        Pass();
        Assert.Equal(1, keys);
    }

    [Fact]
    public void A_drag_reports_whether_it_started_on_a_button()
    {
        App.Scenes.Open.Last().Add(new SceneObject("Screen", Box.Fill())
        {
            new Canvas(),
            new SceneObject("Button", Box.At(0, 0, 100, 100, Anchor.BottomLeft)) { new Picture(Color.White) },
        });
        var onButton = new List<bool>();
        Input.MoveBegan += (_, touch) => onButton.Add(touch.hitRaycastOnGUI);
        PressAndMove(new(90, 50), new(200, 50));
        Release();
        // The button covers 0 to 100 in both directions. The first drag starts inside at 90 and
        // leaves, the second starts outside at 110 and enters, so only the starting point can give
        // true and then false.
        PressAndMove(new(110, 50), new(50, 50));
        Assert.Equal([true, false], onButton);
    }
}
