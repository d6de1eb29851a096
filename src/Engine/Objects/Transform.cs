using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// Where an object stands, how large it is and how it is turned, against its parent and in the world. Turning happens
/// in the picture's plane, since nothing in the game is seen from another side.
/// </summary>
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

    /// <summary>Degrees against the clock.</summary>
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

    /// <summary>The world's point for a point against this object.</summary>
    public Vector3 ToWorld(Vector3 point)
    {
        Update();
        return position + Turn(point * scale, rotation);
    }

    /// <summary>The point against this object for a point in the world.</summary>
    public Vector3 FromWorld(Vector3 point)
    {
        Update();
        return Divide(Turn(point - position, -rotation), scale);
    }

    /// <summary>Counts up with every change of the world placement, so that others can keep what they derive from it.</summary>
    public int Version { get; private set; }

    /// <summary>To be called when something changed that the world placement depends on.</summary>
    protected internal void Changed()
    {
        Version++;
        if (moved)
            return;
        moved = true;
        // by index: this runs for every row of a list that scrolls
        var children = SceneObject.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Transform.Changed();
    }

    /// <summary>Called when components or children came, went, changed their order or were switched on or off.</summary>
    protected internal virtual void ContentChanged() { }

    /// <summary>Finds the local placement; the parent's is already known.</summary>
    protected virtual (Vector3 Position, Vector3 Scale) Place() => (localPosition, localScale);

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

    /// <summary>A scale of 0, as in the first moment of a growing popup, must not spread NaN.</summary>
    static Vector3 Divide(Vector3 a, Vector3 b) =>
        new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);
}
