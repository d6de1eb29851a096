namespace Pellorin.Engine;

/// <summary>A surface on which a part of the user interface is drawn: the box of its object and everything in this box.</summary>
/// <remarks>
/// Boxes without a canvas are invisible. A canvas at the top of a scene fills the screen. The boxes in it are measured in design units, but
/// their world positions in pixels. A canvas within another canvas has no effect until its order is set. Then it is drawn separately, and
/// the boxes around it no longer clip it.
/// </remarks>
public sealed class Canvas : Widget
{
    int? order;

    /// <summary>The drawing order. A canvas with a higher number is drawn on top of the others and receives touches first.</summary>
    /// <remarks>Of two canvases with the same number, the one that was opened later is on top.</remarks>
    public int Order
    {
        get => order ?? 0;
        set
        {
            order = value;
            if (IsActive)
                Show();
        }
    }

    /// <summary>The number of screen pixels per design unit. Layouts are designed for a screen of 1280 x 720 units.</summary>
    public float ScaleFactor => DesignSize.ScaleFor(App.Platform.Graphics);

    /// <summary>Whether this canvas has its own drawing order, instead of being drawn together with the canvas that contains it.</summary>
    internal bool IsDrawnSeparately { get; private set; }

    protected internal override void OnActivated() => Show();

    protected internal override void OnDeactivated()
    {
        IsDrawnSeparately = false;
        App.Ui.Hide(this);
    }

    void Show()
    {
        IsDrawnSeparately = order != null || SceneObject.Parent?.GetInParents<Canvas>() == null;
        if (IsDrawnSeparately)
            App.Ui.Show(this);
    }
}
