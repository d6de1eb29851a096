using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A skeleton in a box, and what it is doing.</summary>
public class SkeletonGraphic : Graphic, IFrameHook
{
    /// <summary>The drawing. Another one begins anew: as drawn, and doing nothing.</summary>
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

    /// <summary>As large as the box allows; otherwise in its own size, with its origin at the box's pivot.</summary>
    public bool FitsBox { get; set; } = true;

    public void Initialize()
    {
        Skeleton = Data == null ? null : new(Data);
        State = Data == null ? null : new(Data);
    }

    public void OnFrame() => Step(App.DeltaTime);

    /// <summary>Moves on by so many seconds, times <see cref="TimeScale"/>. With 0 the present state shows at once.</summary>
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
