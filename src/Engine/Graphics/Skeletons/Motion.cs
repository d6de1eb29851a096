using System.Numerics;

namespace Pellorin.Engine;

/// <summary>An animation, which consists of movements for named parts of a skeleton.</summary>
/// <remarks>With a duration of 0, it is a fixed pose.</remarks>
sealed record Motion(string Name, float Duration, IReadOnlyList<SlotMotion> Lines)
{
    public static readonly Motion None = new("", 0, []);
}

enum MotionKind { Move, Turn, Scale, Fade, Tint }

/// <summary>
/// How a value changes between two keyframes of an animation: with a soft start and end, at constant speed, or in a jump.
/// </summary>
enum Interpolation { Soft, Steady, Step }

readonly record struct MotionKey(float Time, Vector4 Value);

/// <summary>The change of one part of a skeleton during an animation, such as its position, rotation or color over time.</summary>
sealed class SlotMotion(string slot, MotionKind kind, Interpolation pace, MotionKey[] keys)
{
    public string Slot => slot;

    public void Apply(float time, ref Pose pose)
    {
        var value = ValueAt(time);
        switch (kind)
        {
            case MotionKind.Move:
                pose.Move += new Vector2(value.X, value.Y);
                break;
            case MotionKind.Turn:
                pose.Turn += value.X;
                break;
            case MotionKind.Scale:
                pose.Scale *= new Vector2(value.X, value.Y);
                break;
            case MotionKind.Fade:
                pose.Color = pose.Color.WithAlpha(pose.Color.A * value.X);
                break;
            case MotionKind.Tint:
                pose.Color *= new Color(value.X, value.Y, value.Z, value.W);
                break;
        }
    }

    Vector4 ValueAt(float time)
    {
        var next = 0;
        while (next < keys.Length && keys[next].Time <= time)
            next++;
        if (next == 0)
            return keys[0].Value;
        ref readonly var from = ref keys[next - 1];
        if (next == keys.Length || pace == Interpolation.Step)
            return from.Value;
        ref readonly var to = ref keys[next];
        var share = (time - from.Time) / (to.Time - from.Time);
        if (pace == Interpolation.Soft)
            share = share * share * (3 - 2 * share);
        return Vector4.Lerp(from.Value, to.Value, share);
    }
}
