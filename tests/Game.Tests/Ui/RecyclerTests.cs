/*
 * Exercises RecyclerVerticalScroll, which creates rows only for the visible part of its data and
 * reuses them while scrolling. The constructor puts the list into a scene, sets its owner and
 * data, and calls RefillCells, after which a frame must pass before rows are measured. Tests then
 * scroll by touch, wheel, scrollbar or method call. GetVisibleRows reads the result from the rows
 * on screen and checks their order, so it also serves as a check during drags.
 */
namespace Pellorin.Ui;

/// <summary>Tests a list of 5,000 rows in a view of 300 x 500. Rows are 60 high, and every tenth row is 150 high.</summary>
public class RecyclerTests : GameTest, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    readonly RecyclerVerticalScroll list = new(() => new("Row", Box.Top(60)) { new Row() })
    {
        // With this kind, a click on a row ends up in OnClickEventCalled of the owner.
        listType = ListCustomFeatures.ListKinds.ClickEvent,
    };
    readonly SceneObject rows = new("Rows", Box.Top()) { new Column() };
    readonly List<int> clicks = [];

    public RecyclerTests()
    {
        App.Scenes.Open.Last().Add(new SceneObject("Canvas", Box.Fill())
        {
            new Canvas(), new SceneObject("View", new Box(300, 500)) { list, rows },
        });
        list.owner = this;
        // An item equals its index here, so the items read from the rows tell which part of the
        // list is shown. Ten rows are 9 x 60 + 150 = 690 high together.
        list.AddDataToSource(Enumerable.Range(0, 5000).Cast<object>());
        list.RefillCells();
        Pass(0.1);
    }

    void IRecyclerAware<ListEvent.ListCustomEventArgs>.OnClickEventCalled(ListEvent.ListCustomEventArgs args) =>
        clicks.Add(args.selectedIndex);

    /// <summary>
    /// Returns the first and the last item whose rows are visible, and how far the upper edge of the first row is below that of the view.
    /// </summary>
    (int First, int Last, float Offset) GetVisibleRows()
    {
        // The vertical axis points up. A row that reaches into the view by no more than half a
        // unit does not count, so rounding cannot add a row at an edge.
        var view = list.Box.WorldRectangle;
        var seen = rows.Children.Where(row => row.Box.WorldRectangle is var area && area.Top > view.Bottom + 0.5f
            && area.Bottom < view.Top - 0.5f).ToList();
        var numbers = seen.Select(row => row.Get<Row>()!.Item).ToList();
        Assert.Equal(Enumerable.Range(numbers[0], numbers.Count), numbers); // The visible rows are in order and without a gap.
        // At most six rows may exist beyond the visible ones. Without this limit, a list that
        // created all 5,000 rows would pass.
        Assert.InRange(rows.Children.Count, seen.Count, seen.Count + 6);
        // The offset is negative if the first row is partly scrolled out above the view.
        return (numbers[0], numbers[^1], view.Top - seen[0].Box.WorldRectangle.Top);
    }

    /// <summary>
    /// Moves one finger by the given distance in equal steps; a positive distance moves it up,
    /// towards later rows. The press starts at i = 0, and the release at steps + 1 happens where
    /// the last move ended. The rows are checked after each of these frames.
    /// </summary>
    void Drag(float way, int steps, bool fling = false)
    {
        var from = new Vector2(640, 360);
        for (var i = 0; i <= steps + 1; i++)
        {
            var phase = i == 0 ? TouchPhase.Began : i > steps ? TouchPhase.Ended : TouchPhase.Moved;
            App.Input.Touches.Add(new(0, phase, from + new Vector2(0, way * Math.Min(i, steps) / steps), default));
            Pass(0.02, 0.02);
            GetVisibleRows();
            // Unless a fling is wanted, the finger rests for 40 x 0.02 = 0.8 seconds before the
            // release, so that no speed is left to carry the list on.
            if (!fling && i == steps)
                for (var rest = 0; rest < 40; rest++)
                {
                    App.Input.Touches.Add(new(0, TouchPhase.Stationary, from + new Vector2(0, way), default));
                    Pass(0.02, 0.02);
                }
        }
    }

    [Fact]
    public void Rows_follow_the_finger_during_a_drag()
    {
        Drag(196, 4); // The first 16 pixels only turn the press into a drag.
        // 196 - 16 = 180, which is exactly the height of rows 0 to 2, so row 3 lies at the upper
        // edge.
        Assert.Equal((3, 0f), (GetVisibleRows().First, MathF.Round(GetVisibleRows().Offset)));
    }

    [Fact]
    public void A_fling_passes_many_rows_and_stops_at_the_first_row()
    {
        for (var i = 0; i < 5; i++)
            Drag(300, 2, fling: true);
        for (var i = 0; i < 100; i++)
        {
            Pass(0.02, 0.02);
            GetVisibleRows();
        }
        // The range is wide because the distance of a fling depends on its speed; the list must
        // move far, but not run off to its end.
        Assert.InRange(GetVisibleRows().First, 20, 4000);
        for (var i = 0; i < 40; i++)
            Drag(-340, 2, fling: true);
        // The list may still be moving after the last fling, and it has to settle exactly at the
        // upper edge.
        Pass(3, 0.02);
        Assert.Equal((0, 0f), (GetVisibleRows().First, MathF.Round(GetVisibleRows().Offset)));
    }

    [Theory]
    [InlineData(4999, 4999)]
    [InlineData(2500, 2500)]
    [InlineData(0, 0)]
    public void ScrollToCell_scrolls_smoothly_to_the_given_row(int index, int expected)
    {
        // Starting in the middle makes the list scroll in both directions. Row 0 is 245 x 690 =
        // 169,050 units away, and the 3 seconds below must be enough for that.
        list.RefillCells(2450);
        list.ScrollToCell(index, 100_000);
        Pass(3, 0.02);
        var (first, last, offset) = GetVisibleRows();
        // No rows follow the last one, so it cannot reach the upper edge. It must stop at the
        // lower edge instead.
        if (index == 4999)
            Assert.Equal((expected, list.Box.WorldRectangle.Bottom), (last, MathF.Round(rows.Children[^1].Box.WorldRectangle.Bottom)));
        else
            Assert.Equal((expected, 0f), (first, MathF.Round(offset)));
    }

    [Fact]
    public void ScrollToCell_changes_nothing_if_the_list_already_shows_its_end()
    {
        AssertNothingLogged(() =>
        {
            list.RefillCellsFromEnd();
            Pass(0.1);
            // Row 4998 cannot move to the upper edge, because too little follows it. The call must
            // end there without a warning or a jump.
            list.ScrollToCell(4998, 1000);
            Pass(0.5);
        });
        Assert.Equal(4999, GetVisibleRows().Last);
    }

    /// <summary>A chat opens at its end, with the newest message at the bottom.</summary>
    [Fact]
    public void New_chat_messages_do_not_move_the_rows_that_the_player_reads()
    {
        list.newMessageBadge = new("Badge", new Box());
        list.RefillCellsFromEnd();
        Pass(0.5);
        Assert.Equal(4999, GetVisibleRows().Last);
        Assert.False(list.newMessageBadge.Active);
        // The finger moves down, so the list leaves its end. A list that still showed its end
        // would have a reason to follow the new message.
        Drag(-300, 3);
        var before = GetVisibleRows();
        // AddDataToSource replaces the data, which now has one more item at the end; RefreshCells
        // then applies it without choosing a new start.
        list.AddDataToSource(Enumerable.Range(0, 5001).Cast<object>());
        list.ShowNewMessageBadge(true);
        list.RefreshCells();
        Pass(0.5);
        Assert.Equal(before, GetVisibleRows());
        Assert.True(list.newMessageBadge.Active);
    }

    /// <summary>A chat removes its oldest messages.</summary>
    [Theory]
    [InlineData(2450)]
    [InlineData(33)]
    public void Visible_rows_stay_in_place_when_earlier_rows_are_removed(int first)
    {
        // With 33, only three items remain above the first visible row after the removal, so there
        // is hardly any room to keep the position.
        list.RefillCells(first);
        Pass(0.5);
        var before = GetVisibleRows();
        // Items 0 to 29 are gone, so item 2450 now has index 2420. The comparison below uses
        // items, so the same ones must be in the same places under new indices.
        list.UpdateData(Enumerable.Range(30, 4970).Cast<object>());
        Pass(0.5);
        Assert.Equal(before, GetVisibleRows());
    }

    /// <summary>The last row does not exist yet when the wheel scrolls past it.</summary>
    [Fact]
    public void A_fast_mouse_wheel_stops_at_the_last_row()
    {
        list.RefillCellsFromEnd();
        Pass(0.1);
        // The wheel first scrolls away from the end and then further back than it came, which must
        // not leave a gap below the last row.
        Turn(3);
        Turn(-4);
        Pass(1);
        Assert.Equal(list.Box.WorldRectangle.Bottom, MathF.Round(rows.Children[^1].Box.WorldRectangle.Bottom));

        void Turn(float wheel)
        {
            (App.Input.Pointer, App.Input.Wheel) = (new(640, 360), wheel);
            // The wheel acts for one frame only and is then reset, or it would go on scrolling in
            // the frames that follow.
            Pass(0.02, 0.02);
            App.Input.Wheel = 0;
            Pass(0.2);
        }
    }

    /// <summary>In a new row, content that loads slowly would disappear for a moment.</summary>
    [Fact]
    public void An_item_keeps_its_row_when_other_items_change()
    {
        var before = rows.Children.ToDictionary(row => row.Get<Row>()!.Item);
        // Items 1, 2 and 4 keep their indices between two new ones. The numbers are boxed again,
        // so the list can only recognize them by equality and not by reference.
        list.AddDataToSource(new object[] { 7000, 1, 2, 7001, 4 });
        list.RefillCells();
        Assert.Equal([before[1], before[2], before[4]], new[] { 1, 2, 4 }.Select(index => rows.Children[index]));
    }

    /// <summary>
    /// The position runs from 1 at the top to 0 at the end.
    /// </summary>
    [Theory]
    [InlineData(0f, 4999)]
    [InlineData(0.5f, 2500)]
    [InlineData(1f, 0)]
    public void Setting_VerticalPosition_scrolls_to_any_part_of_the_list(float position, int expected)
    {
        list.VerticalPosition = position;
        Pass(0.2);
        // Thirty rows of tolerance allow for row heights that the list can only estimate.
        Assert.InRange(expected, GetVisibleRows().First - 30, GetVisibleRows().Last + 30);
        Assert.Equal(position, list.VerticalPosition, 0.01f);
    }

    /// <summary>The last rows are lower than the visible ones, so the list is shorter than estimated.</summary>
    [Fact]
    public void Setting_VerticalPosition_does_not_scroll_past_the_last_row()
    {
        // Rows 0 to 25 are 150 high and the last four are 60. Judged by the visible rows, the list
        // would be 30 x 150 = 4,500 long, but it is only 26 x 150 + 4 x 60 = 4,140.
        list.AddDataToSource(Enumerable.Range(0, 30).Select(index => (object)(index < 26 ? 9 : 0)));
        list.RefillCells(22);
        list.VerticalPosition = 0.06f;
        // No frame passes before this check, so the position must be corrected within the
        // assignment.
        Assert.Equal(list.Box.WorldRectangle.Bottom, MathF.Round(rows.Children[^1].Box.WorldRectangle.Bottom));
    }

    /// <summary>
    /// The length of the list is an estimate that changes while the list scrolls, because there are seven low rows, then seven high ones.
    /// </summary>
    [Fact]
    public void Rows_follow_the_scrollbar_to_the_end_of_the_list_without_jumping_back()
    {
        list.SceneObject.Add(Kit.Scrollbar());
        var handle = list.SceneObject.Find("Scrollbar/Handle")!.Box;
        // The last digit decides the height: index 0 to 6 gives 0 to 60 with a final 0, and index
        // 7 to 13 gives 79 to 139 with a final 9. The last item is 990.
        list.AddDataToSource(Enumerable.Range(0, 100).Select(index => (object)(index * 10 + index / 7 % 2 * 9)));
        list.RefillCells();
        Pass(0.1);
        var (start, before) = (handle.WorldRectangle.Middle, GetTops());
        // The finger pulls the handle down by 2 units per frame without ever letting go.
        for (var way = 0; way <= 500; way += 2)
        {
            App.Input.Touches.Add(new(0, way == 0 ? TouchPhase.Began : TouchPhase.Moved, start - new Vector2(0, way), default));
            Pass(0.02, 0.02);
            var tops = GetTops();
            // Scrolling down moves rows up, so a row present in both frames may not have a lower
            // upper edge than before.
            Assert.All(tops.Keys.Intersect(before.Keys), item => Assert.True(tops[item] >= before[item]));
            // The handle must stay under the finger for this stretch. Further down it may reach
            // the end of its track and stop.
            if (way < 460)
                Assert.Equal(start.Y - way, handle.WorldRectangle.Middle.Y, 0.1f);
            before = tops;
        }
        Assert.Equal((990, list.Box.WorldRectangle.Bottom), (before.Keys.Max(), MathF.Round(rows.Children[^1].Box.WorldRectangle.Bottom)));

        Dictionary<int, float> GetTops() => rows.Children.ToDictionary(row => row.Get<Row>()!.Item, row => row.Box.WorldRectangle.Top);
    }

    /// <summary>The new item gets no row yet, because it is not visible.</summary>
    [Fact]
    public void The_scrollbar_appears_when_an_item_is_added_to_a_full_view()
    {
        var view = new RecyclerVerticalScroll(() => new("Row", Box.Top(60)) { new Row() });
        App.Scenes.FindByName("Canvas")!.Add(new SceneObject("Full", Box.Fill())
        {
            view, new SceneObject("Rows", Box.Top()) { new Column() }, Kit.Scrollbar(),
        });
        // Twelve rows of 60 fill the height of 720 exactly, so there is nothing to scroll and the
        // handle is hidden. The thirteenth makes the list longer than the view.
        view.AddDataToSource(Enumerable.Repeat<object>(0, 720 / 60));
        view.RefillCells();
        Pass(0.1);
        var handle = view.SceneObject.Find("Scrollbar/Handle")!;
        Assert.False(handle.Active);
        view.AddDataToSource(Enumerable.Repeat<object>(0, 720 / 60 + 1));
        view.RefreshCells();
        Pass(0.1);
        Assert.True(handle.Active);
    }

    [Fact]
    public void A_click_reports_the_index_of_the_item()
    {
        list.RefillCells(100);
        Pass(0.1);
        // RefillCells put item 100 into the first row, so the third one holds 102. The click must
        // report the index in the data and not the position among the rows.
        rows.Children[2].Get<RecyclerEventHandler>()!.OnPointerClick(new());
        Assert.Equal([102], clicks);
        Assert.Equal(102, rows.Children[2].Get<Row>()!.index);
    }

    /// <summary>The grid opens at its end, where the last line is incomplete.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(1000)]
    public void Only_the_last_line_of_a_grid_can_be_incomplete(int count)
    {
        // Both counts leave one item over in lines of three: 9 stands alone after three full
        // lines, and 999 after 333.
        var grid = new SceneObject("Rows", Box.Top()) { new Grid(90, 80) { Columns = 3 } };
        var view = new RecyclerVerticalScroll(() => new("Row", new Box()) { new Row() });
        App.Scenes.FindByName("Canvas")!.Add(new SceneObject("Cells", new Box(300, 200)) { view, grid });
        view.AddDataToSource(Enumerable.Range(0, count).Cast<object>());
        view.RefillCellsFromEnd();
        Pass(0.2);
        var items = grid.Children.Select(cell => cell.Get<Row>()!.Item).ToList();
        // The first cell must hold a multiple of 3. Filling backwards from the end by threes would
        // start a line at the wrong item and shift all columns.
        Assert.Equal((0, count - 1), (items[0] % 3, items[^1]));
        view.GoToTop();
        Pass(0.2);
        Assert.Equal(0, grid.Children[0].Get<Row>()!.Item);
    }

    /// <summary>A remaining scroll distance of less than a pixel must be discarded with the rows.</summary>
    [Fact]
    public void Scrolling_a_cleared_list_causes_no_error()
    {
        AssertNothingLogged(() =>
        {
            list.RefillCells(100);
            list.ClearData();
            // This leaves a tiny distance to scroll when no rows exist any more, and the next
            // frames must cope with it.
            list.ScrollPaddingBottom(-0.3f);
            Pass(0.1);
        });
        // Rows may still exist for reuse, but those that remain must have been told that they no
        // longer show an item.
        Assert.DoesNotContain(list.SceneObject.GetAllInChildren<Row>(), row => row.IsInUse);
    }

    [Fact]
    public void ScrollToCell_logs_an_invalid_index_or_speed()
    {
        // 5000 is the first index past the end. Both calls must write a warning and return without
        // throwing.
        list.ScrollToCell(5000, 100);
        list.ScrollToCell(1, 0);
        Assert.Equal(["WARN | invalid index 5000", "WARN | invalid speed 0"], LogLines());
        list.ClearData();
        list.RefillCells();
        // An empty list has no range to scroll, and it reports the middle.
        Assert.Equal((0, 0.5f), (rows.Children.Count, list.VerticalPosition));
    }

    /// <summary>
    /// Shows one item and records whether it is in use: SetData turns the flag on and OnDestroyed
    /// turns it off. Item keeps its last value after that.
    /// </summary>
    sealed class Row : BaseItemRenderer
    {
        public int Item { get; private set; }
        public bool IsInUse { get; private set; }

        public override void SetData(object data)
        {
            (Item, IsInUse) = ((int)data, true);
            // The height depends on the item, so it must be set again whenever a reused row gets
            // another one: 9 and 19 give 150, while 10 gives 60.
            SceneObject.Box.Size = new(0, Item % 10 == 9 ? 150 : 60);
        }

        protected override void OnDestroyed() => IsInUse = false;
    }
}
