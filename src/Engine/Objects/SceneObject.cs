using System.Collections;

namespace Pellorin.Engine;

/// <summary>
/// A thing in a scene: a name, a place, components that make it do something, and children, the last of which is drawn
/// on top. Trees are built with initialisers and are inert until they are added to a scene or to an object in one.
/// </summary>
public sealed class SceneObject : Mortal, IEnumerable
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

    /// <summary>The transform as a rectangle of the user interface.</summary>
    public Box Box => Transform as Box ?? throw new InvalidOperationException(
        $"{this} needs a box to be in the user interface: new SceneObject(\"{Name}\", Box.Fill()).");

    /// <summary>The scene that the object lives in; null while its tree is being built and after its end.</summary>
    public Scene? Scene { get; private set; }

    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own switch; it is at work only when all its parents are active, too.</summary>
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

    /// <summary>Puts a tree under this object; it comes to life if this object has.</summary>
    public void Add(SceneObject child) => child.SetParent(this);

    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    public IEnumerable<T> GetAll<T>() where T : class => components.OfType<T>();

    /// <summary>The first of its class on this object or, depth first, below it.</summary>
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

    /// <summary>The nearest of its class on this object or above it.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var o = this; o != null; o = o.Parent)
            if (o.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>A child by name, or deeper by a path of names ("Frame/Title").</summary>
    public SceneObject? Find(string path)
    {
        var found = this;
        foreach (var name in path.Split('/'))
            if ((found = found.children.Find(child => child.Name == name)) == null)
                return null;
        return found;
    }

    /// <summary>This object and all below it, parents first.</summary>
    public IEnumerable<SceneObject> Tree(bool includeInactive = true)
    {
        yield return this;
        foreach (var child in children)
            if (includeInactive || child.active)
                foreach (var deeper in child.Tree(includeInactive))
                    yield return deeper;
    }

    /// <summary>Moves the object with its tree under another one, or to the top of its scene.</summary>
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

    /// <summary>The place among the siblings: 0 is drawn first, the last on top.</summary>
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

    /// <summary>Ends the object and all below it at the end of this frame; until then it works on.</summary>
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
