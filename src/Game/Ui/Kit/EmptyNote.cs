namespace Pellorin.Ui;

/// <summary>Shows what lies in its box only while there is nothing else.</summary>
sealed class EmptyNote(Func<bool> isEmpty) : Widget, ILateFrameHook
{
    public void OnLateFrame()
    {
        foreach (var part in SceneObject.Children)
            part.Active = isEmpty();
    }
}
