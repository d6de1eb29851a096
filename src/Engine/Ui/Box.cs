using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A rectangle of the user interface, which is placed by its parent's layout or by anchors relative to the parent.</summary>
/// <remarks>
/// A width or height that is not set follows the content. The placement is calculated when it is read, even on inactive objects, so nothing
/// has to be rebuilt. Under a right-to-left parent, everything is mirrored.
/// </remarks>
public partial class Box : Transform
{
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    Vector2 anchoredPosition, size;
    bool fitWidth, fitHeight;
    bool? rightToLeft;
    Vector2? clearance;
    float pressScale = 1, maxWidth = float.MaxValue;

    // The results of the last layout calculation.
    Vector3 localPosition;
    Vector2 actualSize, actualPivot;
    bool isRightToLeft;

    /// <summary>
    /// Creates a box of the given size in the middle of its parent. Without a width or height, the box takes the size of its content.
    /// </summary>
    /// <remarks>If the parent has a layout, that layout places the box instead.</remarks>
    public Box(float? width = null, float? height = null) => Ask(width, height);

    /// <summary>
    /// The point of the parent to which the bottom left corner of this box is attached, as fractions of the parent's size.
    /// </summary>
    /// <remarks>Where it differs from <see cref="AnchorMax"/>, the box stretches with the parent.</remarks>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }

    /// <summary>The point of the parent to which the top right corner of this box is attached, as fractions of the parent's size.</summary>
    /// <remarks>Where it differs from <see cref="AnchorMin"/>, the box stretches with the parent.</remarks>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    /// <summary>The point around which this box rotates and scales, as fractions of its size from the bottom left corner.</summary>
    /// <remarks>The position of the box is the position of this point.</remarks>
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>The position of this box's pivot relative to its anchor in the parent, in design units.</summary>
    public Vector2 AnchoredPosition
    {
        get
        {
            if (!IsInLayout)
                return anchoredPosition;
            Update();
            return SlotMin + scrolled + pivot * actualSize - AnchorPoint(((Box)Parent!).actualSize);
        }
        set
        {
            if (!IsInLayout)
                anchoredPosition = value;
            else if (((Box)Parent!).Scrolls)
                scrolled += value - AnchoredPosition;
            else
                SlotMin += value - AnchoredPosition;
            Changed();
        }
    }

    /// <summary>
    /// The requested size in design units, or the difference from the parent's size if the box stretches with its parent.
    /// </summary>
    /// <remarks>If the box has a margin, this difference is negative.</remarks>
    public Vector2 Size
    {
        get => size;
        set
        {
            fitWidth = fitHeight = false;
            Set(ref size, value);
        }
    }

    /// <summary>The maximum width of a box that is as wide as its content, in design units. Longer texts wrap.</summary>
    public float MaxWidth
    {
        get => maxWidth;
        set => Set(ref maxWidth, value);
    }

    /// <summary>Whether this box is as high as its content.</summary>
    public bool FitHeight
    {
        get => fitHeight;
        set => Set(ref fitHeight, value);
    }

    /// <summary>Limits this box to the size of its parent minus twice this value. Null means no limit.</summary>
    /// <remarks>For a centered box, this is the minimum margin: x on the left and right, y above and below.</remarks>
    public Vector2? Clearance
    {
        get => clearance;
        set => Set(ref clearance, value);
    }

    /// <summary>The length, in design units, to which this box may shrink if there is not enough space in its row or column.</summary>
    /// <remarks>
    /// Boxes with this limit shrink first. Among them, those that cannot scroll, such as images, shrink before those that can.
    /// </remarks>
    public float? MinLength { get; set; }

    /// <summary>Whether the parent's layout ignores this box, so that only its anchors place it.</summary>
    public bool IgnoresLayout { get; set; }

    /// <summary>Whether content outside of this box is hidden and cannot be touched.</summary>
    public bool Clips { get; set; }

    /// <summary>Whether this box stays visible and touchable outside of its parent, even if the parent clips its content.</summary>
    public bool IgnoresClip { get; set; }

    /// <summary>The width of the strip along each edge in which the content fades out, in design units.</summary>
    internal Edges Fading { get; set; }

