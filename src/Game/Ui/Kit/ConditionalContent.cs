namespace Pellorin.Ui;

/// <summary>Shows its child objects only while a condition is true. For example, it shows a message while a list is empty.</summary>
sealed class ConditionalContent(Func<bool> isEmpty) : Widget, ILateFrameHook
{
    /// <summary>Hides the child objects until the condition is checked in the first frame.</summary>
    protected override void OnActivated() => Show(false);

    public void OnLateFrame() => Show(isEmpty());

    void Show(bool shown)
    {
        foreach (var part in SceneObject.Children)
            part.Active = shown;
    }
}
