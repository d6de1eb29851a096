namespace Pellorin.Tutorial;

/// <summary>An arrow with which the tutorial points down at a map element in the city, such as a building.</summary>
/// <remarks>
/// The arrow is larger if it points at a delivery. If the map element is out of view, the arrow stays at the window's edge and points
/// towards the element.
/// </remarks>
public sealed class WorldArrow : BaseArrow, ILateFrameHook
{
    /// <summary>
    /// The distance between the window's edge and an arrow whose map element is out of view, as a fraction of the window's height.
    /// </summary>
    /// <remarks>The counters along the edges need this space.</remarks>
    const float Margin = 0.16f;

    /// <summary>The distance from the middle of the map element to the arrow's tip.</summary>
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
        // The arrow's image points down, so its angle needs another 90 degrees.
        Transform.LocalRotation = MathF.Atan2(tip.Y - edge.Y, tip.X - edge.X) * 180 / MathF.PI + 90;
    }

    /// <summary>The animated drawing of the tutorial's arrow in the city.</summary>
    /// <remarks>
    /// A press between the arrow's tip and the map element selects that element, even if the tile at this position belongs to another
    /// element.
    /// </remarks>
    sealed class Drawing : SkeletonAnimation
    {
        /// <summary>
        /// The radius around the arrow's tip in which a press selects the map element, in the units of the arrow's image.
        /// </summary>
        /// <remarks>The radius is large enough to include the middle of the map element.</remarks>
        const float TouchRadius = 64;

        protected override bool Covers(Vector2 point) => point.Length() < TouchRadius || base.Covers(point);
    }
}
