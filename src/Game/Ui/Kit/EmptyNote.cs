namespace Pellorin.Ui;

/// <summary>Shows what lies in its box only while there is nothing else.</summary>
sealed class EmptyNote(Func<bool> isEmpty) : Widget, ILateFrameHook
{
    /// <summary>Not before it is known.</summary>
    protected override void OnActivated() => Show(false);

    public void OnLateFrame() => Show(isEmpty());

    void Show(bool shown)
    {
        foreach (var part in SceneObject.Children)
            part.Active = shown;
    }
}
