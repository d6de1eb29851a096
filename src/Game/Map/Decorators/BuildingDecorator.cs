using static Pellorin.Buildings.Building;

namespace Pellorin.Map;

/// <summary>Displays a building in the city.</summary>
/// <remarks>
/// The building is half transparent during construction, and almost invisible while the player lays floors. Its skin depends on where it
/// stands.
/// </remarks>
public partial class BuildingDecorator : MapElementDecorator
{
    const float floorEditModeAlpha = 0.1f;
    const float underconstructionAlpha = 0.5f;
    const float FadeSeconds = 0.5f;

    /// <summary>Whether the ground around the building glows while the building is selected.</summary>
    protected bool hasSelectGlow;

    public Building? building => owner as Building;

    /// <summary>Whether the building stands on land that the player has not bought and opened yet.</summary>
    public bool isOnSpace => building?.buildingData is { } data && _tileManager2.CheckIfOutOfPlatform(new(data.X, data.Y));

    protected override void OnStarted()
    {
        ShowDrawing();
        base.OnStarted();
        UpdateSkelSkinWithRemainderAndCorner();
        if (NetworkManager.instance is { } network)
            network.EventAdded += _networkManager_EventAdded;
        OnEditModeFloorChange += Building_OnEditModeFloorChange;
        if (owner.assetRules is { floatable: true })
            _sceneManager.OnMapElementInitilized += SceneManager_MapElementInitilizedHandler;
        if (skeletonAnimation != null && owner.assetRules is { animationDisabled: true })
            skeletonAnimation.AnimationFrameSkipRatioCalculator = static () => int.MaxValue;
        else if (owner is Decorative)
            skeletonAnimation?.SetAnimation("idle", true);
    }

    /// <summary>Loads the drawing for the building's type, unless the template has already set a drawing.</summary>
    /// <remarks>Many building types share a template, so their drawing is not known earlier.</remarks>
    protected void ShowDrawing()
    {
        if (skeletonAnimation is { Data: null })
            skeletonAnimation.Data = ResourceManager.GetSkeleton(owner.typeString, ResourceManager.SkeletonType.map);
    }

    protected override void AddOwnerListeners()
    {
        base.AddOwnerListeners();
        if (building == null)
            return;
        building.StateChanged += Building_StateChangedHandler;
        if (building.assetRules is { movable: true })
            building.Move += Building_MoveHandler;
        building.VariationChange += Building_VariationChangeHandler;
    }

    protected override void RemoveOwnerListeners()
    {
        base.RemoveOwnerListeners();
        if (building == null)
            return;
        building.StateChanged -= Building_StateChangedHandler;
        building.Move -= Building_MoveHandler;
        building.VariationChange -= Building_VariationChangeHandler;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (NetworkManager.instance is { } network)
            network.EventAdded -= _networkManager_EventAdded;
        OnEditModeFloorChange -= Building_OnEditModeFloorChange;
        SceneManager.instance?.OnMapElementInitilized -= SceneManager_MapElementInitilizedHandler;
    }

    public override void Refresh()
    {
        if (building != null)
            ChangeState(building.state, State.none);
        base.Refresh();
    }

    public override void Punch()
    {
        if (building is not { state: State.preview })
            base.Punch();
    }

    /// <summary>Shows a glow around the building while it is selected.</summary>
    /// <remarks>All buildings share one glow, so a building hides it only if it was the last to show it.</remarks>
    protected override void Select(bool isSelected, bool isLong)
    {
        base.Select(isSelected, isLong);
        if (isLong || !hasSelectGlow
            || ResourceManager.InstantiatePrefab("_SelectGlowPrefab", ResourceManager.PrefabType.buildings, poolable: true)
            ?.Get<SelectGlowDecorator>() is not { } selectGlow)
            return;
        if (isSelected && !AppController.MAP_VISIT)
        {
            selectGlow.SceneObject.Active = true;
            selectGlow.ChangeOwner(owner);
            SceneObject.Add(selectGlow.SceneObject);
            selectGlow.Refresh(SelectGlowDecorator.AnimationType.select);
        }
        else if (selectGlow.SceneObject.Parent == SceneObject)
            selectGlow.SceneObject.Active = false;
    }

