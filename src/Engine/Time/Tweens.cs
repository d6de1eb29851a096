using System.Numerics;

namespace Pellorin.Engine;

public enum Loop { None, Restart, PingPong }

/// <summary>Something whose whole look can fade.</summary>
public interface IFading
{
    float Alpha { get; set; }
}

/// <summary>
/// Changes over time. Each belongs to a scene object: it waits while the object is inactive and dies with it. A new tween
/// of a property takes the place of the old one; value tweens run side by side.
/// </summary>
public sealed class Tweens
{
    public const float DefaultSeconds = 1;
    public const Ease DefaultEase = Ease.OutExpo;

    readonly List<Tween> running = [];

    public Tween Value(SceneObject target, float from, float to, Action<float> step, float seconds = DefaultSeconds,
        Ease ease = DefaultEase, float delay = 0, Action? onEnd = null, Loop loop = Loop.None) =>
        Start(new(target, Tween.Property.Value, t => step(from + (to - from) * t), seconds, ease, delay, onEnd, loop));

    /// <summary>Moves against the parent.</summary>
    public Tween Move(SceneObject target, Vector3 to, float seconds = DefaultSeconds, Ease ease = DefaultEase, float delay = 0,
        Action? onEnd = null, Loop loop = Loop.None) =>
        Between(target, Tween.Property.Position, () => target.Transform.LocalPosition, to, p => target.Transform.LocalPosition = p,
            seconds, ease, delay, onEnd, loop);

    public Tween MoveInWorld(SceneObject target, Vector3 to, float seconds = DefaultSeconds, Ease ease = DefaultEase, float delay = 0,
        Action? onEnd = null, Loop loop = Loop.None) =>
        Between(target, Tween.Property.Position, () => target.Transform.Position, to, p => target.Transform.Position = p,
            seconds, ease, delay, onEnd, loop);

    /// <summary>Moves along one axis (0 to 2) against the parent and leaves the others alone.</summary>
    public Tween MoveAxis(SceneObject target, int axis, float to, float seconds = DefaultSeconds, Ease ease = DefaultEase,
        float delay = 0, Action? onEnd = null, Loop loop = Loop.None)
    {
        float? from = null;
        return Start(new(target, Tween.Property.X + axis, t =>
        {
            var position = target.Transform.LocalPosition;
            from ??= position[axis];
            position[axis] = from.Value + (to - from.Value) * t;
            target.Transform.LocalPosition = position;
        }, seconds, ease, delay, onEnd, loop));
    }

    /// <summary>Moves in the world through straight lines from point to point, at one speed.</summary>
    public Tween MoveAlong(SceneObject target, IReadOnlyList<Vector3> points, float seconds = DefaultSeconds, Ease ease = Ease.Linear,
        float delay = 0, Action? onEnd = null, Loop loop = Loop.None)
    {
        var length = 0f;
        var reached = points.Select((p, i) => i == 0 ? 0 : length += Vector3.Distance(points[i - 1], p)).ToArray();
        return Start(new(target, Tween.Property.Position, t =>
        {
            var way = t * length;
            var i = Math.Clamp(Array.FindIndex(reached, r => r >= way), 1, points.Count - 1);
            var part = reached[i] > reached[i - 1] ? (way - reached[i - 1]) / (reached[i] - reached[i - 1]) : 1;
            target.Transform.Position = Vector3.Lerp(points[i - 1], points[i], part);
        }, seconds, ease, delay, onEnd, loop));
    }

    public Tween Scale(SceneObject target, Vector3 to, float seconds = DefaultSeconds, Ease ease = DefaultEase, float delay = 0,
        Action? onEnd = null, Loop loop = Loop.None) =>
        Between(target, Tween.Property.Scale, () => target.Transform.LocalScale, to, s => target.Transform.LocalScale = s,
            seconds, ease, delay, onEnd, loop);

