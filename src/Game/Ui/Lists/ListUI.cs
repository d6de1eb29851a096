namespace Pellorin.Ui;

/// <summary>A list that displays data items as rows, of which one can be selected.</summary>
/// <remarks>
/// Only items in or near the visible part of the list have a row. The object also needs a <see cref="Grid"/>. In a scrolling list, its
/// parent is the <see cref="ScrollView"/>. Each item has a slot of its own, while rows are reused as the list scrolls.
/// </remarks>
/// <param name="itemRenderer">Builds a row. The row's object must have a <see cref="BaseItemRenderer"/>.</param>
public sealed class ListUI(Func<SceneObject> itemRenderer) : Widget
{
    // The delay in seconds between the creation of the rows and the event that reports it.
    const float InitializedDelay = 0.1f;

    readonly List<ItemPlaceHolder> placeHolders = [];
    readonly Queue<BaseItemRenderer> itemPool = [];
    SceneObject? poolContainer;
    IList<object>? _data;
    int _selectedIndex = -1;
    object? _selectedItem;

    ListEvent.ListCustomEventHandler? customEvent;
    ListEvent.ListItemSelectHandler? onItemClicked;
    ListEvent.InitializeCompeleted? initializeCompeleted;
    ListEvent.ListItemPlaceHolderStateChangeHandler? listItemsStateChange;
    ListEvent.ListEventHandler? change;

    /// <summary>Raised when the player uses a control inside a row, such as a button.</summary>
    public event ListEvent.ListCustomEventHandler? CustomEvent
    {
        add => Subscribers.AddOnce(ref customEvent, value);
        remove => Subscribers.Remove(ref customEvent, value);
    }

    /// <summary>Raised when the player clicks a row or code selects it, before the selection changes.</summary>
    /// <remarks>The arguments contain the row's component instead of its item.</remarks>
    public event ListEvent.ListItemSelectHandler? OnItemClicked
    {
        add => Subscribers.AddOnce(ref onItemClicked, value);
        remove => Subscribers.Remove(ref onItemClicked, value);
    }

    /// <summary>Raised when the rows are in their positions, so that the caller can scroll to a row.</summary>
    public event ListEvent.InitializeCompeleted? InitializeCompeleted
    {
        add => Subscribers.AddOnce(ref initializeCompeleted, value);
        remove => Subscribers.Remove(ref initializeCompeleted, value);
    }

    public event ListEvent.ListItemPlaceHolderStateChangeHandler? ListItemsStateChange
    {
        add => Subscribers.AddOnce(ref listItemsStateChange, value);
        remove => Subscribers.Remove(ref listItemsStateChange, value);
    }

    /// <summary>Raised when the player has selected a row, but not when code has set the selection.</summary>
    public event ListEvent.ListEventHandler? Change
    {
        add => Subscribers.AddOnce(ref change, value);
        remove => Subscribers.Remove(ref change, value);
    }

    /// <summary>The visible part of the list, extended by half a cell on every side.</summary>
    /// <remarks>
    /// The rectangle uses the list's own coordinates, because a screen that is still opening or moving has no final size or position.
    /// </remarks>
    internal ClipRectangle scrollRect { get; private set; }

    ScrollView? Scroll => SceneObject.Parent?.Get<ScrollView>();

    Vector2 CellSize => Get<Grid>()!.CellSize;

    /// <summary>The data items that the list displays.</summary>
    /// <remarks>
    /// The list uses the caller's own collection. Assign the same collection again after changing it. A different collection is displayed
    /// from its start.
    /// </remarks>
    public IList<object>? data
    {
        get => _data;
        set
        {
            Invalidate(clearData: false);
            var isNew = _data != value;
            _data = value;
            if (value == null)
                return;
            Validate(value);
            if (isNew)
                Scroll?.MoveToStart();
        }
    }

    /// <summary>The index of the selected item, or -1 if no item is selected.</summary>
    /// <remarks>Setting the index does not raise <see cref="Change"/>.</remarks>
    public int selectedIndex
    {
        get => _selectedIndex;
        set
        {
            if (_selectedIndex == value)
                return;
            if (value >= 0)
                ItemClicked(value, dispatchChangeEvent: false);
            else
                Select(-1);
        }
    }

    public object? selectedItem
    {
        get => _selectedItem;
        set => selectedIndex = value == null || _data == null ? -1 : _data.IndexOf(value);
    }

    /// <summary>Replaces the item at the given index and updates only its row.</summary>
    /// <remarks>Assigning <see cref="data"/> instead would remove all rows for a frame.</remarks>
    public void Replace(int index, object item)
    {
        _data![index] = item;
        var placeHolder = placeHolders[index];
        if (!placeHolder.visible)
            return;
        placeHolder.SetVisible(false);
        placeHolder.SetVisible(true);
    }

