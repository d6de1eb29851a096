namespace Pellorin.Ui;

/// <summary>
/// A scroll view for long lists with rows of different heights. It creates only the rows in and near the visible part, and reuses them as
/// the list scrolls.
/// </summary>
/// <remarks>The content must have a column or a grid as its layout.</remarks>
/// <param name="rendererView">Builds a row. The row's object must have a <see cref="BaseItemRenderer"/>.</param>
public abstract class RecyclerViewCore(Func<SceneObject> rendererView) : ScrollView, IFrameHook
{
    /// <summary>The height in design units that the list requests while its real height is unknown. It exceeds every window.</summary>
    const float Endless = 100_000;

    /// <summary>The distance from the end of the list, in design units, within which the list counts as scrolled to the end.</summary>
    const float NearEnd = 20;

    /// <summary>The unused rows that can be reused.</summary>
    readonly List<SceneObject> idle = [];

    SceneObject? idleRows;

    /// <summary>
    /// The distance from the visible part, in design units, at which a line of rows is removed. It is larger than a line, so that the same
    /// line is not removed and added again and again.
    /// </summary>
    float threshold;

    /// <summary>
    /// The row to which the list is scrolling, or null. The speed and the additional distance at the end are in design units.
    /// </summary>
    (int Index, float Speed, float Padding)? destination;

    /// <summary>The index of the first row that exists. Rows exist only in and near the visible part of the list.</summary>
    public int itemTypeStart { get; private set; }

    /// <summary>The index after the last row that exists. Rows exist only in and near the visible part of the list.</summary>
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

    /// <summary>Whether the end of the list is in view, or the list is scrolling there.</summary>
    public bool IsAtEnd => destination is { } goal ? goal.Index == totalCount - 1 : itemTypeEnd == totalCount && Bottom > -NearEnd;

    /// <summary>Whether the list starts at its lower end, like a chat.</summary>
    public bool reverseDirection { get; init; }

    /// <summary>
    /// Whether the list takes all available height even with few rows, so that nothing around it moves when rows are added.
    /// </summary>
    public bool FillsAvailableHeight { get; init; }

    /// <summary>
    /// The scroll position, from 0 at the lower end of the list to 1 at the upper end. It is estimated from the height of the existing
    /// rows.
    /// </summary>
    public override float VerticalPosition
    {
        get => itemTypeEnd == itemTypeStart ? 0.5f
            : AllHeight <= Box.Height ? 1
            : 1 - Math.Clamp((Top - Box.Height + RowHeight * itemTypeStart) / (AllHeight - Box.Height), 0, 1);
        set
        {
            if (itemTypeEnd == itemTypeStart || AllHeight <= Box.Height)
                return;
            var hidden = (1 - Math.Clamp(value, 0, 1)) * (AllHeight - Box.Height);
            if (value <= 0)
                Refill(totalCount, fromEnd: true);
            else
            {
                var row = RowHeight;
                var first = (int)(hidden / row);
                first -= first % contentConstraintCount;
                Refill(first, fromEnd: false);
                MoveBy(new(0, hidden - first * row));
                Fill();
            }
        }
    }

    /// <summary>
    /// Returns the height that the list requests. Rows that do not exist yet have an unknown height, so the list requests all available
    /// height until every row exists.
    /// </summary>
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

    /// <summary>
    /// The height of the content above the upper edge of the view. It must stay the same when rows are added or removed at the end, even if
    /// the height of the view changes.
    /// </summary>
    float Above => Top - Box.Height;

    /// <summary>The average height of a row. In a grid, a cell counts as its share of the line.</summary>
    float RowHeight => Math.Max(1, Rows.Height / (itemTypeEnd - itemTypeStart));

    float AllHeight => RowHeight * totalCount;

    /// <summary>
    /// Recreates the visible rows from the start of the list, or from the given offset. With <see cref="reverseDirection"/>, the list
    /// starts at its lower end.
    /// </summary>
    public void RefillCells(int offset = 0) => Refill(reverseDirection ? totalCount - offset : offset, reverseDirection);

    /// <summary>Recreates the visible rows from the end of the list, or from the given offset before the end.</summary>
    public void RefillCellsFromEnd(int offset = 0) => Refill(reverseDirection ? offset : totalCount - offset, !reverseDirection);

    /// <summary>Updates all existing rows after their items have changed. The scroll position stays the same.</summary>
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

    /// <summary>Scrolls smoothly until a row is at the edge where the list starts, or until the list ends.</summary>
    /// <param name="index">The index of the row.</param>
    /// <param name="speed">The speed in design units per second.</param>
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

    /// <summary>Moves the content up by a distance in design units, without animation.</summary>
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
        // At its end the list springs back and gains speed, which would carry it away from the destination.
        Stop();
        if (MathF.Abs(way) >= step || !isThere)
            return;
        destination = null;
        ScrollPaddingBottom(goal.Padding);
    }

    /// <summary>Displays the item with the given index in a row.</summary>
    protected abstract void ProvideData(SceneObject row, int index);

    /// <summary>Whether the row last displayed the item that is now at the given index.</summary>
    protected abstract bool HasShown(SceneObject row, int index);

    /// <summary>
    /// Updates all existing rows after items have been added or removed. The given item stays at its position on the screen.
    /// </summary>
    /// <param name="index">The previous index of the item, which must have a row.</param>
    /// <param name="newIndex">The current index of the item.</param>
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
    /// Returns the distance that the content must move so that no space stays empty. The content stops only at the ends of the list. A list
    /// that is smaller than the view is aligned to the top.
    /// </summary>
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

    /// <summary>Adds lines of rows where the view has a gap, and removes lines that are far out of view.</summary>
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

    /// <summary>
    /// Adds the cells that are missing in incomplete lines. After the window has been resized, a line may have more or fewer cells, but
    /// rows are added and removed in whole lines.
    /// </summary>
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

    /// <summary>
    /// Returns an unused row, or null if there is none. Prefers the row that has displayed the same item before, because it displays the
    /// item faster.
    /// </summary>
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

    /// <summary>Returns the distance that the content must move up to bring a row to the edge where the list starts.</summary>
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
        return Math.Clamp(way, itemTypeStart == 0 ? Math.Min(0, Box.Height - Top) : Math.Min(way, 0), itemTypeEnd == totalCount
            ? Math.Max(0, -Bottom) : Math.Max(way, 0));
    }
}
