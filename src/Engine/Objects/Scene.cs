namespace Pellorin.Engine;

/// <summary>A named group of scene objects that are loaded and destroyed together.</summary>
public sealed class Scene(string name)
{
    public string Name => name;
    public IReadOnlyList<SceneObject> Roots => RootList;

    internal List<SceneObject> RootList { get; } = [];

    /// <summary>Adds top-level objects to the scene and activates them.</summary>
    /// <remarks>All of them can already be found when the first creation hook runs.</remarks>
    public void Add(params IEnumerable<SceneObject> roots)
    {
        var added = roots.ToList();
        foreach (var root in added)
        {
            RootList.Add(root);
            root.EnterScene(this);
        }
        Scenes.Version++;
        foreach (var root in added)
            Lifecycle.Refresh(root);
    }
}
