/*
 * Drives a ListUI inside a scroll view and records its events and those of its rows in one story,
 * so that tests can check their order. Setting data creates no rows at once; they appear as frames
 * pass. Tests therefore call Pass before they look at Shown or at a renderer. A scroll position of
 * 1 is the top and 0 the bottom.
 */
using static Pellorin.Ui.BaseItemRenderer.States;

namespace Pellorin.Ui;

/// <summary>Tests lists with rows of 100 x 50 in a view of 200 x 300.</summary>
public class ListUITests : GameTest
{
    readonly List<string> story = [];
    readonly ListUI list;
    readonly ScrollView scroll = new();
    /// <summary>
    /// Counts the calls of the row factory, which shows whether rows are reused.
    /// </summary>
    int made;

    public ListUITests()
    {
        list = new(() =>
        {
            made++;
            return new("Row", Box.Fill()) { new Row(story) };
        });
        var view = new SceneObject("View", new Box(200, 300))
        {
            scroll, new SceneObject("Rows", Box.Top()) { new Grid(100, 50) { Columns = 1 }, list },
        };
        App.Scenes.Open.Last().Add(new SceneObject("Canvas", Box.Fill()) { new Canvas(), view });
        list.InitializeCompeleted += _ => story.Add("ready");
        // Lines from the list start with the index, and those from a row with "row", so the story
        // tells them apart.
        list.ListItemsStateChange += (place, args) => story.Add($"{place.index} {args.newState}");
        list.OnItemClicked += (_, args) => story.Add($"click {args.selectedIndex}");
        list.Change += (_, args) => story.Add($"chosen {args.selectedItem}");
    }

    /// <summary>
    /// The indexes that have a row now, in ascending order. The list must have data.
    /// </summary>
    int[] Shown => [.. Enumerable.Range(0, list.data!.Count).Where(i => list.GetRenderer(i) != null)];

    static List<object> Numbers(int count) => [.. Enumerable.Range(0, count).Cast<object>()];

    /// <summary>Rows exist up to 500 units beyond the view, and for half a row more.</summary>
    [Fact]
    public void Only_rows_near_the_view_exist_and_they_are_reused()
    {
        list.data = Numbers(1000);
        Assert.Empty(Shown);
        Pass(0.2);
        // The rows reach down to 300 + 500 + 25 = 825 units, which is 16.5 rows, so 17 exist.
        Assert.Equal(Enumerable.Range(0, 17), Shown);
        scroll.VerticalPosition = 0.5f;
        Pass(0.1);
        // The view starts at 0.5 * (50000 - 300) = 24850. With 525 units more on both sides, it
        // covers 24325 to 25675, which are the rows 486 to 513.
        Assert.Equal(28, Shown.Length);
        Assert.InRange(499, Shown[0], Shown[^1]);
        // A reused row must have received the item of its new index.
        Assert.All(Shown, i => Assert.Equal(i, ((Row)list.GetRenderer(i)!).Item));
        scroll.VerticalPosition = 1;
        Pass(0.1);
        Assert.Equal(Enumerable.Range(0, 17), Shown);
        Assert.Equal(1, story.Count(line => line == "ready"));
        // Without any reuse, the three positions would need 17 + 28 + 17 = 62 rows.
        Assert.InRange(made, 28, 45); // A jump to the top creates new rows before it releases the old ones.
    }

    /// <summary>A popup grows while it opens, so the list has no height at first.</summary>
    [Fact]
    public void The_right_number_of_rows_is_created_while_their_popup_still_opens()
    {
        scroll.SceneObject.Parent!.Transform.LocalScale = new(1, 0, 1);
        list.data = Numbers(1000);
        Pass(0.2);
        Assert.Equal(17, made);
    }

    [Fact]
    public void Setting_different_items_scrolls_back_to_the_first_one()
    {
        list.data = Numbers(1000);
        Pass(0.2);
        scroll.VerticalPosition = 0.5f;
        Pass(0.1);
        // Setting the same list again must keep the scroll position.
        list.data = list.data;
        Pass(0.1);
        Assert.Equal(0.5f, scroll.VerticalPosition, 0.01f);
        list.data = Numbers(500);
        Pass(0.1);
        Assert.Equal((1, 0), (scroll.VerticalPosition, Shown[0]));
    }

