using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Base class of rows, columns and grids, which arrange the boxes of an object's children.</summary>
public abstract class LayoutGroup : Widget, IContent
{
    Edges padding;
    Anchor align = Anchor.TopLeft;
    bool reversed;

    // The cached results of the last measurement and arrangement. They are valid until the content or a setting changes.
    float? askedWidth, askedHeight;
    float heightFor;
    bool isArranged;
    Vector2 arrangedFor;

    public Edges Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>Where the boxes are placed if there is more space than they need.</summary>
    public Anchor Align
    {
        get => align;
        set => Set(ref align, value);
    }

    /// <summary>Whether the boxes are arranged from the other end: from the right in a row or grid, from the bottom in a column.</summary>
    public bool Reversed
    {
        get => reversed;
        set => Set(ref reversed, value);
    }

    public float PreferredWidth => askedWidth ??= Padding.Sum.X + MeasureWidth();

    public float PreferredHeight(float width)
    {
        if (askedHeight != null && heightFor == width)
            return askedHeight.Value;
        // Measuring may overwrite the sizes that the last arrangement has stored in the boxes, so they must be arranged again.
        isArranged = false;
        heightFor = width;
        return (askedHeight = Padding.Sum.Y + MeasureHeight(width - Padding.Sum.X)).Value;
    }

    /// <summary>Returns the total width that the arranged boxes need, without the padding.</summary>
    protected abstract float MeasureWidth();

    /// <summary>Returns the total height that the arranged boxes need at the given width, without the padding.</summary>
    protected abstract float MeasureHeight(float width);

    /// <summary>Sets the position and size of each arranged box within a parent of the given size.</summary>
    protected abstract void Arrange(Vector2 size);

    internal void ArrangeIn(Vector2 size)
    {
        if (isArranged && arrangedFor == size)
            return;
        // Must come first: a box that reads its own position while it is arranged then gets the old one instead of starting another
        // arrangement.
        (isArranged, arrangedFor) = (true, size);
        Arrange(size);
    }

    internal void Forget()
    {
        isArranged = false;
        askedWidth = askedHeight = null;
    }

    protected int ChildCount => SceneObject.Children.Count;

    /// <summary>Returns the box of the child object with the given index, or null if this layout does not arrange it.</summary>
    /// <remarks>A layout ignores children that are inactive or placed only by their anchors.</remarks>
    protected Box? CellAt(int index) =>
        SceneObject.Children[index] is { Active: true, Transform: Box { IgnoresLayout: false } box } ? box : null;

    protected int CountCells()
    {
        var count = 0;
        for (var i = 0; i < ChildCount; i++)
            if (CellAt(i) != null)
                count++;
        return count;
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (SceneObject != null)
            Box.ContentResized();
    }
}
