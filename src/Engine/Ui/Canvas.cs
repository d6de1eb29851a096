namespace Pellorin.Engine;

/// <summary>A surface on which the user interface is drawn. Boxes that are not below a canvas are invisible.</summary>
/// <remarks>
/// At the top of a scene, its box fills the screen and is measured in design units; world positions below it are pixels. Within another
/// canvas it has no effect until its order is set. Then it is drawn separately, and the boxes around it no longer clip it.
/// </remarks>
public sealed class Canvas : Widget
{
    int? order;

    /// <summary>
    /// The drawing order of this canvas. A canvas with a higher order is drawn above the others and gets touches first. Among equal ones,
    /// the one that was opened last is on top.
    /// </summary>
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

    /// <summary>The number of screen pixels per design unit. Layouts are designed for a screen of 1280 x 720 such units.</summary>
    public float ScaleFactor => DesignSize.ScaleFor(App.Platform.Graphics);

    /// <summary>Whether this canvas is drawn separately instead of as a part of the canvas around it.</summary>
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
