using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Displays a skeleton (an animated figure) in the game world and plays its animations.</summary>
public class SkeletonAnimation : WorldGraphic, IFrameHook, ILateFrameHook
{
    SkeletonData? data;

    /// <summary>The figure to display. When it is replaced, all animations stop.</summary>
    public SkeletonData? Data
    {
        get => data;
        set
        {
            data = value;
            Initialize();
        }
    }

    /// <summary>Raised when an animation reaches its end, and also at the end of each repetition if it loops.</summary>
    /// <remarks>Subscribers stay subscribed when <see cref="Data"/> changes.</remarks>
    public event Action<TrackEntry>? Completed;

    public Skeleton? Skeleton { get; private set; }
    public AnimationState? State { get; private set; }
    public float TimeScale { get; set; } = 1;

    /// <summary>The name of the animation that is playing on the first track, or an empty text if there is none.</summary>
    public string AnimationName => State?.Current(0)?.Animation ?? "";

    /// <summary>Resets the figure to its original pose and stops all animations.</summary>
    public void Initialize()
    {
        Skeleton = data == null ? null : new(data);
        State = data == null ? null : new(data);
        if (State != null)
            State.Completed += entry => Completed.Raise(handler => handler(entry));
    }

    public virtual void OnFrame() => Step(App.DeltaTime);

    public virtual void OnLateFrame() => Skeleton?.Arrange();

    /// <summary>Advances the animations by the given time in seconds, multiplied by <see cref="TimeScale"/>.</summary>
    /// <remarks>With 0, animations that were just started change the pose immediately.</remarks>
    public void Step(float seconds)
    {
        if (Skeleton == null || State == null)
            return;
        State.Update(seconds * TimeScale);
        State.Apply(Skeleton);
    }

    // During an animation, parts may move out of the drawing's rectangle. They are visible there, too.
    protected internal override float Reach => data == null ? 0 : 1.3f * Vector2.Max(Vector2.Abs(data.Min), Vector2.Abs(data.Max)).Length();

    protected internal override bool Covers(Vector2 point) => Skeleton?.Covers(point) == true;

    protected internal override void Draw(Painter painter, in Matrix3x2 placement) => Skeleton?.Draw(painter, placement, Color);
}
