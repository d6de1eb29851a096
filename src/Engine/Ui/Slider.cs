using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// A value between two ends, set by dragging. Its child "Fill" covers the part below the value, its child "Handle" stands
/// at it; both may be missing. In a mirrored box it grows from the right, and below the least value there is nothing to cover.
/// </summary>
public class Slider : Control, IDragged
{
    public float Min
    {
        get;
        set
        {
            field = value;
            Value = Value;
            Show();
        }
    }

    public float Max
    {
        get;
        set
        {
            field = value;
            Value = Value;
            Show();
        }
    } = 1;

    public bool WholeNumbers { get; set; }
    public bool IsVertical { get; set; }

    public virtual float Value
    {
        get;
        set
        {
            value = float.IsNaN(value) ? Min : Math.Clamp(WholeNumbers ? MathF.Round(value) : value, Min, Math.Max(Min, Max));
            if (field == value)
                return;
            field = value;
            Show();
            Changed.Raise(listener => listener(value));
        }
    }

    /// <summary>What covers the part below the value; without a word, the child "Fill".</summary>
    public SceneObject? Fill
    {
        get => field.Alive() ?? SceneObject?.Find("Fill");
        set
        {
            field = value;
            Show();
        }
    }

    public event Action<float>? Changed;

    public void ClearListeners() => Changed = null;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Follow(pointer);
    }

    public bool WantsDrag(Vector2 way) => IsUsable && MathF.Abs(way.X) > MathF.Abs(way.Y) != IsVertical;

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    protected internal override void OnActivated() => Show();

    void Follow(PointerEvent pointer)
    {
        if (!IsUsable)
            return;
        var place = Box.ShareAt(pointer.Position);
        var share = IsVertical ? place.Y : Box.IsRightToLeft ? 1 - place.X : place.X;
        Value = Min + share * (Max - Min);
    }

    void Show()
    {
        var share = Max > Min ? (Value - Min) / (Max - Min) : 0;
        if (Fill is { Transform: Box fill } filled)
        {
            filled.Active = share > 0;
            if (filled.Get<Picture>() is { Fill: not null } picture)
                picture.FillAmount = share;
            else
                Tie(fill, 0, share);
        }
        if (SceneObject?.Find("Handle")?.Transform is Box handle)
            Tie(handle, share, share);
    }

    void Tie(Box part, float from, float to)
    {
        var (min, max) = (part.AnchorMin, part.AnchorMax);
        (min[IsVertical ? 1 : 0], max[IsVertical ? 1 : 0]) = (from, to);
        (part.AnchorMin, part.AnchorMax) = (min, max);
    }
}
