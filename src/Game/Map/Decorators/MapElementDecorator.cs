namespace Pellorin.Map;

/// <summary>Shows a thing on the map: a skeleton that follows what happens to its owner.</summary>
public abstract class MapElementDecorator : DravelObject
{
    Vector3 _reservedScale, _reservedPosition;

    /// <summary>Set by the template.</summary>
    public MapElement owner { get; set; } = null!;

    public FixedSkeletonAnimation? skeletonAnimation { get; set; }

    /// <summary>Where it stands when nothing shakes it.</summary>
    public Vector3 reservedPosition
    {
        get => _reservedPosition != default ? _reservedPosition : _reservedPosition = Transform.Position;
        set => _reservedPosition = value;
    }

    public Vector3 reservedScale => _reservedScale != default ? _reservedScale : _reservedScale = Transform.LocalScale;

    public bool flipped => owner.variation % 10 == 1;

    /// <summary>
    /// The order on the map's diagonal, from back to front, sixteen steps for a unit of the world. What stands higher on the
    /// screen comes first.
    /// </summary>
    protected int Diagonal => (int)((Transform.Position.X - Transform.Position.Z) * 16);

    protected override void OnStarted()
    {
        AddOwnerListeners();
        Refresh();
        _reservedScale = Transform.LocalScale;
        _reservedPosition = Transform.Position;
    }

    protected virtual void AddOwnerListeners() => owner.Selected += Building_SelectHandler;

    protected virtual void RemoveOwnerListeners() => owner.Selected -= Building_SelectHandler;

    public virtual void Refresh()
    {
        SetSortOrder(owner.isStationary);
        Resize();
        Flip();
    }

    /// <param name="isLong">It is lifted, to be moved.</param>
    protected virtual void Select(bool isSelected, bool isLong)
    {
        if (owner.assetRules is { movable: true })
            SetSortOrder(isSelected && isLong);
    }

    /// <summary>Answers a tap.</summary>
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

    /// <summary>A skin that the drawing does not have leaves the old one, and the answer is false.</summary>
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

    /// <param name="displaced">Above all that stands: it is being moved.</param>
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
