using System.Numerics;

namespace Pellorin.Engine;

/// <summary>The widths of a margin or border along the four edges of a rectangle.</summary>
/// <remarks>A single number converts to the same width on all edges.</remarks>
public readonly record struct Edges(float Left = 0, float Top = 0, float Right = 0, float Bottom = 0)
{
    public bool Any => Left > 0 || Top > 0 || Right > 0 || Bottom > 0;

    public Vector2 Sum => new(Left + Right, Top + Bottom);

    public static implicit operator Edges(float all) => new(all, all, all, all);
}
