using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A rectangle of the user interface. This part of the class has short methods that create boxes in common positions.</summary>
public partial class Box
{
    /// <summary>Creates a box that fills its parent, apart from the given margin.</summary>
    /// <remarks>In a row or column, the box takes the remaining space.</remarks>
    public static Box Fill(Edges margin = default) => new()
    {
        anchorMin = Vector2.Zero,
        anchorMax = Vector2.One,
        size = -margin.Sum,
        anchoredPosition = new((margin.Left - margin.Right) / 2, (margin.Bottom - margin.Top) / 2),
    };

    /// <summary>
    /// Creates a box along the upper edge of its parent, over the full width. Without a height, it is as high as its content.
    /// </summary>
    public static Box Top(float? height = null, float distance = 0) => Strip(Anchor.Top, null, height, new(0, -distance));

    /// <summary>
    /// Creates a box along the lower edge of its parent, over the full width. Without a height, it is as high as its content.
    /// </summary>
    public static Box Bottom(float? height = null, float distance = 0) => Strip(Anchor.Bottom, null, height, new(0, distance));

    /// <summary>
    /// Creates a box along the left edge of its parent, over the full height. Without a width, it is as wide as its content.
    /// </summary>
    public static Box Left(float? width = null, float distance = 0) => Strip(Anchor.Left, width, null, new(distance, 0));

    /// <summary>
    /// Creates a box along the right edge of its parent, over the full height. Without a width, it is as wide as its content.
    /// </summary>
    public static Box Right(float? width = null, float distance = 0) => Strip(Anchor.Right, width, null, new(-distance, 0));

    /// <summary>Creates a box at the offset (x, y) from the center of its parent, or from another anchor point.</summary>
    /// <remarks>
    /// The offset leads from the anchor point of the parent to the same point of the box, with x to the right and y up. <c>Box.At(-10, -10,
    /// 50, 50, Anchor.TopRight)</c> is a badge in the corner.
    /// </remarks>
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
