namespace Pellorin.Ui;

/// <summary>A layer that dims and blurs the city behind a screen.</summary>
public sealed class Overlay : Component
{
    public delegate void CloseHandler();

    readonly PopupBlure image = new() { Alpha = 0 };
    readonly CanvasGroup touches = new();

    /// <summary>Raised when the overlay has disappeared.</summary>
    public event CloseHandler? OnClose;

    public float alpha => image.Alpha;

    /// <summary>Builds the scene object of an overlay, which calls the given action when the player clicks beside the screen.</summary>
    public static SceneObject Build(Overlay overlay, Action onClick) => new("Overlay", Box.Fill(), active: false)
    {
        overlay,
        overlay.image,
        overlay.touches,
        new Button(onClick) { PressedScale = 1 },
    };

    public void SetAlpha(float value) => image.Alpha = value;

    /// <summary>Sets whether the overlay catches touches instead of letting them reach the city behind it.</summary>
    public void SetRaycastTarget(bool active) => touches.CatchesTouches = active;

    public void Disable() => SceneObject.Active = false;

    protected override void OnDeactivated() => OnClose.Raise(handler => handler());
}
