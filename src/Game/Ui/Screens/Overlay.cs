namespace Pellorin.Ui;

/// <summary>Dims and blurs the city behind a screen.</summary>
public sealed class Overlay : Component
{
    public delegate void CloseHandler();

    readonly PopupBlure image = new() { Alpha = 0 };
    readonly CanvasGroup touches = new();

    /// <summary>It no longer shows.</summary>
    public event CloseHandler? OnClose;

    public float alpha => image.Alpha;

    /// <param name="onClick">What a tap beside the screen does.</param>
    public static SceneObject Build(Overlay overlay, Action onClick) => new("Overlay", Box.Fill(), active: false)
    {
        overlay,
        overlay.image,
        overlay.touches,
        new Button(onClick) { PressedScale = 1 },
    };

    public void SetAlpha(float value) => image.Alpha = value;

    /// <summary>Off: touches go through to the city.</summary>
    public void SetRaycastTarget(bool active) => touches.CatchesTouches = active;

    public void Disable() => SceneObject.Active = false;

    protected override void OnDeactivated() => OnClose.Raise(handler => handler());
}
