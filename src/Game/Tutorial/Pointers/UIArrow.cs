namespace Pellorin.Tutorial;

/// <summary>An arrow with which the tutorial points at a button or another part of the user interface.</summary>
/// <remarks>A press on the arrow has the same effect as a press on that part.</remarks>
public sealed class UIArrow : BaseArrow, ILateFrameHook
{
    /// <summary>The distance between the middle of the button and the arrow's tip, in design units.</summary>
    const float Gap = 4;

    public static SceneObject Build() => new("UI_Pointer", new Box(110, 130) { IgnoresLayout = true, Pivot = new(0.5f, 0) })
    {
        new UIArrow(),
        new SceneObject("Drawing", Box.Fill())
        {
            new SkeletonGraphic { Data = Core.ResourceManager.GetSkeleton("pointer", Core.ResourceManager.SkeletonType.overlay) },
        },
    };

    public override void ShowArrow(TrainingFocusListener arrowListener)
    {
        base.ShowArrow(arrowListener);
        SetPosition(Vector3.Zero);
        SceneObject.GetInChildren<SkeletonGraphic>()?.State?.Set(0, "idle", loop: true);
    }

    public override void SetPosition(Vector3 moveDistance)
    {
        var offset = arrowListener.arrowLoacalPosition + moveDistance;
        Box.AnchorMin = Box.AnchorMax = new(0.5f, 0.5f);
        Box.AnchoredPosition = new(offset.X, Gap + offset.Y);
    }

    /// <summary>
    /// Turns the arrow around, so that it points up from below, while most of it would be above the window's upper edge.
    /// </summary>
    /// <remarks>The button may still be moving, for example with a page that slides in.</remarks>
    public void OnLateFrame()
    {
        var (button, arrow) = (arrowListener.SceneObject.Box.WorldRectangle, Box.WorldRectangle);
        var hasSpace = button.Middle.Y + (arrow.Top - arrow.Bottom) / 2 <= App.Platform.Graphics.ScreenSize.Height;
        Transform.LocalRotation = hasSpace ? 0 : 180;
    }

    Box Box => SceneObject.Box;
}
