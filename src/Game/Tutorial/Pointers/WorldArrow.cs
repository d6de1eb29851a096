namespace Pellorin.Tutorial;

/// <summary>
/// Points down at a thing in the city, or larger at one that is delivered there. When the thing is scrolled away, it stays at the
/// window's edge and points there.
/// </summary>
public sealed class WorldArrow : BaseArrow, ILateFrameHook
{
    /// <summary>Of the window's height: the counters along the edges want room.</summary>
    const float Margin = 0.16f;

    /// <summary>Over the middle of the thing.</summary>
    Vector3 positionDelta = new(0, 0.4f, 0);

    float scale = 1.5f;

    public static SceneObject Build() => new("World_Pointer")
    {
        new WorldArrow(),
        new Drawing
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

    public override void SetPosition(Vector3 moveDistance)
    {
        Transform.Position = arrowListener.Transform.Position + positionDelta + moveDistance;
        Transform.LocalRotation = 0;
    }

    public void OnLateFrame()
    {
        SetPosition(Vector3.Zero);
        var view = _mainCamera.View;
        var (tip, size) = (view.ToScreen(Transform.Position), new Vector2(view.Width, view.Height));
        if (Vector2.Clamp(tip, Vector2.Zero, size) == tip)
            return;
        var edge = Vector2.Clamp(tip, new(Margin * view.Height), size - new Vector2(Margin * view.Height));
        Transform.Position = view.ToWorld(edge);
        Transform.LocalRotation = MathF.Atan2(tip.Y - edge.Y, tip.X - edge.X) * 180 / MathF.PI + 90; // it is drawn pointing down
    }

    /// <summary>A press between its tip and the thing is meant for the thing, whatever stands on the tile that one sees there.</summary>
    sealed class Drawing : SkeletonAnimation
    {
        /// <summary>Around the tip, in drawing units: to the middle of the thing.</summary>
        const float TouchRadius = 64;

        protected override bool Covers(Vector2 point) => point.Length() < TouchRadius || base.Covers(point);
    }
}
