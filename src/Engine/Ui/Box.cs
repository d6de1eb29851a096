using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// A rectangle of the user interface. It hangs at its parent by anchors, or stands where the parent's layout puts it; a
/// size that is not given follows the content. All of it is found when somebody asks, on inactive objects too, so
/// there is nothing to rebuild. Under a right-to-left parent everything is mirrored.
/// </summary>
public partial class Box : Transform
{
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    Vector2 anchoredPosition, size;
    bool fitWidth, fitHeight;
    bool? rightToLeft;
    Vector2? clearance;
    float squeeze = 1, maxWidth = float.MaxValue;

    // the placement as found last
    Vector3 localPosition;
    Vector2 actualSize, actualPivot;
    bool isRightToLeft;

    /// <summary>A rectangle in the middle of its parent, or one for the parent's layout to place.</summary>
    public Box(float? width = null, float? height = null) => Ask(width, height);

    /// <summary>The part of the parent that the box is tied to, as shares from the bottom left. A span stretches the box.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    /// <summary>The point of the box that positions, turning and scaling go by, as shares from its bottom left.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>Where the pivot stands, seen from its place between the anchors.</summary>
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

    /// <summary>The size asked for; along an axis that the anchors stretch, what is added to their span (margins are below 0).</summary>
    public Vector2 Size
    {
        get => size;
        set
        {
            fitWidth = fitHeight = false;
            Set(ref size, value);
        }
    }

    /// <summary>As wide as the content asks for.</summary>
    public bool FitWidth
    {
        get => fitWidth;
        set => Set(ref fitWidth, value);
    }

    /// <summary>A box that is as wide as its content stops growing here; long texts wrap.</summary>
    public float MaxWidth
    {
        get => maxWidth;
        set => Set(ref maxWidth, value);
    }

    /// <summary>As high as the content asks for.</summary>
    public bool FitHeight
    {
        get => fitHeight;
        set => Set(ref fitHeight, value);
    }

    /// <summary>
    /// What stays free on either side of it, and above and below. In a parent that is too small for that, the box gets
    /// smaller than it asks for.
    /// </summary>
    public Vector2? Clearance
    {
        get => clearance;
        set => Set(ref clearance, value);
    }

    /// <summary>
    /// Where its row or column lacks room, it gives way down to this length, before boxes without such a word do: what cannot scroll
    /// first, such as pictures, and then what can.
    /// </summary>
    public float? GivesWayTo { get; set; }

    /// <summary>Left alone by the parent's layout.</summary>
    public bool Floats { get; init; }

    /// <summary>Shows its content only within its rectangle, and catches touches only there.</summary>
    public bool Clips { get; set; }

    /// <summary>How far from the edges where it clips its content begins to fade.</summary>
    internal Edges Fading { get; set; }

    /// <summary>
    /// Mirrors all that lies in this box, from the place of a corner badge to the order of a row. Without a word, as the
    /// parent does.
    /// </summary>
    public bool? RightToLeft
    {
        get => rightToLeft;
        set => Set(ref rightToLeft, value);
    }

    public bool IsRightToLeft
    {
        get
        {
            Update();
            return isRightToLeft;
        }
    }

    /// <summary>The true size, however it came about.</summary>
    public float Width => ActualSize.X;

    public float Height => ActualSize.Y;

    public Vector2 ActualSize
    {
        get
        {
            Update();
            return actualSize;
        }
    }

    /// <summary>The pivot as it counts here: mirrored under a right-to-left parent.</summary>
    internal Vector2 ActualPivot
    {
        get
        {
            Update();
            return actualPivot;
        }
    }

    /// <summary>The bottom left corner, seen from the pivot.</summary>
    public Vector2 LocalMin
    {
        get
        {
            Update();
            return -actualPivot * actualSize;
        }
    }

    /// <summary>The pivot's place, seen from the parent's pivot.</summary>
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

    /// <summary>The rectangle in the world, for the user interface in pixels of the screen; of a turned box, what it covers.</summary>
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

