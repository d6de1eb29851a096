using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Short ways to say where a box belongs.</summary>
public partial class Box
{
    /// <summary>As large as the parent, or, in a row or column, as the room that is left.</summary>
    public static Box Fill(Edges margin = default) => new()
    {
        anchorMin = Vector2.Zero,
        anchorMax = Vector2.One,
        size = -margin.Sum,
        anchoredPosition = new((margin.Left - margin.Right) / 2, (margin.Bottom - margin.Top) / 2),
    };

    /// <summary>A strip along the parent's upper edge.</summary>
    public static Box Top(float? height = null, float distance = 0) => Strip(Anchor.Top, null, height, new(0, -distance));

    public static Box Bottom(float? height = null, float distance = 0) => Strip(Anchor.Bottom, null, height, new(0, distance));

    public static Box Left(float? width = null, float distance = 0) => Strip(Anchor.Left, width, null, new(distance, 0));

    public static Box Right(float? width = null, float distance = 0) => Strip(Anchor.Right, width, null, new(-distance, 0));

    /// <summary>
    /// Moved from the middle of the parent, x to the right and y up; or from another place of it, at which the same place
    /// of the box then stands: <c>Box.At(-10, -10, 50, 50, Anchor.TopRight)</c> is a badge in the corner.
    /// </summary>
    public static Box At(float x, float y, float? width = null, float? height = null, Anchor anchor = Anchor.Center)
    {
        var point = anchor.Point();
        return new(width, height) { anchorMin = point, anchorMax = point, pivot = point, anchoredPosition = new(x, y) };
    }

    static Box Strip(Anchor edge, float? width, float? height, Vector2 position)
    {
        var box = At(position.X, position.Y, width, height, edge);
        if (edge is Anchor.Top or Anchor.Bottom)
            (box.anchorMin.X, box.anchorMax.X) = (0, 1);
        else
            (box.anchorMin.Y, box.anchorMax.Y) = (0, 1);
        return box;
    }
}
