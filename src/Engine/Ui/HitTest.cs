/*
 * Searches a canvas's object tree depth-first and returns the first hit, which is the topmost.
 * Find checks the objects above the canvas, then InTree descends, passing each child the clip
 * rectangle narrowed by its ancestors. Catches decides for a single box.
 */
using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Finds the topmost object of a canvas that receives touches at a point of the screen.</summary>
static class HitTest
{
    public static SceneObject? Find(Canvas canvas, Vector2 point)
    {
        // InTree starts at the canvas, so a group further up that refuses touches must be checked
        // here.
        for (var above = canvas.SceneObject.Parent; above != null; above = above.Parent)
            if (above.Transform is Box { Group.CatchesTouches: false })
                return null;
        return InTree(canvas.SceneObject, canvas.Box, point, ClipRectangle.None);
    }

    static SceneObject? InTree(SceneObject o, Box? box, Vector2 point, ClipRectangle clip)
    {
        // Doesn't end the search, because children with IgnoresClip can still be hit outside this
        // box.
        var isClipped = box is { Clips: true } && !box.Contains(point);
        if (box != null)
        {
            if (box.Group is { CatchesTouches: false } || box.IsCellOutside(clip))
                return null;
            if (box.Clips)
                clip = clip.Intersect(box.WorldRectangle);
        }
        // Later siblings lie on top, so they go first.
        for (var i = o.Children.Count - 1; i >= 0; i--)
        {
            var child = o.Children[i];
            var childBox = child.Transform as Box;
            // A canvas with its own order is tested separately.
            if (child.Active && childBox is not { Canvas.IsDrawnSeparately: true } && (!isClipped || childBox is { IgnoresClip: true })
                && InTree(child, childBox, point, clip) is { } hit)
                return hit;
        }
        // Comes last because children cover their parent.
        return box != null && !isClipped && Catches(box, point) ? o : null;
    }

    static bool Catches(Box box, Vector2 point)
    {
        foreach (var graphic in box.Graphics)
            if (graphic.Catches(point))
                return true;
        return box.IsTouchable && box.Contains(point);
    }
}
