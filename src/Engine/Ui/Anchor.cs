using System.Numerics;

namespace Pellorin.Engine;

/// <summary>One of nine positions in a rectangle: its corners, the middles of its edges, and its center.</summary>
public enum Anchor { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

public static class Anchors
{
    /// <summary>
    /// Returns the anchor's position in a rectangle, from (0, 0) at the bottom left corner to (1, 1) at the top right corner.
    /// </summary>
    public static Vector2 Point(this Anchor anchor) => new((int)anchor % 3 / 2f, 1 - (int)anchor / 3 / 2f);

    /// <summary>Returns the anchor on the opposite side, with left and right swapped.</summary>
    public static Anchor Mirrored(this Anchor anchor) => anchor + 2 - 2 * ((int)anchor % 3);
}
