namespace Pellorin.Map;

/// <summary>The light around a selected thing. Who shows it gives it its owner.</summary>
public sealed class SelectGlowDecorator : MapElementDecorator
{
    public enum AnimationType { select, tutorial }

    // whoever shows it knows when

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

    /// <summary>Just below what it marks.</summary>
    protected override void SetSortOrder(bool displaced) =>
        SetSortOrder(displaced ? SortingLayer.Displaced : SortingLayer.Map, Diagonal - 1);
}
