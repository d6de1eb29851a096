namespace Pellorin.Tutorial;

/// <summary>Points down at something of the user interface. A press on it, or below its tip, is meant for that.</summary>
public sealed class UIArrow : BaseArrow
{
    /// <summary>Design units between the middle of the thing and the tip.</summary>
    const float Gap = 4;

    public static SceneObject Build() => new("UI_Pointer", new Box(110, 130) { Floats = true, Pivot = new(0.5f, 0) })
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

    Box Box => SceneObject.Box;
}