    /// <summary>
    /// Whether the content of this box is mirrored for right-to-left text, such as the order of a row. Null inherits the parent's value.
    /// </summary>
    public bool? RightToLeft
    {
        get => rightToLeft;
        set => Set(ref rightToLeft, value);
    }

    /// <summary>Whether the content of this box is mirrored for right-to-left text, by its own setting or by that of a parent.</summary>
    public bool IsRightToLeft
    {
        get
        {
            Update();
            return isRightToLeft;
        }
    }

    /// <summary>The width of this box after layout, in design units.</summary>
    public float Width => ActualSize.X;

    /// <summary>The height of this box after layout, in design units.</summary>
    public float Height => ActualSize.Y;

    /// <summary>The size of this box after layout, in design units.</summary>
    public Vector2 ActualSize
    {
        get
        {
            Update();
            return actualSize;
        }
    }

    /// <summary>The pivot after mirroring: in a right-to-left parent, left and right are swapped.</summary>
    internal Vector2 ActualPivot
    {
        get
        {
            Update();
            return actualPivot;
        }
    }

    /// <summary>The position of this box's bottom left corner relative to its pivot, in design units.</summary>
    public Vector2 LocalMin
    {
        get
        {
            Update();
            return -actualPivot * actualSize;
        }
    }

    /// <summary>The position of this box's pivot relative to the parent's pivot, in design units.</summary>
    public override Vector3 LocalPosition
    {
        get
        {
            Update();
            return localPosition;
        }
        set
        {
            var way = value - LocalPosition;
            AnchoredPosition += new Vector2(IsMirrored ? -way.X : way.X, way.Y);
        }
    }

    /// <summary>
    /// The smallest upright rectangle that contains this box, in world coordinates. For the user interface, these are screen pixels.
    /// </summary>
    public ClipRectangle WorldRectangle
    {
        get
        {
            var min = LocalMin;
            var a = ToWorld(new(min, 0));
            var b = ToWorld(new(min + actualSize, 0));
            if (Rotation == 0)
                return new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
            var c = ToWorld(new(min.X + actualSize.X, min.Y, 0));
            var d = ToWorld(new(min.X, min.Y + actualSize.Y, 0));
            var (low, high) = (Vector3.Min(Vector3.Min(a, b), Vector3.Min(c, d)), Vector3.Max(Vector3.Max(a, b), Vector3.Max(c, d)));
            return new(low.X, low.Y, high.X, high.Y);
        }
    }

    /// <summary>
    /// The matrix that converts positions in this box, measured from its bottom left corner, into positions on the screen.
    /// </summary>
    internal Matrix3x2 Placement
    {
        get
        {
            var corner = ToWorld(new(LocalMin, 0));
            var (sin, cos) = Rotation == 0 ? (0, 1) : MathF.SinCos(Rotation * MathF.PI / 180);
            return new(cos * Scale.X, sin * Scale.X, -sin * Scale.Y, cos * Scale.Y, corner.X, corner.Y);
        }
    }

    /// <summary>Whether a layout has placed this box completely outside of the given area, so that it need not be drawn.</summary>
    /// <remarks>
    /// Long lists skip such rows, so that they cost no more than the visible ones. The distance must be at least the size of the box.
    /// </remarks>
    internal bool IsCellOutside(in ClipRectangle area)
    {
        if (!IsInLayout)
            return false;
        var own = WorldRectangle;
        var (width, height) = (own.Right - own.Left, own.Top - own.Bottom);
        return own.Left - width >= area.Right || own.Right + width <= area.Left
            || own.Bottom - height >= area.Top || own.Top + height <= area.Bottom;
    }

    /// <summary>Whether a point of the screen, in pixels, lies in this box.</summary>
    public bool Contains(Vector2 point)
    {
        if (Scale.X == 0 || Scale.Y == 0)
            return false;
        var inside = FromCorner(point);
        return inside.X >= 0 && inside.Y >= 0 && inside.X < actualSize.X && inside.Y < actualSize.Y;
    }

    /// <summary>
    /// Converts a point of the screen, in pixels, into a position in this box, from (0, 0) at the bottom left to (1, 1) at the top right.
    /// </summary>
    public Vector2 FractionAt(Vector2 point) => FromCorner(point) / Vector2.Max(ActualSize, new(0.001f));

