namespace Pellorin.Engine;

/// <summary>Loads and closes scenes, and finds objects and components in all open scenes.</summary>
public sealed class Scenes
{
    readonly Dictionary<string, Func<IEnumerable<SceneObject>>> builders = [];
    readonly List<Scene> open = [];
    readonly Scene kept = new("kept");
    readonly List<SceneLoad> waiting = [];

    /// <summary>A number that increases whenever an object or component is added, activated or deactivated.</summary>
    /// <remarks>While the number stays the same, a search that found nothing need not be repeated.</remarks>
    public static int Version { get; internal set; }

    /// <summary>
    /// Raised after the old scenes were closed and before a new one opens, so that static fields can release the destroyed objects.
    /// </summary>
    /// <remarks>Objects refer to each other. So a single reference to one of them would keep the whole session in memory.</remarks>
    public static event Action? Replaced;

    /// <summary>All open scenes, starting with the one for objects that stay when other scenes are closed.</summary>
    public IEnumerable<Scene> Open => open.Prepend(kept);

    /// <summary>Registers the function that creates the objects of a scene. The function is called each time the scene is loaded.</summary>
    public void Register(string name, Func<IEnumerable<SceneObject>> builder) => builders[name] = builder;

    /// <summary>Replaces all open scenes with the scene of the given name at the start of the next frame.</summary>
    /// <remarks>Earlier load requests that are still waiting are canceled.</remarks>
    public SceneLoad Load(string name)
    {
        waiting.Clear();
        return Request(name, replace: true);
    }

    /// <summary>Loads the scene with the given name at the start of the next frame, and keeps the scenes that are already open.</summary>
    public SceneLoad LoadAdditional(string name) => Request(name, replace: false);

    public void Unload(string name)
    {
        if (open.Find(scene => scene.Name == name) is { } scene)
            Close(scene);
        Lifecycle.RunDestroys();
    }

    /// <summary>Moves an object out of its scene, so that it still exists after the scene is closed.</summary>
    /// <remarks>A new object that is not in a scene yet is activated.</remarks>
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
        // Some components ask only in OnStarted to be kept after a scene change, so they must be started before their scene is closed.
        Lifecycle.RunStarts();
        while (waiting.Count > 0)
        {
            var load = waiting[0];
            waiting.RemoveAt(0);
            if (load.Replace)
            {
                foreach (var scene in open.ToList())
                    Close(scene);
                Lifecycle.RunDestroys();
                App.Timers.RemoveDestroyed();
                Replaced?.Invoke();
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

/// <summary>The request to load a scene, which reports when the scene has been loaded.</summary>
public sealed class SceneLoad(string name, bool replace, Func<IEnumerable<SceneObject>> builder)
{
    public string Name => name;
    public bool IsDone { get; internal set; }

    internal bool Replace => replace;
    internal Func<IEnumerable<SceneObject>> Builder => builder;
}
