using System.Numerics;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>What a <see cref="SolidDrawing"/> has become. All places are seen from its origin, with y down.</summary>
sealed record SolidPicture(IReadOnlyList<SolidSlot> Slots, Vector2 Min, Vector2 Max)
{
    /// <summary>All slots in one.</summary>
    public Drawing Whole => Cut(Slots, Min, Max, (Min + Max) / 2);

    /// <summary>One slot, held where it turns; null if nothing is in it.</summary>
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

/// <param name="Skins">The only skins that show it; none for all.</param>
/// <param name="Parent">The slot that it moves with.</param>
sealed record SolidSlot(string Name, Vector2 Pivot, string[] Skins, string? Parent)
{
    public SKPicture? Shapes { get; init; }
    public Vector2 Min { get; init; }
    public Vector2 Max { get; init; }
}
