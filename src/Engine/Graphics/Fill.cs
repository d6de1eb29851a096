using System.Numerics;

namespace Pellorin.Engine;

public enum FillMethod { Horizontal, Vertical, Radial }

/// <summary>
/// How much of a picture shows, from 0 to 1: from the left or from the bottom, or around the middle from the top with
/// the clock; reversed, from the other side.
/// </summary>
public readonly record struct Fill(FillMethod Method, float Amount, bool Reversed = false)
{
    /// <summary>The most that a cut can have: half a side, four corners and the last piece, as quads around the middle.</summary>
    internal const int MaxCorners = 6 * 4;

    static readonly Vector2[] rim = [new(0.5f, 1), new(1, 1), new(1, 0), new(0, 0), new(0, 1), new(0.5f, 1)];

    /// <summary>Where the corners of the unit square lie on the way around it, a whole round being 1.</summary>
    static readonly float[] rimAngles = [0, 0.125f, 0.375f, 0.625f, 0.875f, 1];

    /// <summary>Gives quads, as shares of the picture's width and height.</summary>
    internal ReadOnlySpan<Vector2> Cut(Span<Vector2> quads)
    {
        var amount = float.IsNaN(Amount) ? 0 : Math.Clamp(Amount, 0, 1);
        if (amount == 0)
            return [];
        if (Method == FillMethod.Radial)
            return CutRound(quads, amount);
        var (from, to) = Reversed ? (1 - amount, 1f) : (0f, amount);
        var (min, max) = Method == FillMethod.Horizontal ? (new Vector2(from, 0), new Vector2(to, 1)) : (new(0, from), new(1, to));
        (quads[0], quads[1], quads[2], quads[3]) = (new(min.X, max.Y), max, new(max.X, min.Y), min);
        return quads[..4];
    }

    ReadOnlySpan<Vector2> CutRound(Span<Vector2> quads, float amount)
    {
        var middle = new Vector2(0.5f);
        var count = 0;
        for (var i = 0; i + 1 < rim.Length && rimAngles[i] < amount; i++)
        {
            var end = amount >= rimAngles[i + 1] ? rim[i + 1] : OnRim(amount);
            (quads[count], quads[count + 1], quads[count + 2], quads[count + 3]) = (middle, Turn(rim[i]), Turn(end), Turn(end));
            count += 4;
        }
        return quads[..count];
    }

    Vector2 Turn(Vector2 point) => Reversed ? new(1 - point.X, point.Y) : point;

    static Vector2 OnRim(float amount)
    {
        var (sin, cos) = MathF.SinCos(amount * MathF.Tau);
        return new Vector2(0.5f) + new Vector2(sin, cos) * (0.5f / Math.Max(MathF.Abs(sin), MathF.Abs(cos)));
    }
}