    /// <summary>Takes design units from the bottom left corner to the screen.</summary>
    internal Matrix3x2 Placement
    {
        get
        {
            var corner = ToWorld(new(LocalMin, 0));
            var (sin, cos) = Rotation == 0 ? (0, 1) : MathF.SinCos(Rotation * MathF.PI / 180);
            return new(cos * Scale.X, sin * Scale.X, -sin * Scale.Y, cos * Scale.Y, corner.X, corner.Y);
        }
    }

    /// <summary>
    /// Whether this is a cell of a layout that lies more than its own size outside: then nothing of it can be seen. So
    /// a long list costs as much as its visible rows.
    /// </summary>
    internal bool IsCellOutside(in ClipRectangle area)
    {
        if (!IsInLayout)
            return false;
        var own = WorldRectangle;
        var (width, height) = (own.Right - own.Left, own.Top - own.Bottom);
        return own.Left - width >= area.Right || own.Right + width <= area.Left
            || own.Bottom - height >= area.Top || own.Top + height <= area.Bottom;
    }

    /// <summary>Whether a point of the screen lies in the rectangle.</summary>
    public bool Contains(Vector2 point)
    {
        if (Scale.X == 0 || Scale.Y == 0)
            return false;
        var inside = FromCorner(point);
        return inside.X >= 0 && inside.Y >= 0 && inside.X < actualSize.X && inside.Y < actualSize.Y;
    }

    /// <summary>Where a point of the screen lies in the rectangle: (0, 0) is the bottom left corner, (1, 1) the top right one.</summary>
    public Vector2 ShareAt(Vector2 point) => FromCorner(point) / Vector2.Max(ActualSize, new(0.001f));

    /// <summary>As if it were not squeezed: whoever presses a button at its edge still holds it.</summary>
    Vector2 FromCorner(Vector2 point)
    {
        var local = FromWorld(new(point, Position.Z));
        var middle = ActualSize / 2;
        return middle + (new Vector2(local.X, local.Y) - LocalMin - middle) * squeeze;
    }

    /// <summary>A scale beside the local one, so that a pressed button can shrink while a tween pulses it.</summary>
    internal float Squeeze
    {
        get => squeeze;
        set
        {
            squeeze = value;
            Changed();
        }
    }

    /// <summary>The bottom left corner and size that the parent's layout chose, in the parent's rectangle.</summary>
    internal Vector2 SlotMin, SlotSize;

    /// <summary>How far a scroll view has moved it from there. That lasts when the layout puts all in order again.</summary>
    Vector2 scrolled;

    bool IsInLayout => !Floats && Parent is Box { Layout: not null };
    bool IsMirrored => Parent is Box { isRightToLeft: true };

    protected override (Vector3 Position, Vector3 Scale) Place()
    {
        var parent = Parent as Box;
        isRightToLeft = rightToLeft ?? parent?.isRightToLeft ?? false;
        if (parent == null && Canvas != null)
            return FillScreen();
        var parentSize = parent?.actualSize ?? default;

        // the bottom left corner in the parent's rectangle
        Vector2 min;
        if (IsInLayout)
        {
            parent!.Layout!.ArrangeIn(parentSize);
            (min, actualSize) = (SlotMin + scrolled, SlotSize);
        }
        else
        {
            var largest = Clearance is { } free ? parentSize - 2 * free : new(float.PositiveInfinity);
            actualSize.X = Math.Min(largest.X, Stretches(0) ? (anchorMax.X - anchorMin.X) * parentSize.X + size.X : AskedWidth);
            actualSize.Y = Math.Min(largest.Y, Stretches(1) ? (anchorMax.Y - anchorMin.Y) * parentSize.Y + size.Y : AskedHeight(actualSize.X));
            min = AnchorPoint(parentSize) + anchoredPosition - pivot * actualSize;
        }

        actualPivot = pivot;
        if (IsMirrored)
        {
            min.X = parentSize.X - min.X - actualSize.X;
            actualPivot.X = 1 - pivot.X;
        }
        localPosition = new(min + actualPivot * actualSize - (parent?.actualPivot ?? default) * parentSize, 0);
        // squeezed around the middle, wherever the pivot is
        var middle = new Vector3((new Vector2(0.5f) - actualPivot) * actualSize, 0);
        return (localPosition + middle * LocalScale * (1 - squeeze), LocalScale * new Vector3(squeeze, squeeze, 1));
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
        AskedSizeChanged();
    }
}
