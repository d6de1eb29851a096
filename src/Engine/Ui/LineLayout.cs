using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// Boxes one after the other. Each has the size it asks for; one that stretches along the line (<see cref="Box.Fill"/>)
/// shares what is left, and one that stretches across it is as wide as the line; none is wider than its column. One without
/// length leaves no gap. Where room is lacking, some give way (<see cref="Box.GivesWayTo"/>), and then all that can scroll.
/// </summary>
public abstract class LineLayout(int along) : LayoutGroup
{
    float spacing;

    /// <summary>Whether a row is so narrow that its boxes stand one below the other.</summary>
    bool isTurned;

    public float Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>A row with less width than this is turned.</summary>
    protected float TurnsBelow { get; init; }

    int Along => isTurned ? 1 : along;

    /// <summary>Of a row as it is with room enough.</summary>
    protected override float MeasureWidth()
    {
        isTurned = false;
        return Asked(0);
    }

    protected override float MeasureHeight(float width)
    {
        isTurned = width < TurnsBelow;
        FindSizes(0, width);
        return Asked(1);
    }

    protected override void Arrange(Vector2 size)
    {
        var room = size - Padding.Sum;
        isTurned = room.X < TurnsBelow;
        FindSizes(0, room.X);
        FindSizes(1, room.Y);

        var total = -Spacing;
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) is { } cell)
                total += WithGap(cell, cell.SlotSize[Along]);

        // in shares from the bottom left, while columns run from the top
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
        var most = isTurned && axis == 1 ? Math.Max(room / 2, room - AskedByRest()) : (axis, Along) == (0, 1) ? room : float.MaxValue;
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

    /// <summary>In a turned row strips along any side are as wide as the row, and as high as they need.</summary>
    bool Stretches(Box cell, int axis) => !isTurned ? cell.Stretches(axis)
        : axis == 0 ? cell.Stretches(0) || cell.Stretches(1)
        : cell.Stretches(0) && cell.Stretches(1);

    /// <summary>What the boxes of a turned row need that share what is left.</summary>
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
        lacking = TakeFromWilling(lacking, scrolls: false);
        lacking = TakeFromWilling(lacking, scrolls: true);
        TakeFromScrolling(lacking);
    }

    /// <returns>What is still lacking.</returns>
    float TakeFromWilling(float lacking, bool scrolls)
    {
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) is { GivesWayTo: { } least } cell && cell.Scrolls == scrolls)
            {
                var spared = Math.Clamp(cell.SlotSize[Along] - least, 0, lacking);
                cell.SlotSize[Along] -= spared;
                lacking -= spared;
            }
        return lacking;
    }

    /// <summary>From the longest first: they end up equally long.</summary>
    void TakeFromScrolling(float lacking)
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

    static float Asked(Box cell, int axis) => axis == 0 ? cell.AskedWidth : cell.AskedHeight(cell.SlotSize.X);
}

/// <summary>Boxes from left to right.</summary>
public sealed class Row() : LineLayout(0)
{
    /// <summary>
    /// In less width than this they stand one below the other: strips along the sides as high as they need, but no more than
    /// half of the room or what the rest leaves, and the rest shares what is left.
    /// </summary>
    public float Narrow { init => TurnsBelow = value; }
}

/// <summary>Boxes from top to bottom.</summary>
public sealed class Column() : LineLayout(1);
