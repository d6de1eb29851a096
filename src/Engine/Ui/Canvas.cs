namespace Pellorin.Engine;

/// <summary>
/// A surface of the user interface: what is in no canvas is not drawn. At the top of a scene its box fills the screen, in
/// design units; world positions below it are pixels. On a box within another canvas it lifts that box over the others.
/// </summary>
public sealed class Canvas : Widget
{
    int order;

    /// <summary>A higher one is drawn later and touched first; among equals the younger one.</summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            if (IsActive)
                App.Ui.Show(this);
        }
    }

    /// <summary>The pixels of a design unit.</summary>
    public float ScaleFactor => DesignSize.ScaleFor(App.Platform.Graphics);

    protected internal override void OnActivated() => App.Ui.Show(this);

    protected internal override void OnDeactivated() => App.Ui.Hide(this);
}
