using System.Numerics;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>The finished image of a <see cref="SolidDrawing"/>, divided into parts that can move on their own.</summary>
/// <remarks>All positions are measured from the drawing's origin, with y downwards.</remarks>
sealed record SolidPicture(IReadOnlyList<SolidSlot> Slots, Vector2 Min, Vector2 Max)
{
    /// <summary>The complete image, with all of its parts.</summary>
    public Drawing Whole => Cut(Slots, Min, Max, (Min + Max) / 2);

    /// <summary>Returns the image of a single part of the drawing, or null if the part is empty.</summary>
    /// <remarks>The image rotates around the part's pivot.</remarks>
    public static Drawing? Of(SolidSlot slot) => slot.Shapes == null ? null : Cut([slot], slot.Min, slot.Max, slot.Pivot);

    static Drawing Cut(IEnumerable<SolidSlot> slots, Vector2 min, Vector2 max, Vector2 pivot)
    {
        return new(max - min, Draw) { Pivot = new(pivot.X - min.X, max.Y - pivot.Y) };

        void Draw(SKCanvas canvas)
        {
            canvas.Translate(-min.X, -min.Y);
            foreach (var slot in slots)
                if (slot.Shapes != null)
                    canvas.DrawPicture(slot.Shapes);
        }
    }
}

/// <summary>A part of a drawing, such as a wheel, that can be animated on its own.</summary>
/// <param name="Skins">The only skins that show the slot. If empty, all skins show it.</param>
/// <param name="Parent">The name of the slot that this one moves with. Null if it moves with the whole drawing.</param>
sealed record SolidSlot(string Name, Vector2 Pivot, string[] Skins, string? Parent)
{
    public SKPicture? Shapes { get; init; }
    public Vector2 Min { get; init; }
    public Vector2 Max { get; init; }
}
