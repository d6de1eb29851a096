namespace Pellorin.Ui;

/// <summary>A scroll view for long lists, which creates only the rows in and near its visible part.</summary>
/// <remarks>
/// The rows can have different heights, and are reused as the list scrolls. The content must have a column or a grid as its layout.
/// </remarks>
/// <param name="rendererView">Builds a row. The row's object must have a <see cref="BaseItemRenderer"/>.</param>
public abstract class RecyclerViewCore(Func<SceneObject> rendererView) : ScrollView, IFrameHook
{
    /// <summary>The height, in design units, that the list requests while its real height is unknown.</summary>
    /// <remarks>This height exceeds every window.</remarks>
    const float Endless = 100_000;

    /// <summary>The distance from the end of the list, in design units, within which the list is treated as scrolled to the end.</summary>
    const float NearEnd = 20;

    /// <summary>The rows that currently display no item and can be reused.</summary>
    readonly List<SceneObject> idle = [];

    SceneObject? idleRows;

    /// <summary>The distance from the visible part of the list, in design units, at which rows are removed.</summary>
    /// <remarks>The distance is larger than a line of rows, so that the same line is not removed and added again and again.</remarks>
    float threshold;

    /// <summary>The row to which the list is currently scrolling, or null if the list is not scrolling to a row.</summary>
    /// <remarks>
    /// The speed is in design units per second. The padding is the distance, in design units, by which the list moves further at the end.
    /// </remarks>
    (int Index, float Speed, float Padding)? destination;

    /// <summary>The index of the first item that is close enough to the visible part of the list to have a row.</summary>
    public int itemTypeStart { get; private set; }

    /// <summary>The index after the last item that is close enough to the visible part of the list to have a row.</summary>
    public int itemTypeEnd { get; private set; }

    public int totalCount
    {
        get;
        protected set
        {
            field = value;
            Box.ContentResized();
        }
    }

    /// <summary>Whether the end of the list is in view, or the list is scrolling to its end.</summary>
    public bool IsAtEnd => destination is { } goal ? goal.Index == totalCount - 1 : itemTypeEnd == totalCount && Bottom > -NearEnd;

    /// <summary>Whether the list starts at its lower end, like a chat in which the newest message is at the bottom.</summary>
    public bool reverseDirection { get; init; }

    /// <summary>Whether the list takes all available height even if it has few rows.</summary>
    /// <remarks>Nothing around the list then moves when rows are added.</remarks>
    public bool FillsAvailableHeight { get; init; }

    /// <summary>The scroll position, from 0 at the lower end of the list to 1 at the upper end.</summary>
    /// <remarks>The position is estimated from the height of the existing rows.</remarks>
    public override float VerticalPosition
    {
        get => itemTypeEnd == itemTypeStart ? 0.5f
            : AllHeight <= Box.Height ? 1
            : 1 - Math.Clamp((Top - Box.Height + RowHeight * itemTypeStart) / (AllHeight - Box.Height), 0, 1);
        set
        {
            if (itemTypeEnd == itemTypeStart || AllHeight <= Box.Height)
                return;
            value = Math.Clamp(value, 0, 1);
            // For a short distance, the rows are kept. New rows would have other heights, so the list would tremble during a drag of the
            // scrollbar.
            if (value is 0 or 1 || MathF.Abs(Distance()) > Box.Height)
                Refill(value == 0 ? totalCount : (int)((1 - value) * (totalCount - Box.Height / RowHeight)), fromEnd: value == 0);
            destination = null;
            MoveBy(new(0, Distance()));
            Fill();
            // The remaining rows can be lower than estimated.
            MoveBy(DistanceToBounds(Rows, Corner(Rows)));

            float Distance() => (VerticalPosition - value) * (AllHeight - Box.Height);
        }
    }

    /// <summary>Returns the height, in design units, that the list requests from the layout.</summary>
    /// <remarks>
    /// Rows that do not exist yet have an unknown height, so the list requests all available height until every row exists.
    /// </remarks>
    public override float PreferredHeight(float width) => !FillsAvailableHeight && AllExist ? base.PreferredHeight(width) : Endless;

