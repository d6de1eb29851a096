/*
 * These tests draw animated skeletons into a bitmap and check the color of single pixels. The
 * constructor writes a drawing with two slots, reads it together with a set of motions, and
 * creates a Skeleton and an AnimationState from the same data. ColorAt then takes the path of a
 * frame: it advances the state, applies it to the skeleton, arranges the slots, draws them, and
 * reads a pixel. Tests of timing and events call Update on the state directly and need no drawing.
 * Messages are collected from the static log event, so Dispose has to unsubscribe.
 */
using System.Numerics;

namespace Pellorin.Engine;

public sealed class SkeletonTests : IDisposable
{
    /// <summary>
    /// The blue ground reaches 50 units from the origin in each direction. The red flag of 10 x 10
    /// units lies over its center, and in the skin "gala" the green shape takes the place of the
    /// flag.
    /// </summary>
    const string TwoSlots = """
        <g id="ground"><rect x="-50" y="-50" width="100" height="100" fill="#00f"/></g>
        <g id="flag" data-pivot="0 0"><rect x="-5" y="-5" width="10" height="10" fill="#f00"/></g>
        <g id="flag2" data-slot="flag" data-skin="gala"><rect x="-5" y="-5" width="10" height="10" fill="#0f0"/></g>
        """;

    /// <summary>
    /// The drawing has no slot "mast", which lets a test check that such a line is skipped. The
    /// second "go" stands below "for other*" and must not replace the first one, since the drawing
    /// is named "thing".
    /// </summary>
    const string Motions = """
        go 2                      // 1 second in each direction
          flag   move steady 0:0,0 1:20,0 2:0,0
          mast   turn 0:0 2:90
        up 1
          flag   move step 0:0,30
        hide 1
          whole  fade 0:0
        for other*
        go 1
          flag   move 0:0,0
        """;

    readonly TestArt art = new();
    readonly BitmapGraphics screen = new();
    readonly Painter painter;
    readonly List<LogEntry> logged = [];
    readonly Skeleton skeleton;
    readonly AnimationState state;

    public SkeletonTests()
    {
        // The event is static and outlives this object. Without the matching removal in Dispose,
        // the list would go on receiving entries of later tests.
        Log.Written += logged.Add;
        painter = new(screen);
        var data = SkeletonData.Read(Write("thing", TwoSlots), new("motions", Motions));
        (skeleton, state) = (new(data), new(data));
    }

    public void Dispose()
    {
        Log.Written -= logged.Add;
        art.Dispose();
        screen.Dispose();
    }

    /// <summary>
    /// The view box starts at -50, so the origin of the drawing is in its center.
    /// </summary>
    string Write(string name, string shapes) =>
        art.File(name + ".svg", $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"-50 -50 100 100\">{shapes}</svg>");

    /// <summary>Advances the animations, draws the skeleton, and returns the color at an offset from the skeleton's origin.</summary>
    string ColorAt(int x, int y, float after = 0)
    {
        // The order matters: Apply writes the pose for the time that Update has reached, and
        // Arrange must follow before Draw can use that pose. With the default of 0 seconds the
        // same moment is drawn again, so several points of one pose can be checked.
        state.Update(after);
        state.Apply(skeleton);
        skeleton.Arrange();
        screen.Clear(Color.Black);
        painter.Begin();
        skeleton.Draw(painter, Matrix3x2.CreateTranslation(100, 100), Color.White);
        painter.End();
        return screen.ColorAt(100 + x, 100 + y);
    }

    [Fact]
    public void Animations_move_slots_by_name_and_skip_missing_slots()
    {
        state.Set(0, "go", loop: true);
        // At 0 seconds the flag is at the origin, and after 1 second it is 20 units to the right,
        // where it uncovers the ground at the origin. After 2 seconds the loop is back at its
        // start.
        Assert.Equal(["#ff0000", "#0000ff"], [ColorAt(0, 0), ColorAt(20, 0)]);
        Assert.Equal(["#0000ff", "#ff0000"], [ColorAt(0, 0, after: 1), ColorAt(20, 0)]);
        // Mirroring turns the offset of 20 into -20.
        skeleton.ScaleX = -1;
        Assert.Equal("#ff0000", ColorAt(-20, 0));
        Assert.Equal("#ff0000", ColorAt(0, 0, after: 1));
        Assert.Empty(logged);
    }

