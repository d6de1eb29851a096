using System.Numerics;

namespace Pellorin.Engine;

/// <summary>A control for a value between a minimum and a maximum, which the user sets by dragging.</summary>
/// <remarks>
/// The child object "Fill" covers the part below the value, and the child object "Handle" is placed at the value. Both are optional. In a
/// mirrored box, the slider starts at the right. At the minimum, the fill is hidden.
/// </remarks>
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

    /// <summary>The object that covers the part of the slider below the value. By default, this is the child object "Fill".</summary>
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

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Follow(pointer);
    }

    public bool WantsDrag(Vector2 way) => IsUsable && MathF.Abs(way.X) > MathF.Abs(way.Y);

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    protected internal override void OnActivated() => Show();

    void Follow(PointerEvent pointer)
    {
        if (!IsUsable)
            return;
        var place = Box.FractionAt(pointer.Position).X;
        var share = Box.IsRightToLeft ? 1 - place : place;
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
        part.AnchorMin = new(from, part.AnchorMin.Y);
        part.AnchorMax = new(to, part.AnchorMax.Y);
    }
}
