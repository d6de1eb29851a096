namespace Pellorin.Map;

/// <summary>Displays an element of the city's map, such as a building or a ship, with an animated drawing.</summary>
public abstract class MapElementDecorator : DravelObject
{
    Vector3? _reservedScale, _reservedPosition;

    /// <summary>The map element that this component displays.</summary>
    /// <remarks>It is set by the template that creates both.</remarks>
    public MapElement owner { get; set; } = null!;

    public FixedSkeletonAnimation? skeletonAnimation { get; set; }

    /// <summary>The normal position of the map element, to which it returns after an animation has moved it.</summary>
    public Vector3 reservedPosition
    {
        get => _reservedPosition ??= Transform.Position;
        set => _reservedPosition = value;
    }

    public Vector3 reservedScale => _reservedScale ??= Transform.LocalScale;

    public bool flipped => owner.variation % 10 == 1;

    /// <summary>The drawing order that follows from the element's position on the map.</summary>
    /// <remarks>
    /// It has 16 steps for each world unit. Elements that are lower on the screen have a higher value and appear in front.
    /// </remarks>
    protected int Diagonal => (int)((Transform.Position.X - Transform.Position.Z) * 16);

    protected override void OnStarted()
    {
        AddOwnerListeners();
        Refresh();
    }

    protected virtual void AddOwnerListeners() => owner.Selected += Building_SelectHandler;

    protected virtual void RemoveOwnerListeners() => owner.Selected -= Building_SelectHandler;

    public virtual void Refresh()
    {
        SetSortOrder(owner.isStationary);
        Resize();
        Flip();
    }

    /// <summary>Updates the drawing order of the map element when the player selects or deselects it.</summary>
    /// <param name="isLong">Whether the player has lifted the element with a long press in order to move it.</param>
    protected virtual void Select(bool isSelected, bool isLong)
    {
        if (owner.assetRules is { movable: true })
            SetSortOrder(isSelected && isLong);
    }

    /// <summary>Lets the map element bounce for a moment, as a reaction to a tap.</summary>
    public virtual void Punch()
    {
        ResetTransform();
        App.Tweens.StopPunches(SceneObject);
        App.Tweens.PunchPosition(SceneObject, new(0, 0.05f, 0), 0.5f);
        App.Tweens.PunchScale(SceneObject, new(0.1f, 0.1f, 0), 0.5f);
    }

    protected virtual void Building_VariationChangeHandler(MapElement sender, BuildingEvent.VariationChangeEventArgs args)
    {
        owner.variation = args.variation;
        Flip();
    }

    protected virtual void Flip()
    {
        if (skeletonAnimation?.Skeleton is { } skeleton && owner.assetRules is { rotatable: true })
            skeleton.ScaleX = flipped ? -1 : 1;
    }

    protected virtual void Resize()
    {
    }

    /// <summary>Switches to another skin of the drawing, and returns whether the drawing has a skin of that name.</summary>
    /// <remarks>If there is no such skin, the drawing keeps its current one.</remarks>
    public virtual bool ChangeSkin(string skinName)
    {
        if (skeletonAnimation?.Skeleton is not { } skeleton)
            return false;
        if (skeleton.Skin == skinName)
            return true;
        if (!skeleton.SetSkin(skinName))
            return false;
        skeleton.SetToSetupPose();
        return true;
    }

    /// <summary>
    /// Sets the drawing order of the element according to its position and type. While the player is moving the element, it appears in
    /// front of all others.
    /// </summary>
    /// <param name="displaced">Whether the player is moving the element.</param>
    protected virtual void SetSortOrder(bool displaced)
    {
        var rules = owner.assetRules;
        SetSortOrder(displaced ? SortingLayer.Displaced : SortingLayer.Map,
            Diagonal - (rules is { isFloor: true } ? 23 : 0) + (rules is { isTopFloor: true } ? 7 : 0) + (owner.buildingData?.X ?? 0) % 2);
    }

    protected void SetSortOrder(SortingLayer layer, int order)
    {
        if (skeletonAnimation != null)
            (skeletonAnimation.Layer, skeletonAnimation.Order) = (layer, order);
    }

    public void ChangeOwner(MapElement newOwner)
    {
        RemoveOwnerListeners();
        owner = newOwner;
        AddOwnerListeners();
    }

    public void ResetTransform() => (Transform.Position, Transform.LocalScale) = (reservedPosition, reservedScale);

    protected override void OnDestroyed() => RemoveOwnerListeners();

    void Building_SelectHandler(MapElement sender, BuildingEvent.SelectEventArgs args) => Select(args.isSelected, args.isLong);
}
