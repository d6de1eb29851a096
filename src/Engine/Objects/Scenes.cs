namespace Pellorin.Engine;

/// <summary>The open scenes, how they are loaded, and the search through them.</summary>
public sealed class Scenes
{
    readonly Dictionary<string, Func<IEnumerable<SceneObject>>> builders = [];
    readonly List<Scene> open = [];
    readonly Scene kept = new("kept");
    readonly List<SceneLoad> waiting = [];

    /// <summary>Counts up when objects or components appear, so that a search which found nothing need not be repeated.</summary>
    public static int Version { get; internal set; }

    public IEnumerable<Scene> Open => open.Prepend(kept);

    /// <summary>Tells what a scene holds; the trees are built anew at each load.</summary>
    public void Register(string name, Func<IEnumerable<SceneObject>> builder) => builders[name] = builder;

    /// <summary>Replaces all open scenes, before anything else in the next frame. Loads that still wait are dropped.</summary>
    public SceneLoad Load(string name)
    {
        waiting.Clear();
        return Request(name, replace: true);
    }

    /// <summary>Opens a scene beside the others, without holding up this frame.</summary>
    public SceneLoad LoadBeside(string name) => Request(name, replace: false);

    public void Unload(string name)
    {
        if (open.Find(scene => scene.Name == name) is { } scene)
            Close(scene);
        Lifecycle.RunDestroys();
    }

    /// <summary>Takes an object out of its scene, so that it outlives it, or brings a new tree to life outside of them all.</summary>
    public void Keep(SceneObject root)
    {
        if (root.IsDestroyed || root.Scene == kept)
            return;
        root.SetParent(null, keepWorldPlacement: true);
        if (root.Scene == null)
        {
            kept.Add(root);
            return;
        }
        root.Scene.RootList.Remove(root);
        kept.RootList.Add(root);
        root.EnterScene(kept);
    }

    public T? Find<T>(bool includeInactive = false) where T : class => FindAll<T>(includeInactive).FirstOrDefault();

    public IEnumerable<T> FindAll<T>(bool includeInactive = false) where T : class =>
        AllObjects(includeInactive).SelectMany(o => o.Components).OfType<T>();

    public SceneObject? FindByName(string name) => AllObjects(false).FirstOrDefault(o => o.Name == name);

    public IEnumerable<SceneObject> FindByTag(string tag) => AllObjects(false).Where(o => o.Tag == tag);

    IEnumerable<SceneObject> AllObjects(bool includeInactive) =>
        Open.SelectMany(scene => scene.Roots).Where(root => includeInactive || root.Active).SelectMany(root => root.Tree(includeInactive));

    SceneLoad Request(string name, bool replace)
    {
        if (!builders.TryGetValue(name, out var builder))
            throw new ArgumentException($"There is no scene \"{name}\".");
        var load = new SceneLoad(name, replace, builder);
        waiting.Add(load);
        return load;
    }

    internal void RunLoads()
    {
        if (waiting.Count == 0)
            return;
        Lifecycle.RunStarts(); // some ask only there to outlive their scene
        while (waiting.Count > 0)
        {
            var load = waiting[0];
            waiting.RemoveAt(0);
            if (load.Replace)
            {
                foreach (var scene in open.ToList())
                    Close(scene);
                Lifecycle.RunDestroys();
            }
            var opened = new Scene(load.Name);
            open.Add(opened);
            try
            {
                opened.Add(load.Builder());
            }
            catch (Exception error)
            {
                Log.Error(error, $"building the scene {load.Name}");
            }
            load.IsDone = true;
            Lifecycle.RunStarts();
        }
    }

    internal void CloseAll()
    {
        foreach (var scene in Open.ToList())
            Close(scene);
        Lifecycle.RunDestroys();
    }

    void Close(Scene scene)
    {
        foreach (var root in scene.Roots)
            root.Destroy();
        open.Remove(scene);
    }
}

/// <summary>A scene on its way.</summary>
public sealed class SceneLoad(string name, bool replace, Func<IEnumerable<SceneObject>> builder)
{
    public string Name => name;
    public bool IsDone { get; internal set; }

    internal bool Replace => replace;
    internal Func<IEnumerable<SceneObject>> Builder => builder;
}