    protected override Vector2 VisibleShare => new(1, itemTypeEnd == itemTypeStart ? 1 : Math.Min(1, Box.Height / AllHeight));

    protected Box Rows => Content!.Box;

    bool AllExist => itemTypeStart == 0 && itemTypeEnd == totalCount;

    /// <summary>The number of cells in each line of the grid, or 1 if the layout is a column.</summary>
    int contentConstraintCount => Math.Max(1, Rows.SceneObject.Get<Grid>()?.CellsInLine ?? 1);

    /// <summary>The position of the content's lower edge in design units, measured upwards from the lower edge of the view.</summary>
    float Bottom => Corner(Rows).Y;

    /// <summary>The position of the content's upper edge in design units, measured upwards from the lower edge of the view.</summary>
    float Top => Bottom + Rows.Height;

    /// <summary>The height of the content above the upper edge of the view, in design units.</summary>
    /// <remarks>This height must stay the same when rows are added or removed at the end, even if the height of the view changes.</remarks>
    float Above => Top - Box.Height;

    /// <summary>The average height of a row, in design units.</summary>
    /// <remarks>In a grid, the height of a line is divided among its cells.</remarks>
    float RowHeight => Math.Max(1, Rows.Height / (itemTypeEnd - itemTypeStart));

    float AllHeight => RowHeight * totalCount;

    /// <summary>Scrolls past the given number of items from the start of the list, and recreates the visible rows.</summary>
    /// <remarks>With <see cref="reverseDirection"/>, the list starts at its lower end.</remarks>
    public void RefillCells(int offset = 0) => Refill(reverseDirection ? totalCount - offset : offset, reverseDirection);

    /// <summary>Scrolls back by the given number of items from the end of the list, and recreates the visible rows.</summary>
    public void RefillCellsFromEnd(int offset = 0) => Refill(reverseDirection ? offset : totalCount - offset, !reverseDirection);

    /// <summary>Updates all existing rows after their items have changed, and keeps the scroll position.</summary>
    public void RefreshCells()
    {
        if (itemTypeStart >= totalCount)
        {
            RefillCellsFromEnd();
            return;
        }
        Redraw();
        Fill();
    }

    public void GoToTop() => Refill(0, fromEnd: false);

    /// <summary>
    /// Scrolls smoothly to the row with the given index, at the given speed in design units per second, and then further by an optional
    /// padding.
    /// </summary>
    /// <remarks>The list stops when the row is at the edge where the list starts, or when the list ends.</remarks>
    /// <param name="needPadding">Whether the content then moves up by <paramref name="padding"/>.</param>
    /// <param name="padding">The additional distance in design units.</param>
    public void ScrollToCell(int index, float speed, bool needPadding = false, int padding = 0)
    {
        if (index < 0 || index >= totalCount)
            Qeltlogger.LogWarning($"invalid index {index}");
        else if (speed <= 0)
            Qeltlogger.LogWarning($"invalid speed {speed}");
        else
        {
            Stop();
            destination = (index, speed, needPadding ? padding : 0);
        }
    }

    /// <summary>Moves the content of the list up by the given distance in design units, without an animation.</summary>
    public void ScrollPaddingBottom(float move) => Shift(new(0, move), Corner(Rows));

    public void OnFrame()
    {
        if (destination is not { } goal)
            return;
        if (IsDragged || goal.Index >= totalCount)
        {
            destination = null;
            return;
        }
        var step = App.DeltaTime * goal.Speed;
        var isThere = goal.Index >= itemTypeStart && goal.Index < itemTypeEnd;
        var way = DistanceToRow(goal.Index);
        MoveBy(new(0, Math.Clamp(way, -step, step)));
        Fill();
        // When the list reaches its end, it springs back and gains speed, which would carry it away from the destination.
        Stop();
        if (MathF.Abs(way) >= step || !isThere)
            return;
        destination = null;
        ScrollPaddingBottom(goal.Padding);
    }

    /// <summary>Displays the item with the given index in the given row.</summary>
    protected abstract void ProvideData(SceneObject row, int index);