    /// <summary>Otherwise all rows would disappear for a frame.</summary>
    [Fact]
    public void Replacing_one_item_keeps_the_rows_of_all_others()
    {
        list.data = Numbers(3);
        Pass(0.2);
        story.Clear();
        list.Replace(1, "other");
        // Only the row of the old item is destroyed, and the new one exists without another frame.
        Assert.Equal(["gone 1"], story);
        Assert.Equal([0, "other", 2], Shown.Select(i => ((Row)list.GetRenderer(i)!).Item));
    }

    [Fact]
    public void A_click_selects_an_item()
    {
        list.data = new List<object> { "a", "b", "c" };
        Pass(0.2);
        story.Clear();
        var row = list.GetRenderer(1)!;
        row.OnPointerDown(new());
        row.OnPointerClick(new());
        // The click is reported before any state changes, and the choice last, when the row is
        // already selected.
        Assert.Equal(["1 down", "row 1 down", "click 1", "1 normal", "row 1 normal", "1 selected", "row 1 selected", "chosen b"], story);
        Assert.Equal((1, "b"), (list.selectedIndex, list.selectedItem));

        story.Clear();
        list.selectedItem = "c";
        Assert.Equal((2, selected, normal), (list.selectedIndex, list.GetRenderer(2)!.currentState, row.currentState));
        // A selection by code changes both rows, but does not raise Change.
        Assert.DoesNotContain("chosen c", story);
        // An unknown item clears the selection.
        list.selectedItem = "nowhere";
        Assert.Equal((-1, null), (list.selectedIndex, list.selectedItem));

        row.intractable = false;
        row.OnPointerDown(new());
        row.OnPointerClick(new());
        Assert.Equal((-1, normal), (list.selectedIndex, row.currentState));
    }

    /// <summary>
    /// The row is moved to the middle of the view where possible. Row 50 has its middle at 2525, so
    /// the view starts at 2525 - 150 = 2375, half of the 5050 - 300 = 4750 units that can scroll.
    /// Near the ends, and for a negative index, the position stops at the edge.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(-3, 1)]
    [InlineData(100, 0)]
    [InlineData(50, 0.5)]
    public void ScrollTo_scrolls_to_the_given_row(int index, float position)
    {
        list.data = Numbers(101);
        Pass(0.2);
        list.scrollTo(index, 0.3f, 0.1f);
        Pass(0.5);
        Assert.Equal(position, scroll.VerticalPosition, 0.01);
    }

    [Fact]
    public void Clearing_a_list_removes_its_items_rows_and_selection()
    {
        var items = Numbers(5);
        list.data = items;
        Pass(0.2);
        list.selectedIndex = 3;
        story.Clear();
        list.Invalidate(clearData: true);
        // Clearing empties the caller's own list too, not only the reference to it.
        Assert.Equal((0, null, -1), (items.Count, list.data, list.selectedIndex));
        Assert.Empty(list.SceneObject.Children);
        Assert.Equal(5, story.Count(line => line.StartsWith("gone")));

        // This list is empty by now, so "ready" must not be reported.
        list.data = items;
        Pass(0.2);
        Assert.DoesNotContain("ready", story);

        // The list reuses its slots and rows. A slot must not stay selected, and a row must react only to its new slot.
        list.data = Numbers(5);
        Pass(0.2);
        story.Clear();
        list.selectedIndex = 2;
        // Setting the index reports a click, but no choice. A second line from a row would mean
        // that it still listens to its old slot.
        Assert.Equal(["click 2", "2 selected", "row 2 selected"], story);
    }

    sealed class Row(List<string> story) : BaseItemRenderer
    {
        public object? Item { get; private set; }

        public override void SetData(object data) => Item = data;

        public override void StateChanged(States newState, States oldState)
        {
            base.StateChanged(newState, oldState);
            story.Add($"row {index} {newState}");
        }

        /// <summary>
        /// Item still holds the last data here, so the story names the item whose row was
        /// destroyed.
        /// </summary>
        protected override void OnDestroyed() => story.Add($"gone {Item}");
    }
}
