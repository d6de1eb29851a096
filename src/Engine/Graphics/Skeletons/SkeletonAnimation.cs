using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A skeleton in the world, and what it is doing.</summary>
public class SkeletonAnimation : WorldGraphic, IFrameHook, ILateFrameHook
{
    SkeletonData? data;

    /// <summary>The drawing. Another one begins anew: as drawn, and doing nothing.</summary>
    public SkeletonData? Data
    {
        get => data;
        set
        {
            data = value;
            Initialize();
        }
    }

    /// <summary>As <see cref="AnimationState.Completed"/>, whatever drawing it shows by then.</summary>
    public event Action<TrackEntry>? Completed;

    public Skeleton? Skeleton { get; private set; }
    public AnimationState? State { get; private set; }
    public float TimeScale { get; set; } = 1;

    /// <summary>What track 0 is doing.</summary>
    public string AnimationName => State?.Current(0)?.Animation ?? "";

    public void Initialize()
    {
        Skeleton = data == null ? null : new(data);
        State = data == null ? null : new(data);
        if (State != null)
            State.Completed += entry => Completed.Raise(handler => handler(entry));
    }

    public virtual void OnFrame() => Step(App.DeltaTime);

    public virtual void OnLateFrame() => Skeleton?.Arrange();

    /// <summary>Moves on by so many seconds, times <see cref="TimeScale"/>. With 0 the present state shows at once.</summary>
    public void Step(float seconds)
    {
        if (Skeleton == null || State == null)
            return;
        State.Update(seconds * TimeScale);
        State.Apply(Skeleton);
    }

    // what swings out of the drawing's rectangle is still seen
    protected internal override float Reach => data == null ? 0 : 1.3f * Vector2.Max(Vector2.Abs(data.Min), Vector2.Abs(data.Max)).Length();

    protected internal override bool Covers(Vector2 point) => Skeleton?.Covers(point) == true;

    protected internal override void Draw(Painter painter, in Matrix3x2 placement) => Skeleton?.Draw(painter, placement, Color);
}
