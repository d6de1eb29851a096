using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Shows which part of a scroll view's content is visible, and scrolls when the user drags the handle.</summary>
/// <remarks>It controls the scroll view that contains it. The child object "Handle" is the part that moves.</remarks>
public class Scrollbar : Widget, IDragged, IPointerDown, IPointerUp
{
    const float SmallestHandle = 0.08f;

    /// <summary>The length of hidden content, in design units, up to which there is no handle.</summary>
    /// <remarks>Then only the edge of a row is hidden.</remarks>
    const float Negligible = 8;

    ScrollView? view;
    SceneObject? handle;
    float grip;

    /// <summary>Whether the user holds the handle, which then follows only the pointer.</summary>
    /// <remarks>The length of a long list is an estimate that changes while it scrolls, so the handle would tremble.</remarks>
    bool isHeld;

    public bool IsHorizontal { get; set; }

    /// <summary>The scroll position, from 0 at the left or lower end to 1 at the right or upper end.</summary>
    public float Value
    {
        get;
        set
        {
            value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (field == value)
                return;
            field = value;
            Show();
        }
    }

    /// <summary>The visible fraction of the content, from 0 to 1, which sets the length of the handle.</summary>
    /// <remarks>At 1 there is nothing to scroll, and the handle is hidden.</remarks>
    public float Size
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Show();
        }
    } = 1;

    internal void Follow(ScrollView scrollView)
    {
        if (isHeld)
            return;
        var share = scrollView.VisibleShare[Axis];
        Size = scrollView.Box.ActualSize[Axis] * (1 - share) > Negligible * share ? share : 1;
        Value = scrollView.NormalizedPosition[Axis];
    }

    int Axis => IsHorizontal ? 0 : 1;

    protected internal override void OnActivated()
    {
        view = SceneObject.GetInParents<ScrollView>();
        handle = SceneObject.Find("Handle");
        isHeld = false;
        view?.Add(this);
        Show();
    }

    protected internal override void OnDeactivated() => view?.Remove(this);

    public void OnPointerDown(PointerEvent pointer)
    {
        // A press beside the handle moves the middle of the handle there.
        var share = Box.FractionAt(pointer.Position)[Axis];
        var (from, to) = HandleEnds();
        grip = share >= from && share <= to ? share - from : (to - from) / 2;
        MoveHandle(share);
    }

    public void OnPointerUp(PointerEvent pointer) => isHeld = false;

    public void OnDrag(PointerEvent pointer) => MoveHandle(Box.FractionAt(pointer.Position)[Axis]);

    public void OnDragEnd(PointerEvent pointer) => isHeld = false;

    void MoveHandle(float share)
    {
        isHeld = true;
        var (from, to) = HandleEnds();
        var free = 1 - (to - from);
        if (free <= 0)
            return;
        var before = Value;
        Value = (share - grip) / free;
        if (view.Alive() is not { } moved || Value == before)
            return;
        // The content moves by the same fraction of the remaining distance as the handle. If the length of the content is an estimate, the
        // content then still moves in the direction of the pointer, and reaches its end together with the handle.
        var position = moved.NormalizedPosition;
        position[Axis] = Value < before ? position[Axis] * Value / before : 1 - (1 - position[Axis]) * (1 - Value) / (1 - before);
        moved.NormalizedPosition = position;
    }

    (float From, float To) HandleEnds()
    {
        var length = Math.Clamp(Size, SmallestHandle, 1);
        return ((1 - length) * Value, (1 - length) * Value + length);
    }

    void Show()
    {
        if (handle is not { Transform: Box box })
            return;
        handle.Active = Size < 1;
        // Without a handle, presses go to the object below.
        Box.LocalScale = handle.Active ? Vector3.One : Vector3.Zero;
        var (from, to) = HandleEnds();
        // Scroll positions always count from the left, so undo the mirroring of a right-to-left box.
        if (IsHorizontal && Box.IsRightToLeft)
            (from, to) = (1 - to, 1 - from);
        box.AnchorMin = IsHorizontal ? new(from, 0) : new(0, from);
        box.AnchorMax = IsHorizontal ? new(to, 1) : new(1, to);
        box.Size = box.AnchoredPosition = Vector2.Zero;
    }
}
