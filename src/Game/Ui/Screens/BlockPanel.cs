namespace Pellorin.Ui;

/// <summary>Can be lifted out of its place, above what covers it there, and put back. Nothing in the game uses it.</summary>
public sealed class BlockPanel : Component
{
    int siblingIndex = -1;
    SceneObject? parent;

    /// <summary>Remembers the place.</summary>
    public void Init() => (parent, siblingIndex) = (SceneObject.Parent, SceneObject.SiblingIndex);

    public void MoveTo(SceneObject? newParent, int siblingIndex)
    {
        SceneObject.SetParent(newParent, keepWorldPlacement: true);
        SceneObject.SiblingIndex = siblingIndex;
    }

    public void Back()
    {
        if (siblingIndex >= 0)
            MoveTo(parent, siblingIndex);
    }
}
