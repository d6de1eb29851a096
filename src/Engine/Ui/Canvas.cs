namespace Pellorin.Engine;

/// <summary>
/// A surface of the user interface: what is in no canvas is not drawn. At the top of a scene its box fills the screen, in
/// design units; world positions below it are pixels. Within another canvas it changes nothing until it gets an order of
/// its own, which lifts its box out of the tree and its clips.
/// </summary>
public sealed class Canvas : Widget
{
    int? order;

    /// <summary>A higher one is drawn later and touched first; among equals the younger one.</summary>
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

    /// <summary>The pixels of a design unit.</summary>
    public float ScaleFactor => DesignSize.ScaleFor(App.Platform.Graphics);

    /// <summary>Whether it has its own turn, and is no part of the canvas around it.</summary>
    internal bool StandsAlone { get; private set; }

    protected internal override void OnActivated() => Show();

    protected internal override void OnDeactivated()
    {
        StandsAlone = false;
        App.Ui.Hide(this);
    }

    void Show()
    {
        StandsAlone = order != null || SceneObject.Parent?.GetInParents<Canvas>() == null;
        if (StandsAlone)
            App.Ui.Show(this);
    }
}
