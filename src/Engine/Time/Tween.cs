namespace Pellorin.Engine;

/// <summary>An animation that changes a value over time, such as the position of a scene object.</summary>
public sealed class Tween(
    SceneObject target, Tween.Property which, Action<float> step, float seconds, Ease ease, float delay, Action? onEnd, Loop loop)
{
    public enum Property { Value, Position, X, Y, Z, Scale, Rotation, Alpha, PunchPosition, PunchScale }

    float time = -delay;

    public SceneObject Target => target;
    public Property Which => which;
    public bool IsPunch => which is Property.PunchPosition or Property.PunchScale;
    public bool IsStopped { get; private set; }

    /// <summary>A function that removes the temporary effect of an unfinished animation, such as the offset of a shaken object.</summary>
    internal Action? Undo { get; init; }

    /// <summary>Stops this animation without calling its end callback.</summary>
    /// <remarks>The object stays as it is, but one that is swinging after a push returns to its resting position or scale.</remarks>
    public void Stop()
    {
        if (IsStopped)
            return;
        IsStopped = true;
        Undo?.Invoke();
    }

    internal void Advance(float passed)
    {
        if (target.IsDestroyed)
            Stop();
        if (IsStopped || !target.ActiveInHierarchy)
            return;
        time += passed;
        if (time < 0)
            return;
        try
        {
            var done = loop == Loop.None && time >= seconds;
            step(done ? 1 : ease.At(Moment()));
            if (!done || IsStopped)
                return;
            Stop();
            onEnd?.Invoke();
        }
        catch (Exception error)
        {
            Stop();
            Log.Error(error, "a tween of " + target);
        }
    }

    float Moment()
    {
        if (seconds <= 0)
            return 1;
        var rounds = time / seconds;
        return loop switch
        {
            Loop.Restart => rounds % 1,
            Loop.PingPong => 1 - MathF.Abs(rounds % 2 - 1),
            _ => rounds,
        };
    }
}