    /// <summary>Displays the current state of the same items, and keeps the scroll position.</summary>
    /// <remarks>If the number of items has changed, the list is displayed from its start.</remarks>
    public void Update(IList<object> items)
    {
        if (_data?.Count != items.Count)
        {
            data = items;
            return;
        }
        for (var i = 0; i < items.Count; i++)
            Replace(i, items[i]);
    }

    /// <summary>
    /// Removes all rows and clears the selection. If <paramref name="clearData"/> is true, also empties the caller's collection of data
    /// items.
    /// </summary>
    public void Invalidate(bool clearData)
    {
        CancelDelay(InvokeUpdateVisibilityItems);
        CancelDelay(InvokeInitialzedEvent);
        App.Tweens.Stop(SceneObject);
        if (Scroll is { } scroll)
            scroll.Moved -= Scroll_MovedHandler;
        foreach (var placeHolder in placeHolders)
        {
            placeHolder.SetVisible(false);
            placeHolder.OnStateChanged -= PlaceHolder_StateChangedHandler;
            ItemPlaceHolder.Destroy(placeHolder);
        }
        placeHolders.Clear();
        (_selectedIndex, _selectedItem) = (-1, null);
        if (!clearData)
            return;
        _data?.Clear();
        _data = null;
    }

    /// <summary>Updates which rows are visible, after the given delay in seconds.</summary>
    /// <remarks>Call this method when the screen around the list moves, with the time until the screen is in its position.</remarks>
    public void SetVisibilityForScrollableItems(float timeout)
    {
        CancelDelay(InvokeUpdateVisibilityItems);
        Delay(InvokeUpdateVisibilityItems, timeout);
    }

    /// <summary>Returns the row of the item at the given index, or null if the item is out of view and has no row.</summary>
    public BaseItemRenderer? GetRenderer(int index) => placeHolders[index].itemRenderer;

    /// <summary>Selects the item at the given index.</summary>
    /// <param name="dispatchChangeEvent">Whether to raise <see cref="Change"/>, as after a click of the player.</param>
    public void ItemClicked(int index, bool dispatchChangeEvent)
    {
        onItemClicked.Raise(handler => handler(this, new(index, GetRenderer(index))));
        Select(index);
        if (dispatchChangeEvent)
            change.Raise(handler => handler(this, new(selectedIndex, selectedItem)));
    }

    public void DispatchCustomEvent(int selectedIndex, object? selectedItem, object? data) =>
        customEvent.Raise(handler => handler(this, new(selectedIndex, selectedItem, data)));

    /// <summary>Scrolls the row at the given index into view, with a duration and a delay in seconds.</summary>
    /// <remarks>The first row stops at the start of the view, the last row at its end, and other rows in between.</remarks>
    public void scrollTo(int index, float duration, float delay)
    {
        if (FindScrollTarget(index, cellsBelow: 0.5f) is not { } target)
            return;
        App.Tweens.Value(SceneObject, Scroll!.HorizontalPosition, target.X, UpdateHorizontalScrollPosition, duration, delay: delay);
        App.Tweens.Value(SceneObject, Scroll.VerticalPosition, target.Y, UpdateVerticalScrollPosition, duration, delay: delay);
    }

    /// <summary>
    /// Scrolls vertically to bring the row at the given index into view, but not always to the middle, with a duration and a delay in
    /// seconds.
    /// </summary>
    /// <remarks>The list scrolls up to half a row further than with <see cref="scrollTo"/>.</remarks>
    public void verticalScrollItemToMiddle(int index, float duration, float delay)
    {
        if (FindScrollTarget(index, cellsBelow: 1) is { } target)
            App.Tweens.Value(SceneObject, Scroll!.VerticalPosition, target.Y, UpdateVerticalScrollPosition, duration, delay: delay);
    }

    /// <summary>Sets the horizontal scroll position, from 0 at the left end of the list to 1 at the right end.</summary>
    public void UpdateHorizontalScrollPosition(float value) => Scroll?.HorizontalPosition = value;

    /// <summary>Sets the vertical scroll position, from 0 at the lower end of the list to 1 at the upper end.</summary>
    public void UpdateVerticalScrollPosition(float value) => Scroll?.VerticalPosition = value;

