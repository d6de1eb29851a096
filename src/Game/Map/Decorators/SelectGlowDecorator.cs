namespace Pellorin.Map;

/// <summary>Displays the glow around the selected building, or around a building for the tutorial's current task.</summary>
/// <remarks>
/// All buildings share the glow for the selection, so the selected building must first be set as its owner. Each building for a task has
/// its own glow.
/// </remarks>
public sealed class SelectGlowDecorator : MapElementDecorator
{
    public enum AnimationType { select, tutorial }

    // The components that show the glow also update and hide it, so the glow needs no events.

    protected override void OnStarted()
    {
    }

    protected override void AddOwnerListeners()
    {
    }

    protected override void RemoveOwnerListeners()
    {
    }

    public void Refresh(AnimationType type)
    {
        if (skeletonAnimation == null)
            return;
        var (width, depth) = owner.size;
        var tiles = width == depth ? $"{width}" : $"{width}x{depth}";
        skeletonAnimation.Data = ResourceManager.GetSkeleton("floorGlow" + tiles, ResourceManager.SkeletonType.map);
        if (skeletonAnimation.State is { } state)
            state.Set(0, type.ToString(), loop: true).MixDuration = 0;
        Refresh();
    }

    /// <summary>Draws the glow directly below the building that it surrounds.</summary>
    protected override void SetSortOrder(bool displaced) =>
        SetSortOrder(displaced ? SortingLayer.Displaced : SortingLayer.Map, Diagonal - 1);
}
