namespace Pellorin.Ui;

/// <summary>
/// A scroll view for long lists whose rows may differ in height. Only the rows that show exist, and a margin; they are used
/// again as the content moves. The content is a column or a grid.
/// </summary>
/// <param name="rendererView">Builds a row; its object carries a <see cref="BaseItemRenderer"/>.</param>
public abstract class RecyclerViewCore(Func<SceneObject> rendererView) : ScrollView, IFrameHook
{
    const float Endless = 100_000;

    /// <summary>Who is no further from the end than this, in design units, is there.</summary>
    const float NearEnd = 20;

    /// <summary>Rows that wait to be used again.</summary>
    readonly List<SceneObject> idle = [];

    SceneObject? idleRows;

    /// <summary>How far a line must be out of sight before it goes: more than a line, or it would come and go.</summary>
    float threshold;

    /// <summary>The row that the view is on its way to.</summary>
    (int Index, float Speed, float Padding)? destination;

    /// <summary>The first row that exists, and the one after the last.</summary>
    public int itemTypeStart { get; private set; }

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

    /// <summary>The list's end shows, or the view glides there.</summary>
    public bool IsAtEnd => destination is { } goal ? goal.Index == totalCount - 1 : itemTypeEnd == totalCount && Bottom > -NearEnd;

    /// <summary>The list begins at its lower end, like a chat.</summary>
    public bool reverseDirection { get; init; }

    /// <summary>Also with few rows, so that nothing around it moves when others come.</summary>
    public bool TakesAllRoom { get; init; }

    /// <summary>From 0 at the lower end of all rows to 1. It is reckoned from the rows that exist.</summary>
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

    /// <summary>Nobody knows how high the rows are that do not exist yet: until they do, it takes all the room there is.</summary>
    public override float AskedHeight(float width) => !TakesAllRoom && AllExist ? base.AskedHeight(width) : Endless;

    protected override Vector2 VisibleShare => new(1, itemTypeEnd == itemTypeStart ? 1 : Math.Min(1, Box.Height / AllHeight));

    protected Box Rows => Content!.Box;

    bool AllExist => itemTypeStart == 0 && itemTypeEnd == totalCount;

    /// <summary>Cells in a line.</summary>
    int contentConstraintCount => Math.Max(1, Rows.SceneObject.Get<Grid>()?.CellsInLine ?? 1);

    /// <summary>The ends of the content, seen from the view's lower edge.</summary>
    float Bottom => Corner(Rows).Y;

    float Top => Bottom + Rows.Height;

    /// <summary>How much lies beyond the upper edge. Unlike the rest it holds when rows change the view's own height.</summary>
    float Above => Top - Box.Height;

    /// <summary>Of a row on average; in a grid its share of the line.</summary>
    float RowHeight => Math.Max(1, Rows.Height / (itemTypeEnd - itemTypeStart));

    float AllHeight => RowHeight * totalCount;

    /// <summary>Shows the list anew from a row on; a list that begins at its end, up to a row from there.</summary>
    public void RefillCells(int offset = 0) => Refill(reverseDirection ? totalCount - offset : offset, reverseDirection);

    /// <summary>The same from the other end.</summary>
    public void RefillCellsFromEnd(int offset = 0) => Refill(reverseDirection ? offset : totalCount - offset, !reverseDirection);

    /// <summary>Shows what changed in the items, and stays where it is.</summary>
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

    /// <summary>Glides until a row stands at the upper edge, or the list ends.</summary>
    /// <param name="index">The row.</param>
    /// <param name="speed">In design units a second.</param>
    /// <param name="needPadding">Whether it then moves up a little further.</param>
    /// <param name="padding">By so much.</param>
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
        var way = WayTo(goal.Index);
        MoveBy(new(0, Math.Clamp(way, -step, step)));
        Fill();
        Stop(); // what an end of the list gave back
        if (MathF.Abs(way) >= step || !isThere)
            return;
        destination = null;
        ScrollPaddingBottom(goal.Padding);
    }

    /// <summary>Fills a row with an item.</summary>
    protected abstract void ProvideData(SceneObject row, int index);

    /// <summary>Whether an item was the last one that a row was filled with.</summary>
    protected abstract bool HasShown(SceneObject row, int index);

    /// <summary>Shows what changed in the items, and leaves one of them where it is on the screen.</summary>
    /// <param name="index">Where it was in the list. Its row exists.</param>
    /// <param name="newIndex">Where it is now.</param>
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

    /// <summary>Only the list's own ends hold; a list that is smaller than the view stands at the top.</summary>
    protected override Vector2 WayBack(Box content, Vector2 corner)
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

    /// <summary>Adds lines where there is a gap, and takes away those that are far out of sight.</summary>
    void Fill()
    {
        var height = Box.Height;
        if (height <= 0 || totalCount == 0) // it was cleared further down
            return;
        CompleteLines();
        // a list that fits keeps all of its rows: without them the view may be higher, and they would be back, and so on for ever
        while ((!AllExist || Rows.Height > height + threshold)
                && (Bottom < -threshold && RemoveAtEnd() || Top > height + threshold && RemoveAtStart())
            || Bottom > 0 && AddAtEnd() || Top < height && AddAtStart())
        {
        }
    }

    /// <summary>In another window a line has more cells or fewer; whole lines are taken and given.</summary>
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
            // without a size, and so unseen, but awake: a row is soon back
            SceneObject.Add(idleRows = new("Idle", new Box()));
            idleRows.Transform.LocalScale = Vector3.Zero;
        }
        row.SetParent(idleRows);
        (row.Get<BaseItemRenderer>() as IItemRenderer)?.OnDestroyed();
        idle.Add(row);
    }

    /// <summary>The one that has shown this item before, since it may need a while to show another one; else one that is not needed soon.</summary>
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

    /// <summary>The lower edge of a row, seen from the view's.</summary>
    float BottomOf(Box row) => Bottom + row.LocalPosition.Y + row.LocalMin.Y - Rows.LocalMin.Y;

    /// <summary>How far the content must rise to bring a row to the edge at which the list begins.</summary>
    float WayTo(int index)
    {
        if (index < itemTypeStart) // the way is a guess until the row exists
            return Box.Height - Top - (itemTypeStart - index) * RowHeight;
        if (index >= itemTypeEnd)
            return Box.Height - Bottom + (index - itemTypeEnd) * RowHeight;
        var row = Rows.SceneObject.Children[index - itemTypeStart].Box;
        var bottom = BottomOf(row);
        var way = reverseDirection ? -bottom : Box.Height - bottom - row.Height;
        // not beyond the ends of the list
        return Math.Clamp(way, itemTypeStart == 0 ? Math.Min(0, Box.Height - Top) : Math.Min(way, 0), itemTypeEnd == totalCount ? Math.Max(0, -Bottom) : Math.Max(way, 0));
    }
}
