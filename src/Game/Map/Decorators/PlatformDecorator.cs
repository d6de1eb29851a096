using static Pellorin.Map.MapElementsCollection;

namespace Pellorin.Map;

/// <summary>Displays a square of land that belongs to the player.</summary>
public sealed class PlatformDecorator : BuildingDecorator
{
    /// <summary>The x position, in tiles, of the only land squares that can have a waterfall.</summary>
    /// <remarks>Every city owns land there from the start.</remarks>
    const int WaterfallX = 72;

    bool selectAnimationIsPlaying;

    protected override void OnStarted()
    {
        ShowDrawing();
        ShowMeadow();
        ShowRim(direction.topLeft, "rimLeft");
        ShowRim(direction.topRight, "rimRight");
        ShowWaterfall();
        AddOwnerListeners();
        if (skeletonAnimation?.State is { } state)
        {
            state.Set(0, "idle", true);
            // Start at a random time. Otherwise all land squares would move in unison.
            skeletonAnimation.Goto(Random.Shared.Next(20) / 20f, resume: true);
            skeletonAnimation.AnimationFrameSkipRatioCalculator = static () => 4;
        }
        SetSkinForTest();
        SetSortOrder(displaced: false);
        BackgroundManager.OnChangeValueBackground += SetSkinForTest;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        BackgroundManager.OnChangeValueBackground -= SetSkinForTest;
    }

    public override bool ChangeSkin(string skinName)
    {
        var hasSkin = base.ChangeSkin(skinName);
        ShowMeadow();
        return hasSkin;
    }

    protected override void ChangeState(Building.State newState, Building.State oldState)
    {
    }

    /// <summary>Lets the land shine for a moment when the player taps it.</summary>
    protected override void Select(bool isSelected, bool isLong)
    {
        if (selectAnimationIsPlaying || skeletonAnimation?.State is not { } state)
            return;
        selectAnimationIsPlaying = true;
        // The shine replaces the usual animation on track 0. That animation hides the shine, even if the shine is on another track.
        state.Set(0, "shine", false);
        state.Queue(0, "idle", true);
        state.Completed += AnimationState_Complete;
        if (owner.assetRules is { selectSFX: { Length: > 0 } sound })
            _soundManager.Play(sound, ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: false, normalize: true);
    }

    protected override void SetSortOrder(bool displaced) => SetSortOrder(SortingLayer.Map, Diagonal - 51);

    /// <summary>Adds a rim to the given edge of the land square if no other land follows there.</summary>
    /// <remarks>The rim is drawn below all squares, so land that is added later covers it. Only the two far edges have a rim.</remarks>
    void ShowRim(direction edge, string drawing)
    {
        if (_sceneManager.mapElements.CheckForSameGroupNeighbourhood(owner, edge))
            return;
        SceneObject.Add(new SceneObject("Rim")
        {
            new SkeletonAnimation
            {
                Data = ResourceManager.GetSkeleton(drawing, ResourceManager.SkeletonType.map), Layer = SortingLayer.Bottom, Order = 1,
            },
        });
    }

    /// <summary>Adds a waterfall to the front edge of the land square, if the square is at a position for a waterfall.</summary>
    /// <remarks>
    /// The waterfall is always at the edge of the city, because new land in front covers it and gets its own. Thus no building ever stands
    /// in the water.
    /// </remarks>
    void ShowWaterfall()
    {
        var corner = owner.buildingData!;
        if (corner.X != WaterfallX || _sceneManager.IsLand(new(corner.X, corner.Y - 1)))
            return;
        var water = new FixedSkeletonAnimation
        {
            Data = ResourceManager.GetSkeleton("waterfall", ResourceManager.SkeletonType.map), Layer = SortingLayer.Map,
            Order = Diagonal - 50,
        };
        SceneObject.Add(new SceneObject("Waterfall") { water, new WaterfallDecorator { skeletonAnimation = water } });
    }

    /// <summary>
    /// Switches the land to the skin that suits the light or the dark sky. Despite its name, this method is also used in the normal game.
    /// </summary>
    void SetSkinForTest() => ChangeSkin(BackgroundManager.instance is { darkLightState: 1 } ? "test1" : "test0");

    /// <summary>Shows one of the meadows in the land's drawing and hides the others.</summary>
    /// <remarks>Neighboring squares show different meadows.</remarks>
    void ShowMeadow()
    {
        var (x, z) = _tileManager2.GetTilePosition(Transform.Position);
        var own = $"meadow{(x / 8 + z / 8 * 2) % 4}";
        foreach (var slot in skeletonAnimation?.Skeleton?.Slots ?? [])
            if (slot.Name.StartsWith("meadow"))
                slot.Color = slot.Name == own ? Color.White : Color.Clear;
    }

    void AnimationState_Complete(TrackEntry entry)
    {
        if (entry.Animation != "shine")
            return;
        selectAnimationIsPlaying = false;
        skeletonAnimation!.State!.Completed -= AnimationState_Complete;
    }
}
