/*
 * Checks how a scroll view reacts to drags, flicks, the mouse wheel, its scrollbar and changes of
 * its content. The constructor builds a list and runs one frame, so each test starts with a
 * finished layout at the top of the list. Tests send touches, let time pass, and then read
 * positions on the screen with Area. Most numbers follow from three sizes: 1000 pixels of rows in
 * a view of 200 leave 800 to scroll, and a drag loses its first 16 pixels.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class ScrollViewTests : UiTest
{
    readonly List<float> moves = [];
    readonly ScrollView view = new();
    readonly SceneObject rows = new("Rows", Box.Top()) { new Column() };

    /// <summary>Creates a view of 200 x 200, with its lower left corner at 540, 260, and with 20 rows that are 50 high.</summary>
    public ScrollViewTests()
    {
        for (var i = 0; i < 20; i++)
            rows.Add(new SceneObject($"{i}", Box.Top(50)) { new Button(), new Picture(Color.White) });
        Canvas.Add(new SceneObject("List", new Box(200, 200))
        {
            view,
            rows,
            new SceneObject("Bar", Box.Right(10)) { new Scrollbar(), new SceneObject("Handle", Box.Fill()) },
        });
        // Subscribed before the first frame and cleared after it, so moves holds only what a test
        // itself causes.
        view.Moved += position => moves.Add(position.Y);
        App.Frame();
        moves.Clear();
    }

    SceneObject Handle => view.SceneObject.Find("Bar/Handle")!;

    [Fact]
    public void VerticalPosition_returns_and_sets_the_visible_part_of_the_content()
    {
        // 1 is the top of the list and 0 its end. The handle takes the visible share of the bar,
        // 200 / 1000 of 200 pixels, which is 40.
        Assert.Equal(1, view.VerticalPosition);
        Assert.Equal((540, 410, 200, 50), Area(rows.Children[0]));
        Assert.Equal((730, 420, 10, 40), Area(Handle));

        view.VerticalPosition = 0;
        App.Frame();
        Assert.Equal((540, 260, 200, 50), Area(rows.Children[19]));
        Assert.Equal((730, 260, 10, 40), Area(Handle));
        // A frame without a change must not raise Moved again, so moves still has a single entry.
        App.Frame();
        Assert.Equal([0], moves);
    }

    [Fact]
    public void The_content_follows_a_drag_and_continues_to_scroll_after_a_fling()
    {
        Touch(TouchPhase.Began, 640, 300);
        for (var y = 300; y <= 400; y += 10)
        {
            // The speed of a fling depends on the time between moves, so the clock has to advance
            // before each one.
            Clock.Advance(TimeSpan.FromSeconds(1 / 60.0));
            Touch(TouchPhase.Moved, 640, y);
        }
        // The first 16 pixels only turn the press into a drag.
        Assert.Equal(494, Area(rows.Children[0]).Item2);
        Touch(TouchPhase.Ended, 640, 400);
        Assert.True(view.Speed.Y > 100);
        Pass(0.2);
        // More than 26 pixels beyond the place of release, so the list went on without the finger.
        Assert.True(Area(rows.Children[0]).Item2 > 520);
        Pass(5);
        Assert.Equal(Vector2.Zero, view.Speed);

        // A touch stops the scrolling.
        Drag(new(640, 300), new(640, 400));
        Touch(TouchPhase.Began, 640, 300);
        Assert.Equal(Vector2.Zero, view.Speed);
    }

    [Fact]
    public void A_flick_within_one_frame_scrolls_the_list()
    {
        Touch(TouchPhase.Began, 640, 300);
        Clock.Advance(TimeSpan.FromSeconds(0.1));
        Touch(TouchPhase.Moved, 640, 400);
        Touch(TouchPhase.Ended, 640, 400);
        // A single move both starts the drag and scrolls by the rest, so the result is the same
        // 494 as in a slow drag.
        Assert.Equal(494, Area(rows.Children[0]).Item2);
        Assert.True(view.Speed.Y > 100);
    }

    [Fact]
    public void Touching_a_scrolling_list_stops_it_without_pressing_a_row()
    {
        var clicks = 0;
        foreach (var row in rows.Children)
            row.Get<Button>()!.Clicked += () => clicks++;
        Touch(TouchPhase.Began, 640, 300);
        for (var y = 300; y <= 400; y += 10)
        {
            Clock.Advance(TimeSpan.FromSeconds(1 / 60.0));
            Touch(TouchPhase.Moved, 640, y);
        }
        Touch(TouchPhase.Ended, 640, 400);
        Pass(0.2);
        // The list is still moving here, so this touch only stops it. It must neither shrink a row
        // nor count as a click when it ends.
        Touch(TouchPhase.Began, 640, 300);
        Pass(0.1);
        Assert.All(rows.Children, row => Assert.Equal(200, Area(row).Item3)); // A pressed row would shrink.
        Touch(TouchPhase.Ended, 640, 300);
        Assert.Equal((0, Vector2.Zero), (clicks, view.Speed));
        Pass(1);
        // Once the list rests, the same place accepts a click again.
        Click(640, 300);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_button_that_stays_in_place_can_be_pressed_while_the_list_scrolls()
    {
        var clicks = 0;
        // The badge belongs to the view and not to the rows, so it stays at 260 to 310 while they
        // scroll. The flick starts above it, at 350.
        view.SceneObject.Add(new SceneObject("Badge", Box.Bottom(50)) { new Button(() => clicks++), new Picture(Color.White) });
        Touch(TouchPhase.Began, 640, 350);
        Clock.Advance(TimeSpan.FromSeconds(0.1));
        Touch(TouchPhase.Moved, 640, 450);
        Touch(TouchPhase.Ended, 640, 450);
        Click(640, 285);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Rows_can_be_pressed_after_a_flick_to_the_end_of_the_list()
    {
        var clicks = 0;
        rows.Children[0].Get<Button>()!.Clicked += () => clicks++;
        (view.IsElastic, view.VerticalPosition) = (false, 0.9f);
        Touch(TouchPhase.Began, 640, 400);
        Clock.Advance(TimeSpan.FromSeconds(0.05));
        Touch(TouchPhase.Moved, 640, 320);
        Touch(TouchPhase.Ended, 640, 320);
        Pass(0.5);
        // This is the center of the first row only if the list has arrived at its start, where the
        // row spans 410 to 460.
        Click(640, 435);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Content_dragged_beyond_its_end_moves_less_and_springs_back()
    {
        Touch(TouchPhase.Began, 640, 400);
        Touch(TouchPhase.Moved, 640, 380);
        Touch(TouchPhase.Moved, 640, 280);
        // Without resistance the row would follow the finger by 120 - 16 = 104 pixels, down to
        // 306.
        Assert.InRange(Area(rows.Children[0]).Item2, 340, 380);
        Touch(TouchPhase.Ended, 640, 280);
        Pass(1);
        Assert.Equal(410, Area(rows.Children[0]).Item2);

        view.IsElastic = false;
        // Without elasticity the same drag cannot pull the content past its end at all.
        Drag(new(640, 400), new(640, 280));
        Assert.Equal(410, Area(rows.Children[0]).Item2);
    }

    [Fact]
    public void Short_content_stays_at_its_pivot_and_the_scrollbar_is_hidden()
    {
        // ToList makes a copy first, because Destroy can change the collection during the loop.
        foreach (var row in rows.Children.Skip(2).ToList())
            row.Destroy();
        Pass(1);
        Assert.Equal((540, 410, 200, 50), Area(rows.Children[0]));
        Assert.False(Handle.Active);
        // Nothing can be scrolled here, and the position is then reported as 1.
        Assert.Equal(1, view.VerticalPosition);
    }

    [Theory]
    [InlineData(207, false)]
    [InlineData(230, true)]
    public void The_scrollbar_is_visible_only_if_more_than_the_edge_of_a_row_is_hidden(float height, bool expected)
    {
        foreach (var row in rows.Children.Skip(1).ToList())
            row.Destroy();
        // In a view of 200, a height of 207 hides only 7 pixels and 230 hides 30.
        rows.Children[0].Box.Size = new(0, height);
        Pass(0.1);
        Assert.Equal(expected, Handle.Active);
    }

    [Fact]
    public void The_mouse_wheel_and_the_scrollbar_scroll_the_content()
    {
        App.Input.Pointer = new(640, 360);
        App.Input.Wheel = -1;
        App.Frame();
        // One step of the wheel scrolls 80 pixels, from 410 to 490.
        Assert.Equal(490, Area(rows.Children[0]).Item2);

        // After the wheel the position is 0.9, so the handle has moved 16 of its 160 pixels and
        // spans 404 to 444. The press at 440 still hits it, and the drag is long enough to reach
        // the end.
        Drag(new(735, 440), new(735, 280));
        App.Frame();
        Assert.InRange(view.VerticalPosition, -0.01f, 0.15f);
    }

    [Fact]
    public void A_row_that_scrolls_horizontally_leaves_vertical_drags_to_the_list()
    {
        var inner = new ScrollView { Horizontal = true, Vertical = false };
        var strip = new SceneObject("strip", Box.Left(1000));
        var row = new SceneObject("inner", Box.Top(100)) { inner, strip };
        rows.Add(row);
        // As the first row it spans 360 to 460, so the drags that start at 400 begin on it.
        row.SiblingIndex = 0;
        // The main direction of a drag decides who scrolls: 40 pixels sideways and 1 up go to the
        // inner view, 1 sideways and 40 up to the list.
        Drag(new(640, 400), new(600, 401));
        Assert.True(inner.HorizontalPosition > 0);
        Assert.Equal(1, view.VerticalPosition);
        Drag(new(640, 400), new(641, 440));
        Assert.True(view.VerticalPosition < 1);

        // The mouse wheel scrolls the list as soon as the content of the row fits into it.
        var before = view.VerticalPosition;
        // 100 pixels fit into the row's 200, so the inner view has nothing left to scroll. The
        // pointer is still over the row after the last drag.
        strip.Box.Size = new(100, 0);
        App.Input.Wheel = -1;
        App.Frame();
        Assert.True(view.VerticalPosition < before);
    }

    [Fact]
    public void A_mirrored_horizontal_list_starts_at_the_right()
    {
        Canvas.Box.RightToLeft = true;
        var sideways = new ScrollView { Horizontal = true, Vertical = false };
        var cells = new SceneObject("cells", Box.Left()) { new Row() };
        for (var i = 0; i < 10; i++)
            cells.Add(new SceneObject($"{i}", new Box(100, 50)));
        var handle = new SceneObject("Handle", Box.Fill());
        Canvas.Add(new SceneObject("strip", Box.At(0, -250, 400, 50))
        {
            sideways, cells, new SceneObject("bar", Box.Bottom(10)) { new Scrollbar { IsHorizontal = true }, handle },
        });
        App.Frame();
        // The strip spans 440 to 840, so the first cell ends at its right edge. The handle is 400
        // / 1000 of 400 pixels wide, which is 160.
        Assert.Equal((740, 85, 100, 50), Area(cells.Children[0]));
        Assert.Equal((680, 85, 160, 10), Area(handle));
        Assert.Equal(1, sideways.HorizontalPosition);

        // Pulling to the right reveals the cells further left, so the position falls from 1
        // towards 0.
        Drag(new(600, 110), new(710, 110));
        Assert.True(sideways.HorizontalPosition < 1);
        sideways.HorizontalPosition = 0;
        App.Frame();
        Assert.Equal((440, 85, 100, 50), Area(cells.Children[9]));
        Assert.Equal((440, 85, 160, 10), Area(handle));
    }

    [Fact]
    public void Visible_rows_stay_in_place_when_another_row_grows()
    {
        view.SceneObject.Add(new Column());
        App.Frame();
        Drag(new(640, 300), new(640, 400));
        Pass(5);
        var before = Area(rows.Children[3]);
        // The range to scroll grows from 800 to 830 pixels. The view has to keep the distance from
        // the top and not the position: at a distance of 84, an unchanged position would shift the
        // rows by about 3 pixels.
        rows.Children[12].Box.Size = new(0, 80);
        App.Frame();
        Assert.Equal(before, Area(rows.Children[3]));
        view.VerticalPosition = 0;
        App.Frame();
        Assert.Equal(260, Area(rows.Children[19]).Item2);
    }

    [Fact]
    public void Only_visible_rows_are_drawn_and_a_resting_list_allocates_no_memory()
    {
        var graphics = (NoGraphics)App.Platform.Graphics;
        // Drawn once before measuring, so work that is done only the first time does not count
        // below.
        App.Draw();
        var before = graphics.QuadsDrawn;
        App.Draw();
        // Four rows of 50 fill the view, and 20 would be drawn without the check for visibility.
        Assert.InRange(graphics.QuadsDrawn - before, 4, 6);

        Assert.Equal(0, Memory.AllocatedBy(() =>
        {
            for (var i = 0; i < 100; i++)
            {
                App.Frame();
                App.Draw();
            }
        }));
    }
}
