using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Displays an animated skeleton in a box.</summary>
public class SkeletonGraphic : Graphic, IFrameHook
{
    /// <summary>The bones, images and animations of the displayed skeleton.</summary>
    /// <remarks>Setting this property shows the skeleton in its original pose, without an animation.</remarks>
    public SkeletonData? Data
    {
        get;
        set
        {
            field = value;
            Initialize();
        }
    }

    public Skeleton? Skeleton { get; private set; }
    public AnimationState? State { get; private set; }
    public float TimeScale { get; set; } = 1;

    /// <summary>Whether the skeleton is scaled to fit in its box. If false, it keeps its own size.</summary>
    /// <remarks>A skeleton that keeps its own size has its origin at the box's pivot.</remarks>
    public bool FitsBox { get; set; } = true;

    /// <summary>Resets the skeleton to its original pose, without an animation.</summary>
    public void Initialize()
    {
        Skeleton = Data == null ? null : new(Data);
        State = Data == null ? null : new(Data);
    }

    public void OnFrame() => Step(App.DeltaTime);

    /// <summary>Advances the animation by the given number of seconds, multiplied by <see cref="TimeScale"/>.</summary>
    /// <remarks>With 0, a new animation becomes visible at once.</remarks>
    public void Step(float seconds)
    {
        if (Skeleton == null || State == null)
            return;
        State.Update(seconds * TimeScale);
        State.Apply(Skeleton);
        Skeleton.Arrange();
    }

    protected internal override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
    {
        if (Skeleton == null || Data == null)
            return;
        var box = Box.ActualSize;
        if (!FitsBox)
        {
            Skeleton.Draw(painter, Matrix3x2.CreateTranslation(Box.ActualPivot * box) * placement, color);
            return;
        }
        var size = Data.Max - Data.Min;
        var scale = Math.Min(box.X / size.X, box.Y / size.Y);
        var middle = (Data.Min + Data.Max) / 2 * new Vector2(Skeleton.ScaleX, 1);
        Skeleton.Draw(painter, Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(box / 2 - middle * scale) * placement, color);
    }
}