    [Fact]
    public void Animations_on_several_tracks_are_combined()
    {
        state.Set(0, "go", loop: false);
        state.Set(1, "up", loop: true);
        // Track 0 contributes 20 units to the right and track 1 adds 30 units upward, so the flag
        // is at (20, 30).
        Assert.Equal("#ff0000", ColorAt(20, 30, after: 1));
        // ColorAt advances by 0 seconds here, so "hide" would have no effect yet if it were
        // blended in. Without a mix duration it makes the whole skeleton transparent at once, and
        // the black background remains.
        state.Set(2, "hide", loop: true).MixDuration = 0;
        Assert.Equal("#000000", ColorAt(0, 0));
    }

    [Fact]
    public void A_new_animation_blends_in_over_its_mix_duration()
    {
        ColorAt(0, 0);
        state.Set(0, "up", loop: true).MixDuration = 0.2f;
        // After 0.1 of 0.2 seconds half of the way is done, 15 of 30 units. After another 0.1
        // seconds the flag has arrived.
        Assert.Equal("#ff0000", ColorAt(0, 15, after: 0.1f));
        Assert.Equal("#ff0000", ColorAt(0, 30, after: 0.1f));
    }

    [Fact]
    public void Each_loop_of_an_animation_ends_with_an_event_that_names_its_track()
    {
        var ended = new List<string>();
        state.Completed += entry => ended.Add($"{entry.Animation} on {entry.Track}");
        state.Set(0, "go", loop: true);
        state.Set(3, "up", loop: false);
        // The time adds up to 0.9, 1.1, 2.1 and 4.1 seconds. "up" lasts 1 second and ends in the
        // second step, and "go" lasts 2 seconds and completes a loop in the third and the fourth
        // step.
        state.Update(0.9f);
        Assert.Empty(ended);
        state.Update(0.2f);
        state.Update(1f);
        state.Update(2f);
        Assert.Equal(["up on 3", "go on 0", "go on 0"], ended);

        // A skeleton that was not updated for a very long time gets one huge step, which must raise only one event.
        state.Update(0.016f * int.MaxValue);
        // The step is about 34 million seconds long, or some 17 million loops of "go", yet the
        // number of events rises only from 3 to 4.
        Assert.Equal(4, ended.Count);
    }

    [Fact]
    public void A_queued_animation_also_completes_within_one_long_step()
    {
        var ended = new List<string>();
        state.Completed += entry => ended.Add(entry.Animation);
        state.Set(0, "go", loop: false);
        state.Queue(0, "up", loop: false);
        // "go" takes 2 seconds and "up" 1 second. The time left over from the first animation must
        // therefore be passed on to the queued one within the same call.
        state.Update(10);
        Assert.Equal(["go", "up"], ended);
    }

    [Fact]
    public void A_queued_animation_starts_at_the_end_of_the_current_loop()
    {
        state.Set(0, "go", loop: true);
        state.Update(0.5f);
        state.Queue(0, "up", loop: false);
        state.Queue(0, "go", loop: true);
        // This reaches 1.9 seconds, just before the loop of 2 seconds ends. The next step reaches
        // 2.1, so "up" begins with the remaining 0.1 seconds.
        state.Update(1.4f);
        Assert.Equal("go", state.Current(0)!.Animation);
        state.Update(0.2f);
        Assert.Equal("up", state.Current(0)!.Animation);
        Assert.Equal(0.1, state.Current(0)!.TrackTime, 0.001);
        // With a time scale of 0 the 5 seconds count as nothing. With 2, half a second counts as a
        // whole one, so "up" gets to 1.1 of its 1 second and "go" follows.
        state.TimeScale = 0;
        state.Update(5);
        Assert.Equal("up", state.Current(0)!.Animation);
        state.TimeScale = 2;
        state.Update(0.5f);
        Assert.Equal("go", state.Current(0)!.Animation);
    }

