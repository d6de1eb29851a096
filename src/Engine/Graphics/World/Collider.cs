using System.Numerics;

namespace Pellorin.Engine;

/// <summary>An invisible body that lets the user touch an object in the game world.</summary>
/// <remarks>Its size is in world units, multiplied by the object's scale.</remarks>
public abstract class Collider : Component
{
    /// <summary>The center of the touchable body, relative to the object's position.</summary>
    public Vector3 Center { get; set; }

    protected internal override void OnActivated() => App.World.Add(this);

    protected internal override void OnDeactivated() => App.World.Remove(this);

    protected Vector3 WorldCenter => Transform.Position + Center * Transform.Scale;

    /// <summary>
    /// Returns the distance from the start of the ray to the point where it enters this body, or null if the ray misses the body.
    /// </summary>
    protected internal abstract float? Hit(in Ray ray);
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set; } = Vector3.One;

    protected internal override float? Hit(in Ray ray)
    {
        var half = Vector3.Abs(Size * Transform.Scale) / 2;
        // Each pair of opposite sides encloses a slab. The ray is inside the box while it is inside all three slabs.
        var a = (WorldCenter - half - ray.Origin) / ray.Direction;
        var b = (WorldCenter + half - ray.Origin) / ray.Direction;
        var (ins, outs) = (Vector3.Min(a, b), Vector3.Max(a, b));
        var (enter, leave) = (Math.Max(ins.X, Math.Max(ins.Y, ins.Z)), Math.Min(outs.X, Math.Min(outs.Y, outs.Z)));
        return leave >= Math.Max(enter, 0) ? Math.Max(enter, 0) : null;
    }
}

/// <summary>A touchable body in the shape of an upright cylinder with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set; } = 0.5f;

    /// <summary>The total height in world units, including the round ends.</summary>
    public float Height { get; set; } = 2;

    protected internal override float? Hit(in Ray ray)
    {
        var radius = Radius * Math.Max(MathF.Abs(Transform.Scale.X), MathF.Abs(Transform.Scale.Z));
        var half = Math.Max(0, Height * MathF.Abs(Transform.Scale.Y) / 2 - radius);
        var from = ray.Origin - WorldCenter;
        var way = ray.Direction;

        // Seen from above, the cylinder is a circle. A ray that misses this circle misses the whole body. A ray that passes above or below
        // the cylinder may still hit one of its round ends.
        var (flatFrom, flatWay) = (new Vector2(from.X, from.Z), new Vector2(way.X, way.Z));
        var (a, b, c) = (flatWay.LengthSquared(), Vector2.Dot(flatFrom, flatWay), flatFrom.LengthSquared() - radius * radius);
        if (a > 0)
        {
            var root = b * b - a * c;
            if (root < 0)
                return null;
            var distance = (-b - MathF.Sqrt(root)) / a;
            if (MathF.Abs(from.Y + way.Y * distance) <= half)
                return distance >= 0 ? distance : null;
        }
        var (top, bottom) = (HitBall(from - new Vector3(0, half, 0), way, radius), HitBall(from + new Vector3(0, half, 0), way, radius));
        return top == null || bottom < top ? bottom : top;
    }

    static float? HitBall(Vector3 from, Vector3 way, float radius)
    {
        var b = Vector3.Dot(from, way);
        var root = b * b - from.LengthSquared() + radius * radius;
        return root >= 0 && -b - MathF.Sqrt(root) is >= 0 and var distance ? distance : null;
    }
}

/// <summary>The touchable object that a ray hits, and the point where the ray hits it.</summary>
public readonly record struct RayHit(Vector3 Point, SceneObject SceneObject);