    public Tween Rotate(SceneObject target, float to, float seconds = DefaultSeconds, Ease ease = DefaultEase, float delay = 0,
        Action? onEnd = null, Loop loop = Loop.None)
    {
        float? from = null;
        return Start(new(target, Tween.Property.Rotation, t =>
        {
            from ??= target.Transform.LocalRotation;
            target.Transform.LocalRotation = from.Value + (to - from.Value) * t;
        }, seconds, ease, delay, onEnd, loop));
    }

    /// <summary>Fades the object's own look (a group with all that is in it, or its picture or text).</summary>
    public Tween Fade(SceneObject target, float to, float seconds = DefaultSeconds, Ease ease = DefaultEase, float delay = 0,
        Action? onEnd = null, Loop loop = Loop.None)
    {
        var look = target.Get<CanvasGroup>() ?? target.Get<IFading>() ?? throw new ArgumentException($"{target} has nothing that fades.");
        float? from = null;
        return Start(new(target, Tween.Property.Alpha, t =>
        {
            from ??= look.Alpha;
            look.Alpha = from.Value + (to - from.Value) * t;
        }, seconds, ease, delay, onEnd, loop));
    }

    /// <summary>Knocks the object away by an amount; it swings back to where it was.</summary>
    public Tween PunchPosition(SceneObject target, Vector3 amount, float seconds = DefaultSeconds, float delay = 0, Action? onEnd = null) =>
        Punch(target, Tween.Property.PunchPosition, () => target.Transform.LocalPosition, p => target.Transform.LocalPosition = p,
            amount, seconds, delay, onEnd);

    public Tween PunchScale(SceneObject target, Vector3 amount, float seconds = DefaultSeconds, float delay = 0, Action? onEnd = null) =>
        Punch(target, Tween.Property.PunchScale, () => target.Transform.LocalScale, s => target.Transform.LocalScale = s,
            amount, seconds, delay, onEnd);

    /// <summary>Stops all tweens of an object (<see cref="Tween.Stop"/>).</summary>
    public void Stop(SceneObject target) => Stop(target, _ => true);

    public void StopPunches(SceneObject target) => Stop(target, tween => tween.IsPunch);

    public bool IsRunning(SceneObject target) => running.Exists(tween => tween.Target == target && !tween.IsStopped);

    void Stop(SceneObject target, Predicate<Tween> which)
    {
        foreach (var tween in running)
            if (tween.Target == target && which(tween))
                tween.Stop();
    }

    Tween Between(SceneObject target, Tween.Property property, Func<Vector3> get, Vector3 to, Action<Vector3> set,
        float seconds, Ease ease, float delay, Action? onEnd, Loop loop)
    {
        Vector3? from = null;
        return Start(new(target, property, t =>
        {
            from ??= get();
            set(t == 1 ? to : from.Value + (to - from.Value) * t);
        }, seconds, ease, delay, onEnd, loop));
    }

    Tween Punch(SceneObject target, Tween.Property property, Func<Vector3> get, Action<Vector3> set, Vector3 amount,
        float seconds, float delay, Action? onEnd)
    {
        Vector3? rest = null;
        var shown = Vector3.Zero;
        return Start(new(target, property, t =>
        {
            if (rest == null || get() != shown) // who moves it meanwhile is right: it swings on there
                rest = get();
            // three swings that die away
            set(t == 1 ? rest.Value : rest.Value + amount * (MathF.Sin(t * 3 * MathF.PI) * (1 - t) * (1 - t)));
            shown = get();
        }, seconds, Ease.Linear, delay, onEnd, Loop.None)
        {
            // or one punch after the other would carry the object away
            Undo = () =>
            {
                if (rest != null && get() == shown)
                    set(rest.Value);
            },
        });
    }

    Tween Start(Tween tween)
    {
        if (tween.Which != Tween.Property.Value)
            Stop(tween.Target, old => old.Which == tween.Which);
        running.Add(tween);
        return tween;
    }

    internal void Run()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
            running[i].Advance(App.DeltaTime);
        running.RemoveAll(static tween => tween.IsStopped);
    }
}
