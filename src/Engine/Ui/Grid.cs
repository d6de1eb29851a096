using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Arranges boxes in rows and columns of cells that all have the same size.</summary>
/// <remarks>
/// With a fixed number of rows, the lines run from top to bottom, for lists that scroll sideways. Cells with a width of 0 share the width
/// among the columns.
/// </remarks>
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

    /// <summary>The number of columns. 0 means as many as fit.</summary>
    public int Columns
    {
        get => columns;
        set => Set(ref columns, value);
    }

    /// <summary>The number of rows, for a grid that scrolls sideways. 0 means as many as the boxes need.</summary>
    public int Rows
    {
        get => rows;
        set => Set(ref rows, value);
    }

    /// <summary>Whether cells grow, up to twice their width, so that they fill each row.</summary>
    /// <remarks>
    /// All rows then get about the same number of cells. For example, four cells form two rows of two, even if three would fit.
    /// </remarks>
    public bool FillsLines { get; init; }

    /// <summary>
    /// The number of cells in each row at the current width. If the number of rows is fixed, the number of cells in each column.
    /// </summary>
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
