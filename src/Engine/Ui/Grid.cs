using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// Boxes in cells of one size, line by line. With a number of rows the lines run down, for lists that scroll sideways. Cells
/// of width 0 share the width among the columns.
/// </summary>
public sealed class Grid(float cellWidth, float cellHeight) : LayoutGroup
{
    Vector2 cellSize = new(cellWidth, cellHeight), spacing;
    int columns, rows;

    public Vector2 CellSize
    {
        get => cellSize;
        set => Set(ref cellSize, value);
    }

    public Vector2 Spacing
    {
        get => spacing;
        set => Set(ref spacing, value);
    }

    /// <summary>Boxes in a line; 0: as many as there is room for.</summary>
    public int Columns
    {
        get => columns;
        set => Set(ref columns, value);
    }

    /// <summary>Boxes in a line that runs down; 0: lines run across.</summary>
    public int Rows
    {
        get => rows;
        set => Set(ref rows, value);
    }

    /// <summary>
    /// Cells have at least their width, and grow until they fill the line, but not to more than twice that. The lines are about
    /// equally full: of four cells, where there is room for three, two stand above two.
    /// </summary>
    public bool FillsLines { get; init; }

    /// <summary>How many cells a line of the grid has as it stands.</summary>
    public int CellsInLine => rows > 0 ? rows : InLine(Box.Width - Padding.Sum.X, CountCells());

    protected override float MeasureWidth()
    {
        var count = CountCells();
        return Length(0, rows > 0 ? (count + rows - 1) / rows : columns > 0 ? Math.Min(columns, count) : count);
    }

    protected override float MeasureHeight(float width)
    {
        var count = CountCells();
        var inLine = InLine(width, count);
        return Length(1, rows > 0 ? Math.Min(rows, count) : (count + inLine - 1) / inLine);
    }

    protected override void Arrange(Vector2 size)
    {
        var count = CountCells();
        if (count == 0)
            return;
        var inLine = rows > 0 ? rows : InLine(size.X - Padding.Sum.X, count);
        var cell = cellSize;
        var share = (size.X - Padding.Sum.X + spacing.X) / inLine - spacing.X;
        if (FillsLines)
            cell.X = Math.Min(share, 2 * cell.X);
        else if (cell.X == 0 && columns > 0)
            cell.X = share;
        var lines = (count + inLine - 1) / inLine;
        var (across, down) = rows > 0 ? (lines, Math.Min(rows, count)) : (Math.Min(inLine, count), lines);
        var block = new Vector2(across, down) * (cell + spacing) - spacing;
        var corner = new Vector2(Padding.Left, Padding.Bottom) + (size - Padding.Sum - block) * Align.Point();

        var number = 0;
        for (var i = 0; i < ChildCount; i++)
        {
            if (CellAt(i) is not { } box)
                continue;
            var (line, place) = Math.DivRem(number++, inLine);
            var (x, y) = rows > 0 ? (line, place) : (place, line);
            if (Reversed)
                x = across - 1 - x;
            box.SlotSize = cell;
            box.SlotMin = corner + new Vector2(x, down - 1 - y) * (cell + spacing);
        }
    }

    int InLine(float width, int count)
    {
        if (columns > 0)
            return columns;
        var most = Math.Max(1, (int)((width + spacing.X + 0.01f) / (cellSize.X + spacing.X)));
        if (!FillsLines || count == 0)
            return most;
        var lines = (count + most - 1) / most;
        return (count + lines - 1) / lines;
    }

    float Length(int axis, int count) => Math.Max(0, count * (cellSize[axis] + spacing[axis]) - spacing[axis]);
}
