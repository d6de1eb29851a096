namespace Pellorin.Engine;

/// <summary>Creates, activates, starts and destroys components, and calls their hooks for each of these steps.</summary>
/// <remarks>
/// Every change of a tree (added, activated, deactivated or moved) ends in <see cref="Refresh(SceneObject)"/>, which compares the state of
/// each component with the state that it should have.
/// </remarks>
static class Lifecycle
{
    static readonly Stack<List<Component>> spareLists = new();
    static readonly Queue<Component> toStart = new();
    static readonly List<Destroyable> doomed = [];

    internal static void Refresh(SceneObject root)
    {
        var components = spareLists.TryPop(out var spare) ? spare : [];
        Collect(root, root.Scene != null && root.Parent?.ActiveInHierarchy != false, components);
        Refresh(components);
        components.Clear();
        spareLists.Push(components);
    }

    internal static void Refresh(Component component) => Refresh([component]);

    static void Collect(SceneObject o, bool parentActive, List<Component> into)
    {
        o.ActiveInHierarchy = parentActive && o.Active;
        into.AddRange(o.Components);
        foreach (var child in o.Children)
            Collect(child, o.ActiveInHierarchy, into);
    }

    static void Refresh(List<Component> components)
    {
        Scenes.Version++;
        foreach (var component in components)
            if (component.IsActive && !ShouldBeActive(component))
                Deactivate(component);
        foreach (var component in components)
            if (component is { IsCreated: false, IsDestroyed: false, SceneObject.ActiveInHierarchy: true })
                Create(component);
        foreach (var component in components)
            if (component is { IsActive: false, IsCreated: true } && ShouldBeActive(component))
                Activate(component);
    }

    static bool ShouldBeActive(Component component) =>
        component is { Enabled: true, IsDestroyed: false, SceneObject.ActiveInHierarchy: true };

    static void Create(Component component)
    {
        component.IsCreated = true;
        try
        {
            component.OnCreated().LogFailure(component);
        }
        catch (Exception error)
        {
            Log.Error(error, component);
        }
    }

    static void Activate(Component component)
    {
        component.IsActive = true;
        if (!component.IsStarted)
            toStart.Enqueue(component);
        App.List(component);
        Call(component, static c => c.OnActivated());
    }

    static void Deactivate(Component component)
    {
        component.IsActive = false;
        Call(component, static c => c.OnDeactivated());
    }

    /// <summary>Calls the start hook of all components that have become active for the first time.</summary>
    /// <remarks>This includes components that are activated by one of these hooks.</remarks>
    internal static void RunStarts()
    {
        while (toStart.TryDequeue(out var component))
        {
            if (component.IsStarted || !component.IsActive)
                continue;
            component.IsStarted = true;
            Call(component, static c => c.OnStarted());
        }
    }

    internal static void Destroy(Destroyable mortal)
    {
        if (mortal.IsDestroyed || doomed.Contains(mortal))
            return;
        if (mortal is SceneObject { Scene: null } unborn)
            unborn.LeaveScene();
        else
            doomed.Add(mortal);
    }

    /// <summary>Destroys all objects and components that were marked for destruction in this frame.</summary>
    /// <remarks>
    /// All of them still work and can be found until the last destroy hook has run, because a manager's hook may need other managers that
    /// are destroyed with it.
    /// </remarks>
    internal static void RunDestroys()
    {
        for (var i = 0; i < doomed.Count; i++)
        {
            if (doomed[i] is Component single)
                Dismiss([single]);
            else if (doomed[i] is SceneObject o)
                Dismiss(o.Tree().SelectMany(x => x.Components).ToList());
        }
        foreach (var mortal in doomed)
        {
            if (mortal is SceneObject o)
                o.LeaveScene();
            else if (mortal is Component component)
                component.SceneObject.Remove(component);
            mortal.IsDestroyed = true;
        }
        doomed.Clear();
    }

    static void Dismiss(List<Component> components)
    {
        foreach (var component in components)
            if (component.IsActive)
                Deactivate(component);
        foreach (var component in components)
        {
            if (!component.IsCreated)
                continue;
            component.IsCreated = false;
            Call(component, static c => c.OnDestroyed());
        }
    }

    static void Call(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception error)
        {
            Log.Error(error, component);
        }
    }

    internal static void Reset()
    {
        toStart.Clear();
        doomed.Clear();
    }
}
