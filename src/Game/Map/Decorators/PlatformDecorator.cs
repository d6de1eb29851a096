using static Pellorin.Map.MapElementsCollection;

namespace Pellorin.Map;

/// <summary>Shows a square of the city's land.</summary>
public sealed class PlatformDecorator : BuildingDecorator
{
    /// <summary>The squares with a spring begin at this tile. Each city has land there from the beginning.</summary>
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
            skeletonAnimation.Goto(Random.Shared.Next(20) / 20f, resume: true); // or all squares would move in step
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

    /// <summary>It shines when it is tapped.</summary>
    protected override void Select(bool isSelected, bool isLong)
    {
        if (selectAnimationIsPlaying || skeletonAnimation?.State is not { } state)
            return;
        selectAnimationIsPlaying = true;
        state.Set(1, "shine", false);
        state.Completed += AnimationState_Complete;
        if (owner.assetRules is { selectSFX: { Length: > 0 } sound })
            _soundManager.Play(sound, ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: false, normalize: true);
    }

    protected override void SetSortOrder(bool displaced) => SetSortOrder(SortingLayer.Map, Diagonal - 51);

    /// <summary>A far edge of the land. It lies below all squares, so that one that comes later covers it.</summary>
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

    /// <summary>
    /// One row of squares has a spring in its front rock. Land that comes in front covers it, and has its own: so the waterfall
    /// stays at the city's edge, and nothing that is built stands in water.
    /// </summary>
    void ShowWaterfall()
    {
        var corner = owner.buildingData!;
        if (corner.X != WaterfallX || _sceneManager.IsLand(new(corner.X, corner.Y - 1)))
            return;
        var water = new FixedSkeletonAnimation
        {
            Data = ResourceManager.GetSkeleton("waterfall", ResourceManager.SkeletonType.map), Layer = SortingLayer.Map, Order = Diagonal - 50,
        };
        SceneObject.Add(new SceneObject("Waterfall") { water, new WaterfallDecorator { skeletonAnimation = water } });
    }

    /// <summary>The land fits the sky behind it.</summary>
    void SetSkinForTest() => ChangeSkin(BackgroundManager.instance is { darkLightState: 1 } ? "test1" : "test0");

    /// <summary>The drawing has some meadows, of which neighbours show different ones.</summary>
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
        if (entry.Track != 1)
            return;
        selectAnimationIsPlaying = false;
        skeletonAnimation!.State!.Completed -= AnimationState_Complete;
    }
}
