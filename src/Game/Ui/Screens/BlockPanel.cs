namespace Pellorin.Ui;

/// <summary>A panel that can be moved in front of the elements that cover it, and back again.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class BlockPanel : Component
{
    int siblingIndex = -1;
    SceneObject? parent;

    /// <summary>Stores the panel's parent and its position among the siblings, so that <see cref="Back"/> can restore both.</summary>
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
