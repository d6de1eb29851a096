namespace Pellorin.Ui;

/// <summary>The slot of a data item in a list, which reserves the position of the item's row.</summary>
/// <remarks>The slot has a row only while it is in or near the visible part of the list.</remarks>
public sealed class ItemPlaceHolder : Widget
{
    /// <summary>The distance from the visible part of a list, in design units, within which rows are created.</summary>
    const int visibilityThreshold = 500;

    /// <summary>The unused slots, which any list can reuse.</summary>
    static readonly Stack<ItemPlaceHolder> pool = [];
    static SceneObject? poolContainer;

    BaseItemRenderer.States state;

    static ItemPlaceHolder() => Scenes.Replaced += () =>
    {
        pool.Clear();
        poolContainer?.Destroy();
        poolContainer = null;
    };

    public event ListEvent.ListItemPlaceHolderStateChangeHandler? OnStateChanged;

    public int index { get; internal set; }
    public ListUI owner { get; internal set; } = null!;
    public BaseItemRenderer? itemRenderer { get; private set; }
    public bool visible { get; private set; }

    /// <summary>The state of the item in this slot, such as selected.</summary>
    /// <remarks>The slot stores the state, because rows are reused for other items.</remarks>
    public BaseItemRenderer.States currentState
    {
        get => state;
        set
        {
            if (state == value)
                return;
            var args = new ListEvent.ListItemStateChangeArgs(state, value);
            state = value;
            OnStateChanged.Raise(handler => handler(this, args));
        }
    }

    /// <summary>Returns a slot with the given name for the given list, and reuses an unused slot if possible.</summary>
    /// <remarks>
    /// A list that is not yet in a scene always gets a new slot, because an unused slot has been in a scene and cannot be added to an
    /// unfinished object tree.
    /// </remarks>
    public static ItemPlaceHolder Instantiate(string name, SceneObject list)
    {
        while (list.Scene != null && pool.TryPop(out var idle))
        {
            // A list that receives items after it was destroyed returns destroyed slots to the pool.
            if (idle.IsDestroyed)
                continue;
            idle.SceneObject.Name = name;
            return idle;
        }
        return new SceneObject(name, new Box()).Add(new ItemPlaceHolder());
    }

    /// <summary>Removes a slot from its list and keeps it, so that another list can reuse it.</summary>
    public static void Destroy(ItemPlaceHolder placeHolder)
    {
        placeHolder.currentState = BaseItemRenderer.States.normal;
        pool.Push(placeHolder);
        placeHolder.SceneObject.SetParent(poolContainer.Alive() ?? MakePoolContainer());
    }

    /// <summary>Creates the slot's row if the slot is near the visible part of the list, and removes the row otherwise.</summary>
    public void UpdateVisiblity()
    {
        var (place, area) = (Box.LocalPosition, owner.scrollRect);
        var (beside, above) = (Distance(place.X, area.Left, area.Right), Distance(place.Y, area.Bottom, area.Top));
        SetVisible(beside <= 0 && above <= visibilityThreshold || above <= 0 && beside <= visibilityThreshold);
    }

    public void SetVisible(bool value)
    {
        if (visible == value)
            return;
        visible = value;
        if (value)
            itemRenderer = owner.InstantiateItem(this);
        else
        {
            owner.DestroyItem(itemRenderer);
            itemRenderer = null;
        }
    }

    /// <summary>Returns the distance from a coordinate to a range, which is 0 or negative if the coordinate is within the range.</summary>
    static float Distance(float place, float from, float to) => Math.Max(from - place, place - to);

    static SceneObject MakePoolContainer()
    {
        poolContainer = new("_placeholders_pool_container", active: false);
        App.Scenes.Keep(poolContainer);
        return poolContainer;
    }
}
