/*
 * Checks how Row, Column and Grid place and size their cells, and how boxes grow or shrink with
 * their content. Most tests build a parent with a layout through Show, then compare the areas of
 * the cells, often again after changing the layout, a cell or the text direction. Areas are read
 * right after such a change, without a frame in between, so a layout must be up to date whenever
 * it is asked. CountingLayout checks the opposite risk, that a layout is arranged more often than
 * needed.
 */
using System.Numerics;

namespace Pellorin.Engine;

public class LayoutTests : UiTest
{
    static SceneObject Cell(string name, Box box) => new(name, box);

    /// <summary>
    /// The cells are added in the order given, which is the order in which the layout places them,
    /// and returned so that a test can create and keep them in one expression.
    /// </summary>
    SceneObject[] Show(Box box, LayoutGroup layout, params SceneObject[] cells)
    {
        var parent = new SceneObject("Parent", box) { layout };
        foreach (var cell in cells)
            parent.Add(cell);
        Canvas.Add(parent);
        return cells;
    }

    static float[] Lefts(IEnumerable<SceneObject> cells) => [.. cells.Select(cell => Area(cell).Item1)];

    [Fact]
    public void A_row_keeps_fixed_widths_and_gives_the_rest_to_flexible_boxes()
    {
        var cells = Show(Box.At(0, 0, 400, 100, Anchor.BottomLeft), new Row { Padding = 10, Spacing = 5 },
            Cell("icon", new Box(60, 40)), Cell("text", Box.Fill()), Cell("strip", Box.Left(50)));
        Assert.Equal((10, 50, 60, 40), Area(cells[0]));
        // Padding and two gaps leave 400 - 20 - 10 = 370 units, and the fixed boxes take 60 + 50,
        // so the flexible one gets 260. It starts at 10 + 60 + 5 = 75.
        Assert.Equal((75, 10, 260, 80), Area(cells[1]));
        Assert.Equal((340, 10, 50, 80), Area(cells[2]));

        cells[0].Active = false;
        // An inactive cell gives up its gap as well as its width: 380 - 5 - 50 = 325.
        Assert.Equal((10, 10, 325, 80), Area(cells[1]));
    }

    /// <summary>The longest box shrinks first, so that a short text above a long list stays completely visible.</summary>
    [Theory]
    [InlineData(100, 50, 500, 50, 250)]
    [InlineData(100, 400, 500, 150, 150)]
    [InlineData(380, 50, 500, 10, 10)]
    [InlineData(100, 50, 60, 50, 60)]
    public void Scrolling_boxes_shrink_if_there_is_not_enough_space(float fixedHeight, float text, float list, float textShown,
        float listShown)
    {
        var cells = Show(new Box(300) { Clearance = new(0, 160) }, new Column(), Scroll(text), Scroll(list),
            Cell("buttons", Box.Top(fixedHeight)));
        // A Clearance of 160 above and below leaves 720 - 320 = 400 units. With 100 for the
        // buttons, texts of 50 and 500 share 300: only the longer one shrinks, to 250. At 400 and
        // 500 both end at 150. In the last row, the sum of 210 fits and nothing shrinks.
        Assert.Equal([textShown, listShown, fixedHeight], cells.Select(cell => cell.Box.Height));
    }

    [Theory]
    [InlineData(100, 100, 200, 100)]
    [InlineData(130, 70, 200, 130)]
    [InlineData(200, 50, 150, 200)]
    [InlineData(300, 50, 100, 250)]
    public void Boxes_with_a_minimum_length_shrink_first_unless_they_can_scroll(float list, float pictureShown, float textShown,
        float listShown)
    {
        var (picture, text) = (Cell("picture", new Box(100, 100) { MinLength = 50 }), Scroll(200));
        text.Box.MinLength = 100;
        var cells = Show(new Box(300) { Clearance = new(0, 160) }, new Column(), text, Scroll(list), picture);
        // Again 400 units are available. With a list of 300 the sum is 600, so 200 must go: the
        // picture gives 50 down to its minimum, then the text gives 100 down to its own, and only
        // then does the list give the last 50. With a list of 200, the picture and the text cover
        // the missing 100 alone.
        Assert.Equal([textShown, listShown, pictureShown], cells.Select(cell => cell.Box.Height));
    }

    /// <summary>
    /// Builds a box that can scroll and whose preferred height is that of its content, so tests can
    /// tell a shrunk box from one at full height.
    /// </summary>
    static SceneObject Scroll(float height) =>
        new("Scroll", Box.Top()) { new ScrollView(), new Column(), Cell("content", Box.Top(height)) };

    [Fact]
    public void A_row_is_mirrored_for_right_to_left_text_and_can_be_reversed()
    {
        var row = new Row { Align = Anchor.Left };
        var cells = Show(Box.Bottom(100), row, Cell("a", new Box(100, 50)), Cell("b", new Box(200, 50)));
        Assert.Equal([0, 100], Lefts(cells));

        row.Reversed = true;
        // Reversing changes the order but not the alignment: the cells still start at the left
        // edge.
        Assert.Equal([200, 0], Lefts(cells));
        row.Reversed = false;
        ((Box)Canvas.Transform).RightToLeft = true;
        // With right-to-left text, Align is mirrored too, so the row starts at the right edge:
        // 1280 - 100 = 1180, then 1180 - 200 = 980.
        Assert.Equal([1180, 980], Lefts(cells));
        row.Align = Anchor.Center;
        Assert.Equal([690, 490], Lefts(cells));
    }

