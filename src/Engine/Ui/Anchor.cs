using System.Numerics;

namespace Pellorin.Engine;

/// <summary>One of nine positions in a rectangle: its corners, the middles of its edges, and its center.</summary>
public enum Anchor { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

public static class Anchors
{
    /// <summary>Returns the position as fractions of width and height, from (0, 0) at the bottom left to (1, 1) at the top right.</summary>
    public static Vector2 Point(this Anchor anchor) => new((int)anchor % 3 / 2f, 1 - (int)anchor / 3 / 2f);

    /// <summary>Returns the position with left and right swapped.</summary>
    public static Anchor Mirrored(this Anchor anchor) => anchor + 2 - 2 * ((int)anchor % 3);
}
