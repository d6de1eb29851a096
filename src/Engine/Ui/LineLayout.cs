using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Base class of rows and columns: arranges boxes one after the other, with the same space between them.</summary>
/// <remarks>
/// Each box gets the size that it needs. Boxes that stretch along the line (<see cref="Box.Fill"/>) share the remaining space, and a box
/// that stretches across the line is as wide as the line. No box is wider than its column. A box without length gets no gap. If space is
/// lacking, boxes with a minimum length shrink first, and then all that can scroll.
/// </remarks>
public abstract class LineLayout(int along) : LayoutGroup
{
    float spacing;

    /// <summary>Whether this row is currently too narrow to place its boxes side by side, so that they are stacked vertically.</summary>
    bool isStacked;

    public float Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>The width, in design units, below which a row stacks its boxes vertically.</summary>
    protected float StacksBelow { get; init; }

    int Along => isStacked ? 1 : along;

    /// <summary>
    /// Returns the total width that the boxes need. For a row, this is their width side by side, even while they are stacked vertically.
    /// </summary>
    protected override float MeasureWidth()
    {
        isStacked = false;
        return Asked(0);
    }

    protected override float MeasureHeight(float width)
    {
        isStacked = width < StacksBelow;
        FindSizes(0, width);
        return Asked(1);
    }

    protected override void Arrange(Vector2 size)
    {
        var room = size - Padding.Sum;
        isStacked = room.X < StacksBelow;
        FindSizes(0, room.X);
        FindSizes(1, room.Y);

        var total = -Spacing;
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) is { } cell)
                total += WithGap(cell, cell.SlotSize[Along]);

        // The alignment counts from the bottom left, but columns start at the top.
        var gather = Align.Point();
        var corner = new Vector2(Padding.Left, Padding.Bottom);
        var free = room[Along] - total;
        var way = Along == 0 ? free * gather.X : free * (1 - gather.Y);
        for (var i = 0; i < ChildCount; i++)
        {
            if (CellAt(Reversed ? ChildCount - 1 - i : i) is not { } cell)
                continue;
            cell.SlotMin = corner + (room - cell.SlotSize) * gather;
            cell.SlotMin[Along] = corner[Along] + (Along == 0 ? way : room.Y - way - cell.SlotSize.Y);
            way += WithGap(cell, cell.SlotSize[Along]);
        }
    }

    void FindSizes(int axis, float room)
    {
        var (stretching, left) = (0, room + Spacing);
        var most = isStacked && axis == 1 ? Math.Max(room / 2, room - AskedByRest()) : (axis, Along) == (0, 1) ? room : float.MaxValue;
        for (var i = 0; i < ChildCount; i++)
        {
            if (CellAt(i) is not { } cell)
                continue;
            if (!Stretches(cell, axis))
                left -= WithGap(cell, cell.SlotSize[axis] = Math.Min(Asked(cell, axis), most));
            else if (axis == Along)
                (stretching, left) = (stretching + 1, left - Spacing);
            else
                cell.SlotSize[axis] = room + Margin(cell, axis);
        }
        for (var i = 0; stretching > 0 && i < ChildCount; i++)
            if (CellAt(i) is { } cell && Stretches(cell, axis))
                cell.SlotSize[axis] = Math.Max(0, left / stretching + Margin(cell, axis));
        if (axis == Along && left < -0.01f)
            Shrink(-left);
    }

    /// <summary>Whether a box takes all available space along the given axis, which is 0 for x and 1 for y.</summary>
    /// <remarks>In a stacked row, a box along any side of the row is as wide as the row and as high as its content.</remarks>
    bool Stretches(Box cell, int axis) => !isStacked ? cell.Stretches(axis)
        : axis == 0 ? cell.Stretches(0) || cell.Stretches(1)
        : cell.Stretches(0) && cell.Stretches(1);

    /// <summary>
    /// Returns the total height that the boxes with <see cref="Box.Fill"/> need, in a row that is so narrow that its boxes are stacked
    /// vertically.
    /// </summary>
    /// <remarks>These boxes share the space that the others leave.</remarks>
    float AskedByRest()
    {
        var sum = 0f;
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) is { } cell && Stretches(cell, 1))
                sum += Asked(cell, 1) + Spacing;
        return sum;
    }

    float WithGap(Box cell, float length) => length == 0 && !Stretches(cell, Along) ? 0 : length + Spacing;

    static float Margin(Box cell, int axis) => cell.Stretches(axis) ? cell.Size[axis] : 0;

    void Shrink(float lacking)
    {
        lacking = ShrinkToMinLength(lacking, scrolls: false);
        lacking = ShrinkToMinLength(lacking, scrolls: true);
        ShrinkScrolling(lacking);
    }

    /// <summary>
    /// Shrinks boxes in a row or column that is too short for them, but none below its minimum length. <paramref name="lacking"/> is the
    /// missing length, and <paramref name="scrolls"/> selects either the boxes that can scroll or the others. Returns the length that is
    /// still missing.
    /// </summary>
    float ShrinkToMinLength(float lacking, bool scrolls)
    {
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) is { MinLength: { } least } cell && cell.Scrolls == scrolls)
            {
                var spared = Math.Clamp(cell.SlotSize[Along] - least, 0, lacking);
                cell.SlotSize[Along] -= spared;
                lacking -= spared;
            }
        return lacking;
    }

    /// <summary>Shrinks the boxes that can scroll by the given length in total, starting with the longest.</summary>
    /// <remarks>The shortened boxes all get the same length.</remarks>
    void ShrinkScrolling(float lacking)
    {
        var (longest, before) = (0f, -1f);
        while (longest > before)
        {
            before = longest;
            var (room, count) = (-lacking, 0);
            for (var i = 0; i < ChildCount; i++)
                if (CellAt(i) is { Scrolls: true } cell && cell.SlotSize[Along] > before)
                    (room, count) = (room + cell.SlotSize[Along], count + 1);
            if (count > 0)
                longest = Math.Max(before, room / count);
        }
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) is { Scrolls: true } cell)
                cell.SlotSize[Along] = Math.Min(cell.SlotSize[Along], longest);
    }

    float Asked(int axis)
    {
        var (sum, most) = (-Spacing, 0f);
        for (var i = 0; i < ChildCount; i++)
        {
            if (CellAt(i) is not { } cell)
                continue;
            var length = Asked(cell, axis);
            sum += WithGap(cell, length);
            most = Math.Max(most, length);
        }
        return axis == Along ? Math.Max(0, sum) : most;
    }

    static float Asked(Box cell, int axis) => axis == 0 ? cell.PreferredWidth : cell.PreferredHeight(cell.SlotSize.X);
}

/// <summary>Arranges boxes from left to right.</summary>
public sealed class Row() : LineLayout(0)
{
    /// <summary>The width, in design units, below which the boxes are stacked vertically instead of placed side by side.</summary>
    /// <remarks>
    /// Boxes along the sides of the row are then as high as they need, up to half of the space, or more if the other boxes need less than
    /// the other half. The others share the remaining space.
    /// </remarks>
    public float StacksBelowWidth { init => StacksBelow = value; }
}

/// <summary>Arranges boxes from top to bottom.</summary>
public sealed class Column() : LineLayout(1);
