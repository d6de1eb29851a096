using System.Numerics;

namespace Pellorin.Engine;

public enum FillMethod { Horizontal, Vertical, Radial }

/// <summary>Defines which part of an image is drawn, for images that fill up gradually, such as a progress bar.</summary>
/// <remarks>
/// A horizontal fill starts at the left edge and a vertical one at the bottom. A radial fill starts at the top and runs clockwise around
/// the center. A reversed fill starts at the opposite edge, or runs counterclockwise.
/// </remarks>
/// <param name="Amount">The visible part of the image, from 0 (nothing) to 1 (the whole image).</param>
public readonly record struct Fill(FillMethod Method, float Amount, bool Reversed = false)
{
    /// <summary>A sufficient length for the buffer to which <see cref="Cut"/> writes the corners of an image's visible part.</summary>
    /// <remarks>A radial fill needs the most space: up to five quads with four corners each.</remarks>
    internal const int MaxCorners = 6 * 4;

    /// <summary>The top center and the four corners of an image in clockwise order, as fractions of its width and height.</summary>
    /// <remarks>The list ends with the top center again.</remarks>
    static readonly Vector2[] rim = [new(0.5f, 1), new(1, 1), new(1, 0), new(0, 0), new(0, 1), new(0.5f, 1)];

    /// <summary>The angle of each point in <see cref="rim"/>, measured clockwise from the top, as a fraction of a full turn.</summary>
    static readonly float[] rimAngles = [0, 0.125f, 0.375f, 0.625f, 0.875f, 1];

    /// <summary>
    /// Writes the corners of the quads that cover the visible part of the image into the given buffer, as fractions of the image's width
    /// and height. Returns the used part of the buffer.
    /// </summary>
    /// <remarks>Each quad has four corners.</remarks>
    /// <param name="quads">Must have space for <see cref="MaxCorners"/> points.</param>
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
