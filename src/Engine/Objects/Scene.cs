namespace Pellorin.Engine;

/// <summary>A named set of object trees that come and go together.</summary>
public sealed class Scene(string name)
{
    public string Name => name;
    public IReadOnlyList<SceneObject> Roots => RootList;

    internal List<SceneObject> RootList { get; } = [];

    /// <summary>Brings trees to life. All of them can be found before the first creation hook runs.</summary>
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