    [Theory]
    [InlineData(400, 300, "0 0 100 300", "100 0 300 300")]
    [InlineData(399, 300, "0 250 399 50", "0 0 399 250")]
    [InlineData(399, 80, "0 35 399 45", "0 0 399 35")]
    [InlineData(399, 60, "0 30 399 30", "0 0 399 30")]
    public void A_narrow_row_stacks_its_boxes_vertically(float width, float height, string side, string rest)
    {
        var strip = new SceneObject("side", Box.Left(100)) { new Column(), Cell("text", Box.Top(50)) };
        var cells = Show(Box.At(0, 0, width, height, Anchor.BottomLeft), new Row { StacksBelowWidth = 400 }, strip,
            new SceneObject("rest", Box.Fill()) { new Column(), Cell("text", Box.Top(35)) });
        // StacksBelowWidth is exclusive: a width of 400 still gives a row, 399 a stack. In the
        // stack, the side box takes its content's 50 units and the flexible box the rest, but at
        // least its own 35. At a height of 80, the side box shrinks to 45; at 60, both end at 30.
        // The var pattern only names the parts of the tuple and always matches.
        Assert.Equal([side, rest],
            cells.Select(cell => Area(cell) is var (left, bottom, wide, high) ? $"{left} {bottom} {wide} {high}" : ""));
    }

    /// <summary>This also applies to a row that had no width at first.</summary>
    [Theory]
    [InlineData(500, 0, 300)]
    [InlineData(400, 50, 100)]
    public void Boxes_with_their_own_size_keep_it_in_a_narrow_row(float width, float groupLeft, float otherLeft)
    {
        var group = new SceneObject("group", new Box()) { new Row(), Cell("a", new Box(100, 50)) };
        var other = Cell("other", new Box(200, 50));
        var row = new SceneObject("row", Box.At(0, 0, -10, anchor: Anchor.BottomLeft))
        {
            new Row { StacksBelowWidth = 450, Align = Anchor.Top }, group, other,
        };
        Canvas.Add(row);
        // The width of -10 is below 450, so the two boxes are stacked, and the row is 50 + 50
        // high.
        Assert.Equal(100, row.Box.Height);
        group.Add(Cell("b", new Box(200, 50)));
        row.Box.Size = new(width, 100);
        // The group has grown to 100 + 200 = 300. In 500 units it fits beside the other box. In
        // 400 the boxes are stacked and centered, at (400 - 300) / 2 = 50 and (400 - 200) / 2 =
        // 100, with their widths unchanged.
        Assert.Equal([(groupLeft, 300), (otherLeft, 200)], new[] { group, other }.Select(cell => (Area(cell).Item1, Area(cell).Item3)));
    }

    [Fact]
    public void A_column_and_its_parents_grow_with_their_content()
    {
        var inner = new SceneObject("inner", Box.Top()) { new Column { Spacing = 10 }, Cell("a", Box.Top(50)), Cell("b", Box.Top(30)) };
        var below = Cell("below", Box.Top(20));
        var outer = new SceneObject("outer", Box.At(0, 0, 300, anchor: Anchor.TopLeft)) { new Column { Padding = 5 }, inner, below };
        Canvas.Add(outer);
        // The inner column needs 50 + 10 + 30 = 90, and the outer one 90 + 20 + 2 x 5 = 120. It
        // hangs from the top, so its bottom edge is at 720 - 120 = 600.
        Assert.Equal((0, 600, 300, 120), Area(outer));
        Assert.Equal((5, 605, 290, 20), Area(below));

        inner.Add(Cell("c", Box.Top(40)));
        inner.Add(Cell("nothing", Box.Top(0)));
        // The new cell adds 40 and a gap of 10. The cell without height adds nothing, not even a
        // gap.
        Assert.Equal((0, 550, 300, 170), Area(outer));
        Assert.Equal((5, 555, 290, 20), Area(below));

        inner.Children[0].Destroy();
        App.Frame();
        // The destroyed cell takes its height of 50 and one gap with it: 170 - 60 = 110. The frame
        // before gives the removal time to take effect.
        Assert.Equal(110, Area(outer).Item4);
    }

    /// <summary>A page of the game is as high as its list, whose rows may arrive after the page has opened.</summary>
    [Fact]
    public void A_column_grows_with_the_rows_in_its_scroll_view()
    {
        var rows = new SceneObject("rows", Box.Top()) { new Column(), Cell("a", Box.Top(50)) };
        var list = new SceneObject("list", Box.Top()) { new ScrollView(), rows };
        var page = new SceneObject("page", Box.Top()) { new Column { Padding = 5 }, list };
        Canvas.Add(page);
        Assert.Equal(60, Area(page).Item4);
        rows.Add(Cell("b", Box.Top(30)));
        Assert.Equal((90, 80), (Area(page).Item4, Area(list).Item4));
    }

