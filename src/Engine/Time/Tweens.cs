using System.Numerics;

namespace Pellorin.Engine;

public enum Loop { None, Restart, PingPong }

/// <summary>A component with an opacity that can be animated.</summary>
public interface IFading
{
    float Alpha { get; set; }
}

/// <summary>Starts and runs animations of scene objects.</summary>
/// <remarks>
/// An animation pauses while its object is inactive, and ends when the object is destroyed. A new animation of a property replaces the
/// previous one of the same object. Animations of free values run side by side.
/// </remarks>
public sealed class Tweens
{
    public const float DefaultSeconds = 1;
    public const Ease DefaultEase = Ease.OutExpo;

    readonly List<Tween> running = [];

    /// <summary>
    /// Animates a number from one value to another, and passes it to the callback in every frame while the target object is active.
    /// </summary>
    public Tween Value(SceneObject target, float from, float to, Action<float> step, float seconds = DefaultSeconds,
        Ease ease = DefaultEase, float delay = 0, Action? onEnd = null, Loop loop = Loop.None) =>
        Start(new(target, Tween.Property.Value, t => step(from + (to - from) * t), seconds, ease, delay, onEnd, loop));

    /// <summary>Moves an object over time to a position relative to its parent.</summary>
    public Tween Move(SceneObject target, Vector3 to, float seconds = DefaultSeconds, Ease ease = DefaultEase, float delay = 0,
        Action? onEnd = null, Loop loop = Loop.None) =>
        Between(target, Tween.Property.Position, () => target.Transform.LocalPosition, to, p => target.Transform.LocalPosition = p,
            seconds, ease, delay, onEnd, loop);

    public Tween MoveInWorld(SceneObject target, Vector3 to, float seconds = DefaultSeconds, Ease ease = DefaultEase, float delay = 0,
        Action? onEnd = null, Loop loop = Loop.None) =>
        Between(target, Tween.Property.Position, () => target.Transform.Position, to, p => target.Transform.Position = p,
            seconds, ease, delay, onEnd, loop);

    /// <summary>Moves an object over time along one axis (0 for x, 1 for y, 2 for z), relative to its parent.</summary>
    /// <remarks>Other code may move the object along the other axes at the same time.</remarks>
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

    /// <summary>Moves an object over time through the given points in the world, in straight lines.</summary>
    /// <remarks>By default, the speed is constant.</remarks>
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

    /// <summary>Changes the opacity of an object over time.</summary>
    /// <remarks>If the object has a <see cref="CanvasGroup"/>, its whole content fades, otherwise only its own image or text.</remarks>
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

    /// <summary>Pushes an object away by the given offset and lets it swing back to its position.</summary>
    public Tween PunchPosition(SceneObject target, Vector3 amount, float seconds = DefaultSeconds, float delay = 0, Action? onEnd = null) =>
        Punch(target, Tween.Property.PunchPosition, () => target.Transform.LocalPosition, p => target.Transform.LocalPosition = p,
            amount, seconds, delay, onEnd);

    /// <summary>Enlarges an object by the given amount and lets it swing back to its normal scale.</summary>
    public Tween PunchScale(SceneObject target, Vector3 amount, float seconds = DefaultSeconds, float delay = 0, Action? onEnd = null) =>
        Punch(target, Tween.Property.PunchScale, () => target.Transform.LocalScale, s => target.Transform.LocalScale = s,
            amount, seconds, delay, onEnd);

    /// <summary>Stops all animations of an object. Their end callbacks are not called.</summary>
    public void Stop(SceneObject target) => Stop(target, _ => true);

    public void StopPunches(SceneObject target) => Stop(target, tween => tween.IsPunch);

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
            // If other code has moved the object since the last step, the object continues to swing around its new position.
            if (rest == null || get() != shown)
                rest = get();
            // The object swings three times, each time less.
            set(t == 1 ? rest.Value : rest.Value + amount * (MathF.Sin(t * 3 * MathF.PI) * (1 - t) * (1 - t)));
            shown = get();
        }, seconds, Ease.Linear, delay, onEnd, Loop.None)
        {
            // Without this, a new push that replaces an unfinished one would start from the shifted position, and move the object away for
            // good.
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