    protected override void Flip()
    {
        base.Flip();
        if (owner.assetRules is { reactToCorner: true })
            UpdateSkelSkinWithRemainderAndCorner();
    }

    protected override void SetSortOrder(bool displaced)
    {
        base.SetSortOrder(displaced);
        if (owner.assetRules is { isFloor: true } && isOnSpace)
            SetSortOrder(SortingLayer.Map, Diagonal - 51);
    }

    /// <summary>Updates the building's drawing order and skin while the player moves the building.</summary>
    /// <param name="grids">For each tile below the building, whether the building may stand there.</param>
    protected virtual void Move(Vector3 position, bool isBegin, bool isEnd, List<bool> grids)
    {
        if (owner.assetRules is { movable: true })
            SetSortOrder(displaced: !isEnd);
        reservedPosition = position;
        UpdateSkelSkinWithRemainderAndCorner();
    }

    protected virtual void ChangeState(State newState, State oldState)
    {
        // Do nothing for an upgraded animal home, because BodyDecorator plays another animation for it.
        if (building == null || building is { assetRules.isAnimal: true, level: > 1 })
            return;
        App.Tweens.Stop(SceneObject);
        var isFinished = oldState == State.underConstruction && newState != State.underConstruction;
        if (isFinished)
            App.Tweens.Value(SceneObject, 0.5f, 1, SetSkeletonGreen, FadeSeconds);
        else
            SetSkeletonGreen(newState == State.underConstruction ? 0.5f : 1);
        if (isFinished && !EDIT_MODE_FLOOR)
            App.Tweens.Value(SceneObject, underconstructionAlpha, 1, SetSkeletonAlpha, FadeSeconds);
        else
            SetSkeletonAlpha(GetProperSkeletonAlphaBasedOnState(newState, EDIT_MODE_FLOOR));
    }

    protected float GetProperSkeletonAlphaBasedOnState(State state, bool editModeFloor) =>
        editModeFloor ? owner.assetRules is { isFloor: true } ? 1 : floorEditModeAlpha
        : state == State.underConstruction ? underconstructionAlpha : 1;

    protected virtual void Building_OnEditModeFloorChange(BuildingEvent.EditModeFloorEventArgs args)
    {
        if (building == null || skeletonAnimation?.Skeleton is not { } skeleton || owner.assetRules is { isFloor: true })
            return;
        App.Tweens.Stop(SceneObject);
        SetSkeletonAlpha(GetProperSkeletonAlphaBasedOnState(building.state, args.editModeFloor));
        if (building.type == MapElement.Type.singleBlock)
            skeleton.Color = (args.editModeFloor ? new Color(0.6f, 0.6f, 0.6f) : Color.White).WithAlpha(skeleton.Color.A);
    }

    /// <summary>Plays the particle effect with the given template name over the whole building.</summary>
    protected void FireParticle(string template)
    {
        if (ResourceManager.InstantiatePrefab(template, ResourceManager.PrefabType.others) is not { } sparks)
            return;
        sparks.Get<ParticleActivator>()!.Fit(owner.size.x);
        // The effect must not be part of the building, because opened land is removed at once.
        _sceneManager.SceneObject.Add(sparks);
        sparks.Transform.Position = Transform.Position;
    }

    void SetSkeletonGreen(float green)
    {
        if (skeletonAnimation?.Skeleton is { } skeleton)
            skeleton.Color = skeleton.Color with { G = green };
    }

    protected void SetSkeletonAlpha(float alpha)
    {
        if (skeletonAnimation?.Skeleton is { } skeleton)
            skeleton.Color = skeleton.Color.WithAlpha(alpha);
    }

    /// <summary>Updates the building's drawing order and skin when the player's land has changed.</summary>
    /// <remarks>A building that floated in space may now stand on land.</remarks>
    void SceneManager_MapElementInitilizedHandler(MapElement.Type type)
    {
        if (type != MapElement.Type.platform)
            return;
        SetSortOrder(owner.isStationary);
        UpdateSkelSkinWithRemainderAndCorner();
    }

    void Building_StateChangedHandler(Building sender, BuildingEvent.StateArgs args) => ChangeState(args.newState, args.oldState);

    void Building_MoveHandler(MapElement sender, BuildingEvent.MoveEventArgs args) =>
        Move(args.position, args.isBegin, args.isEnd, args.grids);
}