    [Fact]
    public void A_column_grows_when_its_text_becomes_longer_or_has_less_width()
    {
        var label = new Label("one") { Wraps = true };
        var inner = new SceneObject("inner", Box.Top()) { new Column(), new SceneObject("text", Box.Top()) { label } };
        var outer = new SceneObject("outer", Box.Top()) { new Column(), inner };
        var page = new SceneObject("page", new Box(300, 400)) { outer };
        Canvas.Add(page);
        // The height of one line serves as the unit below, so the test does not depend on the
        // metrics of the font.
        var line = Area(outer).Item4;

        label.Text = "one two\nthree";
        Assert.Equal(2 * line, Area(outer).Item4, 0.1f);
        // Five letters of width are too few for "one two", which therefore breaks into two lines,
        // with "three" as the third.
        page.Box.Size = new(label.AdvanceOf('o') * 5, 400);
        Assert.Equal(3 * line, Area(outer).Item4, 0.1f);
    }

    [Fact]
    public void A_grid_fills_line_by_line()
    {
        var grid = new Grid(100, 50) { Spacing = new(10, 10) };
        var cells = Show(Box.At(0, 0, 330, anchor: Anchor.TopLeft), grid, [.. Enumerable.Range(0, 5).Select(i => Cell($"{i}", new Box()))]);
        Assert.Equal((0, 670, 100, 50), Area(cells[0]));
        // Three cells and two gaps take 320 of the 330 units, so a fourth cell starts the next
        // line, 60 units lower.
        Assert.Equal((220, 670, 100, 50), Area(cells[2]));
        Assert.Equal((0, 610, 100, 50), Area(cells[3]));
        Assert.Equal(110, ((Box)grid.Transform).Height);

        grid.Reversed = true;
        // An incomplete line is reversed within the full width of the grid, so its first cell
        // stands under the first cell above.
        Assert.Equal([220, 110, 0, 220, 110], Lefts(cells));
        grid.Reversed = false;
        grid.Rows = 2;
        // With a fixed number of rows, the grid fills column by column, so neighbors in the list
        // share a left edge.
        Assert.Equal([0, 0, 110, 110, 220], Lefts(cells));
    }

    [Theory]
    [InlineData(330, 3, "0 110 220")]
    [InlineData(330, 4, "0 165 0 165")]
    [InlineData(330, 1, "65")]
    [InlineData(50, 2, "0 0")]
    public void Grid_cells_can_grow_to_fill_lines_with_equal_numbers_of_cells(float width, int count, string lefts)
    {
        var cells = Show(Box.At(0, 0, width, anchor: Anchor.TopLeft), new Grid(100, 50) { FillsLines = true, Align = Anchor.Top },
            [.. Enumerable.Range(0, count).Select(i => Cell($"{i}", new Box()))]);
        // Three cells grow to 110 each. Four would not fit into one line, and two lines of two
        // cells, each 165 wide, avoid a line with a single cell. One cell alone does not fill the
        // line: a left edge of 65 in a centered line means a width of 330 - 2 x 65 = 200. At a
        // width of 50, each cell gets its own line.
        Assert.Equal(lefts, string.Join(' ', Lefts(cells)));
    }

    [Fact]
    public void A_cell_keeps_a_changed_position_until_the_layout_changes()
    {
        var cells = Show(Box.Bottom(100), new Row(), Cell("a", new Box(100, 50)), Cell("b", new Box(100, 50)));
        cells[1].Transform.LocalPosition += new Vector3(30, 0, 0);
        Assert.Equal([0, 130], Lefts(cells));
        ((Box)cells[0].Transform).Size = new(120, 50);
        // The new width of the first cell arranges the row again, which drops the shift of 30;
        // otherwise the second cell would be at 150.
        Assert.Equal([0, 120], Lefts(cells));
    }

    [Fact]
    public void Moving_a_layout_does_not_arrange_its_cells_again()
    {
        var layout = new CountingLayout();
        var cells = Show(Box.Bottom(100), layout, Cell("a", new Box(100, 50)));
        // Reading an area lets a pending arrangement run, so it must happen before the count is
        // taken.
        Area(cells[0]);
        var before = layout.Count;
        for (var i = 0; i < 10; i++)
        {
            layout.Transform.LocalPosition += Vector3.UnitX;
            Area(cells[0]);
        }
        Assert.Equal((1, before), (before, layout.Count));
        Assert.Equal(10, Area(cells[0]).Item1);
    }

    /// <summary>
    /// Counts how often it is arranged and places nothing itself. Its measured sizes are 0, which
    /// does not matter here because the box has a fixed height.
    /// </summary>
    sealed class CountingLayout : LayoutGroup
    {
        public int Count { get; private set; }

        protected override void Arrange(Vector2 size) => Count++;

        protected override float MeasureWidth() => 0;

        protected override float MeasureHeight(float width) => 0;
    }
}
