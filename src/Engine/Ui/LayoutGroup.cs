using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Puts the boxes below its own in order.</summary>
public abstract class LayoutGroup : Widget, IContent
{
    Edges padding;
    Anchor align = Anchor.TopLeft;
    bool reversed;

    // what was found last, until something changes
    float? askedWidth, askedHeight;
    float heightFor;
    bool isArranged;
    Vector2 arrangedFor;

    public Edges Padding
    {
        get => padding;
        set => Set(ref padding, value);
    }

    /// <summary>Where the boxes gather when there is room left.</summary>
    public Anchor Align
    {
        get => align;
        set => Set(ref align, value);
    }

    /// <summary>From the other end: a row or grid begins at the right, a column at the bottom.</summary>
    public bool Reversed
    {
        get => reversed;
        set => Set(ref reversed, value);
    }

    public float AskedWidth => askedWidth ??= Padding.Sum.X + MeasureWidth();

    public float AskedHeight(float width)
    {
        if (askedHeight != null && heightFor == width)
            return askedHeight.Value;
        // measuring may use the slots for its notes
        isArranged = false;
        heightFor = width;
        return (askedHeight = Padding.Sum.Y + MeasureHeight(width - Padding.Sum.X)).Value;
    }

    /// <summary>The width that the cells ask for.</summary>
    protected abstract float MeasureWidth();

    protected abstract float MeasureHeight(float width);

    /// <summary>Gives each cell its slot in a box of this size.</summary>
    protected abstract void Arrange(Vector2 size);

    internal void ArrangeIn(Vector2 size)
    {
        if (isArranged && arrangedFor == size)
            return;
        // first, so that a cell which asks for its own place meanwhile gets the old one
        (isArranged, arrangedFor) = (true, size);
        Arrange(size);
    }

    internal void Forget()
    {
        isArranged = false;
        askedWidth = askedHeight = null;
    }

    protected int ChildCount => SceneObject.Children.Count;

    /// <summary>The child's box, or null when it takes no part.</summary>
    protected Box? CellAt(int index) =>
        SceneObject.Children[index] is { Active: true, Transform: Box { Floats: false } box } ? box : null;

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