    /// <summary>Converts a point of the screen into a position in design units, measured from this box's bottom left corner.</summary>
    /// <remarks>
    /// The result does not depend on whether a pressed button has shrunk. Otherwise, a finger at its edge would no longer be over the
    /// button.
    /// </remarks>
    Vector2 FromCorner(Vector2 point)
    {
        var local = FromWorld(new(point, Position.Z));
        var middle = ActualSize / 2;
        return middle + (new Vector2(local.X, local.Y) - LocalMin - middle) * pressScale;
    }

    /// <summary>The scale factor by which a button or other control shrinks while it is pressed.</summary>
    /// <remarks>It is separate from the local scale, which an animation may change at the same time.</remarks>
    internal float PressScale
    {
        get => pressScale;
        set
        {
            pressScale = value;
            Changed();
        }
    }

    /// <summary>
    /// The position that the parent's layout has chosen for this box, before any mirroring: its bottom left corner, relative to that of the
    /// parent.
    /// </summary>
    internal Vector2 SlotMin;

    /// <summary>The size that the parent's layout has chosen for this box.</summary>
    internal Vector2 SlotSize;

    /// <summary>The offset by which a scroll view has moved this box from its position in the layout.</summary>
    /// <remarks>It is kept when the layout arranges the boxes again.</remarks>
    Vector2 scrolled;

    bool IsInLayout => !IgnoresLayout && Parent is Box { Layout: not null };
    bool IsMirrored => Parent is Box { isRightToLeft: true };

    protected override (Vector3 Position, Vector3 Scale) Place()
    {
        var parent = Parent as Box;
        isRightToLeft = rightToLeft ?? parent?.isRightToLeft ?? false;
        if (parent == null && Canvas != null)
            return FillScreen();
        var parentSize = parent?.actualSize ?? default;

        // The position of this box's bottom left corner relative to the parent's one.
        Vector2 min;
        if (IsInLayout)
        {
            parent!.Layout!.ArrangeIn(parentSize);
            (min, actualSize) = (SlotMin + scrolled, SlotSize);
        }
        else
        {
            var largest = Clearance is { } free ? parentSize - 2 * free : new(float.PositiveInfinity);
            actualSize.X = Math.Min(largest.X, Stretches(0) ? (anchorMax.X - anchorMin.X) * parentSize.X + size.X : PreferredWidth);
            actualSize.Y = Math.Min(largest.Y,
                Stretches(1) ? (anchorMax.Y - anchorMin.Y) * parentSize.Y + size.Y : PreferredHeight(actualSize.X));
            min = AnchorPoint(parentSize) + anchoredPosition - pivot * actualSize;
        }

        actualPivot = pivot;
        if (IsMirrored)
        {
            min.X = parentSize.X - min.X - actualSize.X;
            actualPivot.X = 1 - pivot.X;
        }
        localPosition = new(min + actualPivot * actualSize - (parent?.actualPivot ?? default) * parentSize, 0);
        // A pressed button shrinks towards its middle, wherever its pivot is.
        var middle = new Vector3((new Vector2(0.5f) - actualPivot) * actualSize, 0);
        return (localPosition + middle * LocalScale * (1 - pressScale), LocalScale * new Vector3(pressScale, pressScale, 1));
    }

    (Vector3 Position, Vector3 Scale) FillScreen()
    {
        var (width, height) = App.Platform.Graphics.ScreenSize;
        var scale = Canvas!.ScaleFactor;
        actualSize = new Vector2(width, height) / scale;
        actualPivot = pivot;
        localPosition = new(pivot * new Vector2(width, height), 0);
        return (localPosition, LocalScale * new Vector3(scale, scale, 1));
    }

    Vector2 AnchorPoint(Vector2 parentSize) => parentSize * (anchorMin + (anchorMax - anchorMin) * pivot);

    void Ask(float? width, float? height)
    {
        (fitWidth, fitHeight) = (width == null, height == null);
        size = new(width ?? 0, height ?? 0);
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        PreferredSizeChanged();
    }
}
