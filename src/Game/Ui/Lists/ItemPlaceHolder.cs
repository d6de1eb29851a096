namespace Pellorin.Ui;

/// <summary>The slot of a data item in a list. It has a row only while it is in or near the visible part of the list.</summary>
public sealed class ItemPlaceHolder : Widget
{
    /// <summary>The distance from the visible part of the list, in design units, within which a slot has a row.</summary>
    const int visibilityThreshold = 500;

    /// <summary>The unused slots, which all lists share.</summary>
    static readonly Stack<ItemPlaceHolder> pool = [];
    static SceneObject? poolContainer;

    BaseItemRenderer.States state;

    public event ListEvent.ListItemPlaceHolderStateChangeHandler? OnStateChanged;

    public int index { get; internal set; }
    public ListUI owner { get; internal set; } = null!;
    public BaseItemRenderer? itemRenderer { get; private set; }
    public bool visible { get; private set; }

    /// <summary>The state of the item, such as selected. The slot stores it, because rows are reused for other items.</summary>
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

    /// <summary>Returns an unused slot, or creates a slot if there is none.</summary>
    /// <remarks>
    /// A list that is not yet in a scene always gets a new slot, because an unused slot has been in a scene and cannot be added to an
    /// unfinished object tree.
    /// </remarks>
    public static ItemPlaceHolder Instantiate(string name, SceneObject list)
    {
        while (list.Scene != null && pool.TryPop(out var idle))
        {
            // The slot was destroyed with an earlier session.
            if (idle.IsDestroyed)
                continue;
            idle.SceneObject.Name = name;
            return idle;
        }
        return new SceneObject(name, new Box()).Add(new ItemPlaceHolder());
    }

    /// <summary>Puts a slot away, so that another list can reuse it.</summary>
    public static void Destroy(ItemPlaceHolder placeHolder)
    {
        placeHolder.currentState = BaseItemRenderer.States.normal;
        pool.Push(placeHolder);
        placeHolder.SceneObject.SetParent(poolContainer.Alive() ?? MakePoolContainer());
    }

    /// <summary>Creates or removes the slot's row, depending on whether the slot is near the visible part of the list.</summary>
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

    /// <summary>Returns the distance from a coordinate to a range. The distance is 0 or negative within the range.</summary>
    static float Distance(float place, float from, float to) => Math.Max(from - place, place - to);

    static SceneObject MakePoolContainer()
    {
        poolContainer = new("_placeholders_pool_container", active: false);
        App.Scenes.Keep(poolContainer);
        if (GameManager.instance is { } game)
            game.OnGameRestarted += poolContainer.Destroy;
        return poolContainer;
    }
}
