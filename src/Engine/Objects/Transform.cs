using System.Numerics;

namespace Pellorin.Engine;

/// <summary>The position, scale and rotation of a scene object, relative to its parent and in the world.</summary>
/// <remarks>Objects rotate only in the plane of the screen, because the game never shows them from another side.</remarks>
public class Transform
{
    Vector3 localPosition, localScale = Vector3.One;
    float localRotation;
    Vector3 position, scale = Vector3.One;
    float rotation;
    bool moved = true;

    public SceneObject SceneObject { get; internal set; } = null!;

    public Transform? Parent => SceneObject?.Parent?.Transform;

    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            Changed();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            Changed();
        }
    }

    /// <summary>The rotation relative to the parent object, in degrees counterclockwise.</summary>
    public float LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            Changed();
        }
    }

    public Vector3 Position
    {
        get
        {
            Update();
            return position;
        }
        set => LocalPosition = Parent?.FromWorld(value) ?? value;
    }

    public Vector3 Scale
    {
        get
        {
            Update();
            return scale;
        }
        set => LocalScale = Parent is { } parent ? Divide(value, parent.Scale) : value;
    }

    public float Rotation
    {
        get
        {
            Update();
            return rotation;
        }
        set => LocalRotation = value - (Parent?.Rotation ?? 0);
    }

    /// <summary>Converts a point relative to this object into a point in the world.</summary>
    public Vector3 ToWorld(Vector3 point)
    {
        Update();
        return position + Turn(point * scale, rotation);
    }

    /// <summary>Converts a point in the world into a point relative to this object.</summary>
    public Vector3 FromWorld(Vector3 point)
    {
        Update();
        return Divide(Turn(point - position, -rotation), scale);
    }

    /// <summary>A number that increases when the position, scale or rotation in the world may have changed.</summary>
    /// <remarks>Other code compares this number with a stored one to know whether it has to recalculate its own values.</remarks>
    public int Version { get; private set; }

    /// <summary>Marks the position, scale and rotation of this object and its children in the world as outdated.</summary>
    /// <remarks>Call this method after every change that affects them.</remarks>
    protected internal void Changed()
    {
        Version++;
        if (moved)
            return;
        moved = true;
        // A foreach loop would allocate an enumerator each time, and this runs for every row of a list that scrolls.
        var children = SceneObject.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Transform.Changed();
    }

    /// <summary>
    /// Called when components or children of this object were added or removed, and when children were reordered, activated or deactivated.
    /// </summary>
    protected internal virtual void ContentChanged() { }

    /// <summary>Calculates the position and scale of this object relative to its parent.</summary>
    /// <remarks>The parent's own placement is up to date when this method is called.</remarks>
    protected virtual (Vector3 Position, Vector3 Scale) Place() => (localPosition, localScale);

    /// <summary>Recalculates the position, scale and rotation of this object in the world if they are outdated.</summary>
    protected void Update()
    {
        if (!moved)
            return;
        var parent = Parent;
        parent?.Update();
        var (localPosition, localScale) = Place();
        if (parent != null)
        {
            position = parent.ToWorld(localPosition);
            scale = parent.scale * localScale;
            rotation = parent.rotation + localRotation;
        }
        else
            (position, scale, rotation) = (localPosition, localScale, localRotation);
        moved = false;
    }

    static Vector3 Turn(Vector3 point, float degrees)
    {
        if (degrees == 0)
            return point;
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new(point.X * cos - point.Y * sin, point.X * sin + point.Y * cos, point.Z);
    }

    /// <summary>Divides two vectors component by component. A division by 0 results in 0.</summary>
    /// <remarks>A popup that starts to grow has a scale of 0, which would otherwise spread NaN to its content.</remarks>
    static Vector3 Divide(Vector3 a, Vector3 b) =>
        new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);
}
