/*
 * Checks how TouchTracker turns finger events that arrive between frames into a list of touches
 * for each frame. The tests queue Press, Move and Release calls and then read frames through Frame
 * or Frames. Reading a frame advances the tracker, so the number and order of reads matter. xUnit
 * creates a new instance of the class for each test, so the tests share no fingers.
 */
using System.Numerics;
using Pellorin.Engine;

namespace Pellorin.Tests;

public class TouchTrackerTests
{
    readonly TouchTracker fingers = new();

    [Fact]
    public void A_click_between_two_frames_is_reported_as_press_and_release()
    {
        fingers.Press(0, new(5, 5));
        fingers.Release(0);
        fingers.Press(0, new(9, 9));
        fingers.Release(0);

        // Four events need four frames, because a finger reports only one phase per frame; the
        // fifth, empty frame shows that nothing is left over.
        Assert.Equal(["Began 5", "Ended 5", "Began 9", "Ended 9", ""], Frames(5));
    }

    [Fact]
    public void A_drag_between_two_frames_starts_at_its_press_and_ends_at_its_release()
    {
        fingers.Press(0, new(5, 5));
        fingers.Move(0, new(90, 5));
        fingers.Release(0);

        Assert.Equal(["Began 5", "Moved 90", "Ended 90", ""], Frames(4));
    }

    [Fact]
    public void A_touch_reports_its_movement_since_the_last_frame()
    {
        fingers.Press(0, new(5, 5));
        Frame();
        fingers.Move(0, new(6, 5));
        fingers.Move(0, new(8, 9));

        var touch = Frame()[0];
        // Both moves fall into one frame, so Movement is (8, 9) - (5, 5) = (3, 4), while
        // PassedPositions keeps both steps.
        Assert.Equal((TouchPhase.Moved, new(8, 9), new(3, 4)), (touch.Phase, touch.Position, touch.Movement));
        Assert.Equal([new(6, 5), new(8, 9)], touch.PassedPositions);
        touch = Frame()[0];
        Assert.Equal((TouchPhase.Stationary, new(8, 9), Vector2.Zero, 0),
            (touch.Phase, touch.Position, touch.Movement, touch.PassedPositions.Length));
    }

    [Fact]
    public void Touches_whose_release_was_missed_are_canceled()
    {
        fingers.Press(0, new(1, 0));
        fingers.Press(3, new(2, 0));
        Frame();
        fingers.Release(3);
        fingers.ReleaseAll();
        Assert.Equal(["Canceled 1, Ended 2", ""], Frames(2));

        fingers.Press(0, new(1, 0));
        Frame();
        // Pressing a finger that is still down cancels its old touch first, and the new one begins
        // a frame later.
        fingers.Press(0, new(2, 0));
        Assert.Equal(["Canceled 1", "Began 2", "Stationary 2"], Frames(3));
    }

    [Fact]
    public void A_new_finger_gets_the_lowest_free_number()
    {
        fingers.Press(7001, default);
        fingers.Press(7002, default);
        Assert.Equal([0, 1], Frame().Select(touch => touch.FingerId));

        fingers.Release(7001);
        Frame();
        fingers.Press(7003, default);
        // The new finger reuses number 0 but is listed after the older touch, so a FingerId is not
        // an index into the list.
        Assert.Equal([1, 0], Frame().Select(touch => touch.FingerId));
    }

    List<Touch> Frame()
    {
        var touches = new List<Touch>();
        fingers.Fill(touches);
        return touches;
    }

    string[] Frames(int count) => [.. Enumerable.Range(0, count)
        .Select(_ => string.Join(", ", Frame().Select(touch => $"{touch.Phase} {touch.Position.X}")))];
}
