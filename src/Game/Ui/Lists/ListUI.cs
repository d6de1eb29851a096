namespace Pellorin.Ui;

/// <summary>
/// Shows data items as rows, and remembers which one is selected. It stands beside a <see cref="Grid"/>; if it scrolls, its
/// parent is the <see cref="ScrollView"/>. Each item has its place, but only those near the visible part have a row view,
/// which is used again as the list moves.
/// </summary>
/// <param name="itemRenderer">Builds a row; its object carries a <see cref="BaseItemRenderer"/>.</param>
public sealed class ListUI(Func<SceneObject> itemRenderer) : Widget
{
    const float InitializedDelay = 0.1f; // Seconds.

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

    /// <summary>Something in a row was used, such as its button.</summary>
    public event ListEvent.ListCustomEventHandler? CustomEvent
    {
        add => Subscribers.AddOnce(ref customEvent, value);
        remove => Subscribers.Remove(ref customEvent, value);
    }

    /// <summary>A row is about to be selected. The arguments hold the row view, not the item.</summary>
    public event ListEvent.ListItemSelectHandler? OnItemClicked
    {
        add => Subscribers.AddOnce(ref onItemClicked, value);
        remove => Subscribers.Remove(ref onItemClicked, value);
    }

    /// <summary>The rows are in their places, and can be scrolled to.</summary>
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

    /// <summary>Somebody chose a row.</summary>
    public event ListEvent.ListEventHandler? Change
    {
        add => Subscribers.AddOnce(ref change, value);
        remove => Subscribers.Remove(ref change, value);
    }

    /// <summary>
    /// The visible part, half a cell wider on every side. It is measured in the list's own space, since a screen that opens
    /// or moves has no size or place of its own yet.
    /// </summary>
    internal ClipRectangle scrollRect { get; private set; }

    ScrollView? Scroll => SceneObject.Parent?.Get<ScrollView>();

    Vector2 CellSize => Get<Grid>()!.CellSize;

    /// <summary>
    /// The items, as the caller's own list. Set it again to show what changed in it; another one is shown from its beginning.
    /// </summary>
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

    /// <summary>-1: none. To set it selects without a <see cref="Change"/>.</summary>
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

    /// <summary>Shows another item in a place. The other rows stay, while a change of <see cref="data"/> leaves all empty for a frame.</summary>
    public void Replace(int index, object item)
    {
        _data![index] = item;
        var placeHolder = placeHolders[index];
        if (!placeHolder.visible)
            return;
        placeHolder.SetVisible(false);
        placeHolder.SetVisible(true);
    }

    /// <summary>Puts all rows away.</summary>
    /// <param name="clearData">Also empties the caller's list.</param>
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

    /// <summary>Looks anew which rows are visible, after a screen has moved into its place.</summary>
    /// <param name="timeout">Seconds.</param>
    public void SetVisibilityForScrollableItems(float timeout)
    {
        CancelDelay(InvokeUpdateVisibilityItems);
        Delay(InvokeUpdateVisibilityItems, timeout);
    }

    /// <summary>The view of a row, if it has one at present.</summary>
    public BaseItemRenderer? GetRenderer(int index) => placeHolders[index].itemRenderer;

    /// <summary>Selects a row.</summary>
    public void ItemClicked(int index, bool dispatchChangeEvent)
    {
        onItemClicked.Raise(handler => handler(this, new(index, GetRenderer(index))));
        Select(index);
        if (dispatchChangeEvent)
            change.Raise(handler => handler(this, new(selectedIndex, selectedItem)));
    }

    public void DispatchCustomEvent(int selectedIndex, object? selectedItem, object? data) =>
        customEvent.Raise(handler => handler(this, new(selectedIndex, selectedItem, data)));

    /// <summary>Brings a row to the middle of the view.</summary>
    public void scrollTo(int index, float duration, float delay)
    {
        if (FindScrollTarget(index, cellsBelow: 0.5f) is not { } target)
            return;
        App.Tweens.Value(SceneObject, Scroll!.HorizontalPosition, target.X, UpdateHorizontalScrollPosition, duration, delay: delay);
        App.Tweens.Value(SceneObject, Scroll.VerticalPosition, target.Y, UpdateVerticalScrollPosition, duration, delay: delay);
    }

    /// <summary>Like <see cref="scrollTo"/>, but only up or down, and half a row further.</summary>
    public void verticalScrollItemToMiddle(int index, float duration, float delay)
    {
        if (FindScrollTarget(index, cellsBelow: 1) is { } target)
            App.Tweens.Value(SceneObject, Scroll!.VerticalPosition, target.Y, UpdateVerticalScrollPosition, duration, delay: delay);
    }

    /// <param name="value">0 is the left end, 1 the right one.</param>
    public void UpdateHorizontalScrollPosition(float value) => Scroll?.HorizontalPosition = value;

    /// <param name="value">0 is the lower end, 1 the upper one.</param>
    public void UpdateVerticalScrollPosition(float value) => Scroll?.VerticalPosition = value;

    /// <summary>Gives a place its row view.</summary>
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

    /// <summary>Puts a row view away until another place needs one.</summary>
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

    /// <param name="cellsBelow">How much of the row lies below the point that counts.</param>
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
        // between the middles of the first and the last row
        var way = Vector2.Max(Box.ActualSize - CellSize, Vector2.One);
        return Vector2.Clamp((middle - CellSize * cellsBelow) / way, Vector2.Zero, Vector2.One);
    }

    /// <summary>All lists share it.</summary>
    SceneObject FindPoolContainer()
    {
        const string Name = "_list_pool_container";
        poolContainer = App.Scenes.FindByName(Name);
        if (poolContainer == null)
            SceneObject.Scene!.Add(poolContainer = new(Name));
        return poolContainer;
    }
}