    /// <summary>Whether the given row last displayed the item that is now at the given index.</summary>
    protected abstract bool HasShown(SceneObject row, int index);

    /// <summary>
    /// Updates all existing rows after items have been added or removed. The item that has moved from <paramref name="index"/> to
    /// <paramref name="newIndex"/> stays at its position on the screen.
    /// </summary>
    /// <param name="index">The previous index of the item, which must have a row.</param>
    protected void RefreshCells(int index, int newIndex)
    {
        var (row, before) = (Rows.SceneObject.Children[index - itemTypeStart].Box, Corner(Rows));
        var place = BottomOf(row);
        itemTypeStart += newIndex - index;
        itemTypeEnd += newIndex - index;
        for (; itemTypeStart < 0; itemTypeStart++)
            Return(Rows.SceneObject.Children[0]);
        Redraw();
        Shift(new(0, place - BottomOf(row)), before);
        Fill();
    }

    protected override void OnDeactivated()
    {
        destination = null;
        base.OnDeactivated();
    }

    protected override void ContentMoved() => Fill();

    /// <summary>
    /// Returns how far the content must move so that no empty space is visible beyond the ends of the list. <paramref name="corner"/> is
    /// the position of the content's lower left corner.
    /// </summary>
    /// <remarks>
    /// Where further rows can still be created, the content does not have to move. A list that is smaller than the view is aligned to the
    /// top.
    /// </remarks>
    protected override Vector2 DistanceToBounds(Box content, Vector2 corner)
    {
        var top = corner.Y + content.Height;
        var back = itemTypeEnd == totalCount ? Math.Min(0, -corner.Y) : 0;
        return new(0, itemTypeStart == 0 && top + back < Box.Height ? Box.Height - top : back);
    }

    protected void ReturnAll()
    {
        while (itemTypeEnd > itemTypeStart)
            RemoveLast();
    }

    void Redraw()
    {
        while (itemTypeEnd > totalCount)
            RemoveLast();
        for (var i = itemTypeStart; i < itemTypeEnd; i++)
            ProvideData(Rows.SceneObject.Children[i - itemTypeStart], i);
    }

    void Refill(int index, bool fromEnd)
    {
        Stop();
        destination = null;
        ReturnAll();
        index = Math.Clamp(index, 0, totalCount);
        itemTypeStart = itemTypeEnd = index - index % contentConstraintCount;
        if (fromEnd && itemTypeEnd < index)
            AddAtEnd();
        while (Rows.Height < Box.Height && (fromEnd ? AddAtStart() : AddAtEnd()))
        {
        }
        Shift(new(0, fromEnd && Rows.Height > Box.Height ? -Bottom : Box.Height - Top), Corner(Rows));
        Fill();
    }

    /// <summary>Adds rows where the visible part of the list has a gap, and removes rows that are far out of view.</summary>
    /// <remarks>Rows are added and removed in whole lines.</remarks>
    void Fill()
    {
        var height = Box.Height;
        // After the list was cleared, the first row's index can still be above 0. Adding rows would then request items that no longer
        // exist.
        if (height <= 0 || totalCount == 0)
            return;
        CompleteLines();
        // A list that fits into the view keeps all its rows. Removing a row could change the height of the view, which would add the row
        // again in an endless loop.
        while ((!AllExist || Rows.Height > height + threshold)
                && (Bottom < -threshold && RemoveAtEnd() || Top > height + threshold && RemoveAtStart())
            || Bottom > 0 && AddAtEnd() || Top < height && AddAtStart())
        {
        }
    }

    /// <summary>Adds the cells that are missing in incomplete lines of a grid.</summary>
    /// <remarks>
    /// After the window has been resized, a line may have more or fewer cells, but rows are added and removed in whole lines.
    /// </remarks>
    void CompleteLines()
    {
        var cells = contentConstraintCount;
        while (itemTypeStart % cells != 0)
            Take(--itemTypeStart).SiblingIndex = 0;
        while (itemTypeEnd < totalCount && itemTypeEnd % cells != 0)
            Take(itemTypeEnd++);
    }

