namespace Pellorin.Ui;

/// <summary>Shows its child objects only while a condition is true, for example a message while a list is empty.</summary>
sealed class ConditionalContent(Func<bool> isEmpty) : Widget, ILateFrameHook
{
    /// <summary>Hides the child objects until the condition is checked for the first time.</summary>
    /// <remarks>This happens in the first frame.</remarks>
    protected override void OnActivated() => Show(false);

    public void OnLateFrame() => Show(isEmpty());

    void Show(bool shown)
    {
        foreach (var part in SceneObject.Children)
            part.Active = shown;
    }
}
