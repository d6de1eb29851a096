namespace Pellorin.Ui;

/// <summary>The place of one data item in a list. It has a row view only while it is near the visible part.</summary>
public sealed class ItemPlaceHolder : Widget
{
    /// <summary>How far beyond the visible part a place still has a view, in design units.</summary>
    const int visibilityThreshold = 500;

    /// <summary>Idle places of all lists.</summary>
    static readonly Stack<ItemPlaceHolder> pool = [];
    static SceneObject? poolContainer;

    BaseItemRenderer.States state;

    public event ListEvent.ListItemPlaceHolderStateChangeHandler? OnStateChanged;

    public int index { get; internal set; }
    public ListUI owner { get; internal set; } = null!;
    public BaseItemRenderer? itemRenderer { get; private set; }
    public bool visible { get; private set; }

    /// <summary>It belongs to the place, since row views come and go.</summary>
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

    /// <summary>Idle places have lived in a scene, and cannot go into a tree that is not finished.</summary>
    public static ItemPlaceHolder Instantiate(string name, SceneObject list)
    {
        while (list.Scene != null && pool.TryPop(out var idle))
        {
            if (idle.IsDestroyed) // with an earlier session
                continue;
            idle.SceneObject.Name = name;
            return idle;
        }
        return new SceneObject(name, new Box()).Add(new ItemPlaceHolder());
    }

    /// <summary>Keeps a place for the next list.</summary>
    public static void Destroy(ItemPlaceHolder placeHolder)
    {
        placeHolder.currentState = BaseItemRenderer.States.normal;
        pool.Push(placeHolder);
        placeHolder.SceneObject.SetParent(poolContainer.Alive() ?? MakePoolContainer());
    }

    /// <summary>Looks whether the place is near the visible part: beside, above or below it.</summary>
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

    /// <summary>Below 0 within the range.</summary>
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