    [Fact]
    public void An_unknown_skin_or_animation_changes_nothing()
    {
        Assert.True(skeleton.SetSkin("gala"));
        Assert.Equal("#00ff00", ColorAt(0, 0));
        // A skin that does not exist is reported by the return value, and the current one stays.
        // An unknown animation is reported in the log instead, and the pose stays as it was.
        Assert.False(skeleton.SetSkin("level-9"));
        Assert.Equal("gala", skeleton.Skin);

        state.Set(0, "dance", loop: true);
        Assert.Equal("#00ff00", ColorAt(0, 0));
        Assert.Contains("\"dance\"", Assert.Single(logged).Text);
    }

    [Fact]
    public void A_slot_keeps_its_own_color_until_the_setup_pose_is_restored()
    {
        // No animation is running, so the Apply call within ColorAt must leave this color alone.
        // The ground then shows through the transparent flag.
        skeleton.FindSlot("flag")!.Color = Color.Clear;
        Assert.Equal("#0000ff", ColorAt(0, 0));
        skeleton.SetToSetupPose();
        Assert.Equal("#ff0000", ColorAt(0, 0));
        Assert.Null(skeleton.FindSlot("mast"));
    }

    [Fact]
    public void Each_slot_keeps_its_clip_path()
    {
        // The red square is 40 units wide, but its clip path ends at 20. With the origin at (100,
        // 100), the point at x = 110 is inside the path and the one at 130 is cut off. The first
        // slot has no clip path, which must not affect the second.
        const string Clipped = """
            <defs><clipPath id='c'><rect width='20' height='40'/></clipPath></defs>
            <g id='a'><rect width='1' height='1'/></g>
            <g id='b'><g clip-path='url(#c)'><rect width='40' height='40' fill='#f00'/></g></g>
            """;
        var drawing = new Skeleton(SkeletonData.Read(Write("clipped", Clipped)));
        painter.Begin();
        drawing.Draw(painter, Matrix3x2.CreateTranslation(100, 100), Color.White);
        painter.End();
        Assert.Equal(["#ff0000", "#000000"], [screen.ColorAt(110, 90), screen.ColorAt(130, 90)]);
    }

    [Fact]
    public void The_outline_of_a_skeleton_is_white_and_slightly_larger()
    {
        var outline = new Skeleton(skeleton.Data.As(Look.Outline));
        painter.Begin();
        // The outline is drawn first so that the skeleton covers its middle. The ground ends at x
        // = 150: 148 is still blue, 151 shows the white rim, and 156 is already beyond it.
        outline.Draw(painter, Matrix3x2.CreateTranslation(100, 100), Color.White);
        skeleton.Draw(painter, Matrix3x2.CreateTranslation(100, 100), Color.White);
        painter.End();
        Assert.Equal(["#0000ff", "#ffffff", "#000000"], [screen.ColorAt(148, 120), screen.ColorAt(151, 120), screen.ColorAt(156, 120)]);
    }

    /// <summary>
    /// The causes are XML that is cut off, a shape outside any group, two slots that are each
    /// other's parent, and a parent that does not exist.
    /// </summary>
    [Theory]
    [InlineData("<g")]
    [InlineData("<rect width='9' height='9'/>")]
    [InlineData("<g id='a' data-parent='b'/><g id='b' data-parent='a'/>")]
    [InlineData("<g id='a' data-parent='none'/>")]
    public void A_broken_drawing_is_logged_and_shows_a_placeholder(string shapes)
    {
        var broken = new Skeleton(SkeletonData.Read(Write("broken", shapes)));
        Assert.Contains("broken.svg", Assert.Single(logged).Text);
        Assert.Contains(broken.Slots, slot => slot.Picture != null);
    }

    /// <summary>
    /// Unlike a broken drawing, which is only logged, invalid motions throw from the constructor.
    /// In the first case the line for a slot comes before any animation was named.
    /// </summary>
    [Theory]
    [InlineData("body move 0:1,1", "line 1")]
    [InlineData("go 1\nbody jump 0:1", "there is no \"jump\"")]
    [InlineData("go 1\nbody move 0:high", "\"high\" is no number")]
    [InlineData("go 1\nbody move 1:0 0:1", "order of time")]
    [InlineData("go 1\nbody tint 0:bluish", "\"bluish\" is no color")]
    public void The_error_for_an_invalid_motion_names_the_cause(string text, string message) =>
        Assert.Contains(message, Assert.Throws<FormatException>(() => new MotionLibrary("motions", text)).Message);
}
