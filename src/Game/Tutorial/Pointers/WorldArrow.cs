namespace Pellorin.Tutorial;

/// <summary>Points down at a thing in the city, or larger at one that is delivered there.</summary>
public sealed class WorldArrow : BaseArrow
{
    /// <summary>Over the middle of the thing.</summary>
    Vector3 positionDelta = new(0, 0.4f, 0);

    float scale = 1.5f;

    public static SceneObject Build() => new("World_Pointer")
    {
        new WorldArrow(),
        new SkeletonAnimation
        {
            Data = Core.ResourceManager.GetSkeleton("pointer", Core.ResourceManager.SkeletonType.overlay),
            Layer = SortingLayer.MapUI,
        },
    };

    public override void ShowArrow(TrainingFocusListener arrowListener)
    {
        if (arrowListener.arrowType == TrainingFocusListener.ArrowType.Delivery)
            (scale, positionDelta) = (scale * 2, new(-0.05f, 0.3f, 0));
        base.ShowArrow(arrowListener);
        Transform.LocalScale = new(scale, scale, 1);
        SetPosition(Vector3.Zero);
        Get<SkeletonAnimation>()?.State?.Set(0, "idle", loop: true);
    }

    public override void SetPosition(Vector3 moveDistance) =>
        Transform.Position = arrowListener.Transform.Position + positionDelta + moveDistance;
}