    bool AddAtEnd()
    {
        if (itemTypeEnd >= totalCount)
            return false;
        var (before, above, height) = (Corner(Rows), Above, Rows.Height);
        do
            Take(itemTypeEnd++);
        while (itemTypeEnd < totalCount && itemTypeEnd % contentConstraintCount != 0);
        Shift(new(0, above - Above), before);
        threshold = Math.Max(threshold, 1.5f * (Rows.Height - height));
        return true;
    }

    bool AddAtStart()
    {
        if (itemTypeStart == 0)
            return false;
        var (before, height) = (Corner(Rows), Rows.Height);
        for (var i = 0; i < contentConstraintCount; i++)
            Take(--itemTypeStart).SiblingIndex = 0;
        Shift(new(0, before.Y - Bottom), before);
        threshold = Math.Max(threshold, 1.5f * (Rows.Height - height));
        return true;
    }

    bool RemoveAtEnd()
    {
        if (itemTypeEnd - itemTypeStart <= contentConstraintCount)
            return false;
        var (before, above) = (Corner(Rows), Above);
        do
            RemoveLast();
        while (itemTypeEnd % contentConstraintCount != 0);
        Shift(new(0, above - Above), before);
        return true;
    }

    bool RemoveAtStart()
    {
        if (itemTypeEnd - itemTypeStart <= contentConstraintCount)
            return false;
        var before = Corner(Rows);
        for (var i = 0; i < contentConstraintCount; i++, itemTypeStart++)
            Return(Rows.SceneObject.Children[0]);
        Shift(new(0, before.Y - Bottom), before);
        return true;
    }

    void RemoveLast()
    {
        itemTypeEnd--;
        Return(Rows.SceneObject.Children[^1]);
    }

    SceneObject Take(int index)
    {
        var row = TakeIdle(index) ?? rendererView();
        row.SetParent(Rows.SceneObject);
        ProvideData(row, index);
        return row;
    }

    void Return(SceneObject row)
    {
        if (idleRows == null)
        {
            // The scale of 0 hides the unused rows but keeps them active, because most of them are soon used again.
            SceneObject.Add(idleRows = new("Idle", new Box()));
            idleRows.Transform.LocalScale = Vector3.Zero;
        }
        row.SetParent(idleRows);
        (row.Get<BaseItemRenderer>() as IItemRenderer)?.OnDestroyed();
        idle.Add(row);
    }

    /// <summary>Returns an unused row for the item with the given index, or null if there is no unused row.</summary>
    /// <remarks>Prefers the row that has displayed the same item before, because it displays the item faster.</remarks>
    SceneObject? TakeIdle(int index)
    {
        if (idle.Count == 0)
            return null;
        var place = idle.Count - 1;
        while (place > 0 && !HasShown(idle[place], index))
            place--;
        var row = idle[place];
        idle.RemoveAt(place);
        return row;
    }

    /// <summary>Returns the position of a row's lower edge in design units, measured upwards from the lower edge of the view.</summary>
    float BottomOf(Box row) => Bottom + row.LocalPosition.Y + row.LocalMin.Y - Rows.LocalMin.Y;

    /// <summary>
    /// Returns the distance that the content must move up to bring the row with the given index to the edge where the list starts.
    /// </summary>
    float DistanceToRow(int index)
    {
        // The height of rows that do not exist yet is unknown, so this distance is an estimate.
        if (index < itemTypeStart)
            return Box.Height - Top - (itemTypeStart - index) * RowHeight;
        if (index >= itemTypeEnd)
            return Box.Height - Bottom + (index - itemTypeEnd) * RowHeight;
        var row = Rows.SceneObject.Children[index - itemTypeStart].Box;
        var bottom = BottomOf(row);
        var way = reverseDirection ? -bottom : Box.Height - bottom - row.Height;
        // The content must not move beyond the ends of the list.
        return Math.Clamp(way, itemTypeStart == 0 ? Math.Min(0, Box.Height - Top) : Math.Min(way, 0),
            itemTypeEnd == totalCount ? Math.Max(0, -Bottom) : Math.Max(way, 0));
    }
}
