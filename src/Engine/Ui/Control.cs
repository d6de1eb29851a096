namespace Pellorin.Engine;

/// <summary>Base class of buttons and other controls that the user can press.</summary>
/// <remarks>A control shrinks a little while it is pressed, and looks pale while it is disabled.</remarks>
public abstract class Control : Widget, IPointerDown, IPointerUp
{
    /// <summary>The default color that tints a disabled control.</summary>
    public static readonly Color Grey = new(0.78f, 0.78f, 0.78f, 0.5f);

    const float PressSeconds = 0.08f;

    bool isPressed;

    /// <summary>Whether the control reacts to touches. If false, it still blocks touches for the objects behind it.</summary>
    public virtual bool Interactable { get; set; } = true;

    /// <summary>The color that tints the control while it is disabled.</summary>
    /// <remarks>It applies to the control's first image, or to its text if there is no image.</remarks>
    public Color DisabledColor { get; set; } = Grey;

    /// <summary>The scale factor of the control while it is pressed. With 1, the control does not shrink.</summary>
    public float PressedScale { get; set; } = 0.94f;

    /// <summary>Whether the control reacts to touches, because it is enabled itself and so are all canvas groups that contain it.</summary>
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

    public virtual void OnPointerDown(PointerEvent pointer) => Press(IsUsable && !pointer.PreventsClick);

    public virtual void OnPointerUp(PointerEvent pointer) => Press(false);

    protected internal override void OnDeactivated()
    {
        isPressed = false;
        Box.PressScale = 1;
    }

    /// <summary>
    /// Animates the control towards its pressed or normal size for the given time. Returns false when that size is reached.
    /// </summary>
    internal bool Shrink(float seconds)
    {
        var target = isPressed && IsActive ? PressedScale : 1;
        var step = seconds / PressSeconds * (1 - PressedScale);
        Box.PressScale += Math.Clamp(target - Box.PressScale, -step, step);
        return Box.PressScale != target;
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