    /// <summary>Returns a row that displays the item of the given slot, and reuses an unused row if possible.</summary>
    internal BaseItemRenderer InstantiateItem(ItemPlaceHolder placeHolder)
    {
        if (!itemPool.TryDequeue(out var row))
        {
            row = itemRenderer().Get<BaseItemRenderer>() ?? throw new InvalidOperationException($"The rows of {this} have no renderer.");
            row.owner = this;
        }
        row.SceneObject.SetParent(placeHolder.SceneObject);
        row.placeHolder = placeHolder;
        row.SetData(_data![placeHolder.index]);
        return row;
    }

    /// <summary>Removes a row from its slot and keeps it, so that another slot can reuse it.</summary>
    internal void DestroyItem(BaseItemRenderer? row)
    {
        if (row == null)
            return;
        row.SceneObject.SetParent(poolContainer.Alive() ?? FindPoolContainer());
        row.placeHolder = null;
        itemPool.Enqueue(row);
        ((IItemRenderer)row).OnDestroyed();
    }

    protected override void OnDestroyed()
    {
        foreach (var row in itemPool)
            row.SceneObject.Destroy();
    }

    void Validate(IList<object> items)
    {
        for (var i = 0; i < items.Count; i++)
        {
            var placeHolder = ItemPlaceHolder.Instantiate("item_" + i, SceneObject);
            placeHolder.OnStateChanged += PlaceHolder_StateChangedHandler;
            (placeHolder.index, placeHolder.owner) = (i, this);
            placeHolder.SceneObject.SetParent(SceneObject);
            placeHolders.Add(placeHolder);
        }
        if (Scroll is { } scroll)
            scroll.Moved += Scroll_MovedHandler;
        SetVisibilityForScrollableItems(0);
    }

    void InvokeUpdateVisibilityItems()
    {
        if (placeHolders.Count == 0)
            return;
        UpdateVisibility();
        Delay(InvokeInitialzedEvent, InitializedDelay);
    }

    void InvokeInitialzedEvent() => initializeCompeleted.Raise(handler => handler(this));

    void Scroll_MovedHandler(Vector2 position) => UpdateVisibility();

    void UpdateVisibility()
    {
        var scroll = Scroll;
        if (scroll != null)
            ResetClipRect(scroll);
        foreach (var placeHolder in placeHolders)
            if (scroll != null)
                placeHolder.UpdateVisiblity();
            else
                placeHolder.SetVisible(true);
    }

    void ResetClipRect(ScrollView scroll)
    {
        var place = new Vector2(Box.LocalPosition.X, Box.LocalPosition.Y);
        var min = scroll.Box.LocalMin - place - CellSize / 2;
        var max = min + scroll.Box.ActualSize + CellSize;
        scrollRect = new(min.X, min.Y, max.X, max.Y);
    }

    void Select(int index)
    {
        foreach (var placeHolder in placeHolders)
            placeHolder.currentState = BaseItemRenderer.States.normal;
        if (index >= 0)
            placeHolders[index].currentState = BaseItemRenderer.States.selected;
        (_selectedIndex, _selectedItem) = (index, index < 0 ? null : _data![index]);
    }

    void PlaceHolder_StateChangedHandler(ItemPlaceHolder sender, ListEvent.ListItemStateChangeArgs args) =>
        listItemsStateChange.Raise(handler => handler(sender, args));

    /// <summary>
    /// Returns the scroll position, from 0 to 1 on each axis, that brings the row at the given index into view, or null if the list is
    /// empty or cannot scroll.
    /// </summary>
    /// <param name="cellsBelow">
    /// The distance from the middle of the row down to the point that is scrolled into view, as a multiple of the cell size.
    /// </param>
    Vector2? FindScrollTarget(int index, float cellsBelow)
    {
        if (Scroll == null)
            return null;
        if (placeHolders.Count == 0)
        {
            Qeltlogger.LogWarning("ScrollTo when list is empty");
            return null;
        }
        var row = placeHolders[Math.Max(0, index)].Box;
        var middle = new Vector2(row.LocalPosition.X, row.LocalPosition.Y) - Box.LocalMin;
        // The distance between the middle of the first row and the middle of the last row.
        var way = Vector2.Max(Box.ActualSize - CellSize, Vector2.One);
        return Vector2.Clamp((middle - CellSize * cellsBelow) / way, Vector2.Zero, Vector2.One);
    }

    /// <summary>Returns the scene object that holds the unused rows of all lists, and creates it if necessary.</summary>
    SceneObject FindPoolContainer()
    {
        const string Name = "_list_pool_container";
        poolContainer = App.Scenes.FindByName(Name);
        if (poolContainer == null)
            SceneObject.Scene!.Add(poolContainer = new(Name));
        return poolContainer;
    }
}
