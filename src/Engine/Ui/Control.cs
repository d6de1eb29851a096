namespace Pellorin.Engine;

/// <summary>Something to press: it shrinks a little under the finger and looks pale when it cannot be used.</summary>
public abstract class Control : Widget, IPointerDown, IPointerUp
{
    /// <summary>The tint of what cannot be used now.</summary>
    public static readonly Color Grey = new(0.78f, 0.78f, 0.78f, 0.5f);

    const float PressSeconds = 0.08f;

    bool isPressed;

    /// <summary>Off: it catches touches, but does nothing.</summary>
    public virtual bool Interactable { get; set; } = true;

    /// <summary>Tints the object's first picture, or its text if it has none, while it cannot be used.</summary>
    public Color DisabledColor { get; set; } = Grey;

    /// <summary>The size under the finger; 1: stays as it is.</summary>
    public float PressedScale { get; set; } = 0.94f;

    /// <summary>Interactable, and not in a group that is not.</summary>
    public bool IsUsable
    {
        get
        {
            for (var o = SceneObject; o != null; o = o.Parent)
                if (o.Transform is Box { Group.Interactable: false })
                    return false;
            return Interactable;
        }
    }

    internal Color Tint => Interactable ? Color.White : DisabledColor;

    public virtual void OnPointerDown(PointerEvent pointer) => Press(IsUsable);

    public virtual void OnPointerUp(PointerEvent pointer) => Press(false);

    protected internal override void OnDeactivated()
    {
        isPressed = false;
        Box.Squeeze = 1;
    }

    /// <summary>Moves on towards the size it should have; false once it is there.</summary>
    internal bool Shrink(float seconds)
    {
        var target = isPressed && IsActive ? PressedScale : 1;
        var step = seconds / PressSeconds * (1 - PressedScale);
        Box.Squeeze += Math.Clamp(target - Box.Squeeze, -step, step);
        return Box.Squeeze != target;
    }

    void Press(bool pressed)
    {
        if (isPressed == pressed)
            return;
        isPressed = pressed;
        if (PressedScale != 1)
            App.Ui.Animate(this);
    }
}
