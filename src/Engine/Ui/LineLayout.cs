using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// Boxes one after the other. Each has the size it asks for; one that stretches along the line (<see cref="Box.Fill"/>)
/// shares what is left, and one that stretches across it is as wide as the line. Where room is lacking, what can scroll
/// gives way.
/// </summary>
public abstract class LineLayout(int along) : LayoutGroup
{
    float spacing;

    public float Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    protected override float MeasureWidth() => Asked(0);

    protected override float MeasureHeight(float width)
    {
        FindSizes(0, width);
        return Asked(1);
    }

    protected override void Arrange(Vector2 size)
    {
        var room = size - Padding.Sum;
        FindSizes(0, room.X);
        FindSizes(1, room.Y);

        var total = -Spacing;
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) is { } cell)
                total += cell.SlotSize[along] + Spacing;

        // in shares from the bottom left, while columns run from the top
        var gather = Align.Point();
        var corner = new Vector2(Padding.Left, Padding.Bottom);
        var free = room[along] - total;
        var way = along == 0 ? free * gather.X : free * (1 - gather.Y);
        for (var i = 0; i < ChildCount; i++)
        {
            if (CellAt(Reversed ? ChildCount - 1 - i : i) is not { } cell)
                continue;
            cell.SlotMin = corner + (room - cell.SlotSize) * gather;
            cell.SlotMin[along] = corner[along] + (along == 0 ? way : room.Y - way - cell.SlotSize.Y);
            way += cell.SlotSize[along] + Spacing;
        }
    }

    void FindSizes(int axis, float room)
    {
        var (stretching, left) = (0, room + Spacing);
        for (var i = 0; i < ChildCount; i++)
        {
            if (CellAt(i) is not { } cell)
                continue;
            left -= Spacing;
            if (!cell.Stretches(axis))
                left -= cell.SlotSize[axis] = Asked(cell, axis);
            else if (axis == along)
                stretching++;
            else
                cell.SlotSize[axis] = room + cell.Size[axis];
        }
        for (var i = 0; stretching > 0 && i < ChildCount; i++)
            if (CellAt(i) is { } cell && cell.Stretches(axis))
                cell.SlotSize[axis] = Math.Max(0, left / stretching + cell.Size[axis]);
        if (axis == along && left < -0.01f)
            Shrink(-left);
    }

    /// <summary>Takes the lacking room from the scroll views, and from the longest first: they end up equally long.</summary>
    void Shrink(float lacking)
    {
        var (longest, before) = (0f, -1f);
        while (longest > before)
        {
            before = longest;
            var (room, count) = (-lacking, 0);
            for (var i = 0; i < ChildCount; i++)
                if (CellAt(i) is { Scrolls: true } cell && cell.SlotSize[along] > before)
                    (room, count) = (room + cell.SlotSize[along], count + 1);
            if (count > 0)
                longest = Math.Max(before, room / count);
        }
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) is { Scrolls: true } cell)
                cell.SlotSize[along] = Math.Min(cell.SlotSize[along], longest);
    }

    float Asked(int axis)
    {
        var (sum, most) = (-Spacing, 0f);
        for (var i = 0; i < ChildCount; i++)
        {
            if (CellAt(i) is not { } cell)
                continue;
            var length = Asked(cell, axis);
            sum += length + Spacing;
            most = Math.Max(most, length);
        }
        return axis == along ? Math.Max(0, sum) : most;
    }

    static float Asked(Box cell, int axis) => axis == 0 ? cell.AskedWidth : cell.AskedHeight(cell.SlotSize.X);
}

/// <summary>Boxes from left to right.</summary>
public sealed class Row() : LineLayout(0);

/// <summary>Boxes from top to bottom.</summary>
public sealed class Column() : LineLayout(1);
