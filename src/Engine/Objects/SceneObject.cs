using System.Collections;

namespace Pellorin.Engine;

/// <summary>An object in a scene. It has a name, a position, child objects, and components that give it behavior and appearance.</summary>
/// <remarks>
/// In the user interface, the last child is drawn on top. Trees are built with initialisers and do nothing until they are added to a scene,
/// or to an object in a scene.
/// </remarks>
public sealed class SceneObject : Destroyable, IEnumerable
{
    readonly List<Component> components = [];
    readonly List<SceneObject> children = [];
    bool active;

    public SceneObject(string name, Transform? transform = null, bool active = true)
    {
        this.active = active;
        Name = name;
        Transform = transform ?? new Transform();
        Transform.SceneObject = this;
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public Transform Transform { get; }

    /// <summary>The rectangle of this object in the user interface. Throws an exception if the object was created without a box.</summary>
    public Box Box => Transform as Box ?? throw new InvalidOperationException(
        $"{this} needs a box to be in the user interface: new SceneObject(\"{Name}\", Box.Fill()).");

    /// <summary>The scene that contains this object. Null until the object is added to a scene, and again after it is destroyed.</summary>
    public Scene? Scene { get; private set; }

    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    /// <summary>Whether this object itself is switched on. It is only visible while all its parents are switched on, too.</summary>
    /// <remarks>The same applies to the hooks of its components, but not to their delayed calls.</remarks>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || IsDestroyed)
                return;
            active = value;
            Parent?.Transform.ContentChanged();
            if (Scene != null)
                Lifecycle.Refresh(this);
        }
    }

    public bool ActiveInHierarchy { get; internal set; }

    public T Add<T>(T component) where T : Component
    {
        component.SceneObject = this;
        if (component is Widget)
            _ = Box;
        components.Add(component);
        Transform.ContentChanged();
        if (Scene != null)
            Lifecycle.Refresh(component);
        return component;
    }

    public void Add(Component component) => Add<Component>(component);

    /// <summary>Adds a child object, together with all objects below it.</summary>
    /// <remarks>If this object is in a scene, the child enters that scene and is activated.</remarks>
    public void Add(SceneObject child) => child.SetParent(this);

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    public IEnumerable<T> GetAll<T>() where T : class => components.OfType<T>();

    /// <summary>Returns the first component of the given type on this object or any object below it. Null if there is none.</summary>
    /// <remarks>The search is depth-first.</remarks>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if ((includeInactive || child.active) && child.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    public IEnumerable<T> GetAllInChildren<T>(bool includeInactive = false) where T : class =>
        Tree(includeInactive).SelectMany(o => o.components).OfType<T>();

    /// <summary>
    /// Returns the component of the given type on this object, or on the nearest parent that has one. Null if there is none.
    /// </summary>
    public T? GetInParents<T>() where T : class
    {
        for (var o = this; o != null; o = o.Parent)
            if (o.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// Returns the child object with the given name, or a deeper one by a path of names such as "Frame/Title". Null if there is none.
    /// </summary>
    public SceneObject? Find(string path)
    {
        var found = this;
        foreach (var name in path.Split('/'))
            if ((found = found.children.Find(child => child.Name == name)) == null)
                return null;
        return found;
    }

    /// <summary>Returns this object and all objects below it, parents before their children.</summary>
    public IEnumerable<SceneObject> Tree(bool includeInactive = true)
    {
        yield return this;
        foreach (var child in children)
            if (includeInactive || child.active)
                foreach (var deeper in child.Tree(includeInactive))
                    yield return deeper;
    }

    /// <summary>Moves this object and its children under a new parent, or to the top level of its scene if the parent is null.</summary>
    /// <param name="keepWorldPlacement">Whether the object keeps its position, size, scale and rotation in the world.</param>
    public void SetParent(SceneObject? parent, bool keepWorldPlacement = false)
    {
        if (IsDestroyed || parent is { IsDestroyed: true } || parent == Parent)
            return;
        for (var above = parent; above != null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"{this} cannot stand below itself.");
        if (Scene != null && parent is { Scene: null })
            throw new InvalidOperationException($"{this} lives in a scene and cannot go back into the unfinished tree of {parent}.");

        var (position, scale, rotation) = (Transform.Position, Transform.Scale, Transform.Rotation);
        var size = (Transform as Box)?.ActualSize ?? default;
        Siblings?.Remove(this);
        Parent?.Transform.ContentChanged();
        Parent = parent;
        if (parent != null)
            parent.children.Add(this);
        else
            Scene?.RootList.Add(this);
        Transform.Changed();
        parent?.Transform.ContentChanged();
        if (keepWorldPlacement)
        {
            (Transform as Box)?.KeepSize(size);
            (Transform.Position, Transform.Scale, Transform.Rotation) = (position, scale, rotation);
        }

        if (parent?.Scene is { } scene && scene != Scene)
            EnterScene(scene);
        if (Scene != null)
            Lifecycle.Refresh(this);
    }

    /// <summary>The index of this object among the children of its parent.</summary>
    /// <remarks>In the user interface, the child with index 0 is drawn first, and the last one on top.</remarks>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } siblings)
                return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent?.Transform.ContentChanged();
        }
    }

    /// <summary>Destroys this object and its children at the end of the current frame.</summary>
    /// <remarks>Until then, they continue to work. An object that is not in a scene is destroyed at once.</remarks>
    public void Destroy() => Lifecycle.Destroy(this);

    public override string ToString() => Parent == null ? Name : Parent + "/" + Name;

    IEnumerator IEnumerable.GetEnumerator() => children.GetEnumerator();

    internal void EnterScene(Scene scene)
    {
        Scene = scene;
        foreach (var child in children)
            child.EnterScene(scene);
    }

    internal void LeaveScene()
    {
        Siblings?.Remove(this);
        Parent?.Transform.ContentChanged();
        Parent = null;
        foreach (var o in Tree())
        {
            o.Scene = null;
            o.IsDestroyed = true;
            o.ActiveInHierarchy = false;
            foreach (var component in o.components)
                component.IsDestroyed = true;
        }
    }

    internal void Remove(Component component)
    {
        components.Remove(component);
        Transform.ContentChanged();
    }

    List<SceneObject>? Siblings => Parent?.children ?? (Scene?.RootList.Contains(this) == true ? Scene.RootList : null);
}
