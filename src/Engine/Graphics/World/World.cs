using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Contains everything that can be seen or touched in the game world, and draws what the camera sees from back to front.</summary>
public sealed class World
{
    readonly List<WorldGraphic> graphics = [];
    readonly List<WorldGraphic> changed = [];
    readonly List<Collider> colliders = [];
    WorldGraphic[] visible = new WorldGraphic[256];
    ulong[] ranks = new ulong[256];
    int count;
    WorldView view;

    /// <summary>
    /// Returns the nearest touchable object that a ray hits, or null if there is none. Objects for which <paramref name="counts"/> returns
    /// false are ignored.
    /// </summary>
    /// <param name="ray">The ray, usually the line of sight through a point of the screen that the player touches.</param>
    /// <param name="counts">If null, no object is ignored.</param>
    public RayHit? Cast(in Ray ray, Func<SceneObject, bool>? counts = null)
    {
        var (nearest, distance) = ((Collider?)null, Ray.Length);
        foreach (var collider in colliders)
            if (collider.Hit(ray) is { } hit && hit < distance && counts?.Invoke(collider.SceneObject) != false)
                (nearest, distance) = (collider, hit);
        return nearest == null ? null : new(ray.Origin + ray.Direction * distance, nearest.SceneObject);
    }

    /// <summary>
    /// Returns the frontmost image at a position on the screen, or null if there is none. Objects for which <paramref name="counts"/>
    /// returns false are ignored.
    /// </summary>
    /// <remarks>The images are where they were in the last frame.</remarks>
    /// <param name="screen">The point in pixels from the bottom left corner.</param>
    public WorldGraphic? PictureAt(Vector2 screen, Func<SceneObject, bool> counts)
    {
        var front = (WorldGraphic?)null;
        foreach (var graphic in visible.AsSpan(0, count))
        {
            if (!graphic.IsVisible || front != null && !graphic.IsBefore(front)
                || !Matrix3x2.Invert(graphic.PlacementIn(view), out var back))
                continue;
            var point = Vector2.Transform(screen, back);
            if (point.Length() <= graphic.Reach && counts(graphic.SceneObject) && graphic.Covers(point))
                front = graphic;
        }
        return front;
    }

    internal void Add(Collider collider) => colliders.Add(collider);

    internal void Remove(Collider collider) => colliders.Remove(collider);

    internal void Add(WorldGraphic graphic) => graphics.Add(graphic);

    internal void Remove(WorldGraphic graphic)
    {
        graphics.Remove(graphic);
        if (!graphic.IsVisible)
            return;
        graphic.IsVisible = false;
        Tell(graphic);
    }

    /// <summary>Determines which objects the camera sees, and notifies those that became visible or invisible.</summary>
    /// <remarks>Must be called after all objects have moved.</remarks>
    internal void Look()
    {
        Array.Clear(visible, 0, count);
        count = 0;
        var camera = WorldCamera.Main;
        view = camera?.View ?? default;
        foreach (var graphic in graphics)
        {
            var sees = camera != null && graphic.IsShown && IsInView(graphic);
            if (sees)
                Keep(graphic);
            if (sees == graphic.IsVisible)
                continue;
            graphic.IsVisible = sees;
            changed.Add(graphic);
        }
        foreach (var graphic in changed)
            Tell(graphic);
        changed.Clear();
    }

    internal void Draw(Painter painter)
    {
        for (var i = 0; i < count; i++)
            ranks[i] = visible[i].Rank;
        Array.Sort(ranks, visible, 0, count);
        foreach (var graphic in visible.AsSpan(0, count))
        {
            // A component that was notified of its visibility after the camera was checked may have deactivated this graphic.
            if (!graphic.IsVisible)
                continue;
            try
            {
                graphic.Draw(painter, graphic.PlacementIn(view));
            }
            catch (Exception error)
            {
                // Stop drawing this graphic. Otherwise, the same error would be logged again in each frame.
                graphic.Enabled = false;
                Log.Error(error, graphic);
            }
        }
    }

    bool IsInView(WorldGraphic graphic)
    {
        var size = Vector3.Abs(graphic.Transform.Scale);
        var reach = graphic.Reach * Math.Max(size.X, size.Y) * view.Scale / WorldView.DrawingUnits;
        var at = view.ToScreen(graphic.Transform.Position);
        return reach > 0 && at.X > -reach && at.Y > -reach && at.X < view.Width + reach && at.Y < view.Height + reach;
    }

    void Keep(WorldGraphic graphic)
    {
        if (count == visible.Length)
        {
            Array.Resize(ref visible, count * 2);
            Array.Resize(ref ranks, count * 2);
        }
        visible[count++] = graphic;
    }

    static void Tell(WorldGraphic graphic)
    {
        foreach (var component in graphic.SceneObject.Components.ToArray())
        {
            if (component is not IVisibilityHook hook)
                continue;
            try
            {
                if (graphic.IsVisible)
                    hook.OnVisible();
                else
                    hook.OnInvisible();
            }
            catch (Exception error)
            {
                Log.Error(error, component);
            }
        }
    }
}
