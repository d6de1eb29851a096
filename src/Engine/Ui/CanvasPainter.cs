/*
 * Paints a canvas by walking its object tree depth first: a box draws its own graphics, then its
 * children in order, so later ones cover earlier ones. Opacity travels down as an argument, but
 * the clip area is state shared through the painter, so DrawTree must leave painter.Clip as it
 * found it.
 */
using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Draws the visible content of a canvas, from back to front.</summary>
static class CanvasPainter
{
    public static void Draw(Canvas canvas, Painter painter)
    {
        var alpha = 1f;
        // Starts at the parent because DrawTree multiplies in the canvas's own group. Two groups
        // of 0.5 above it give 0.25.
        for (var above = canvas.SceneObject.Parent; above != null; above = above.Parent)
            alpha *= (above.Transform as Box)?.Group?.Alpha ?? 1;
        var (width, height) = painter.Graphics.ScreenSize;
        painter.Clip = new(0, 0, width, height);
        DrawTree(canvas.SceneObject, canvas.Box, alpha, painter);
    }

    static void DrawTree(SceneObject o, Box? box, float alpha, Painter painter)
    {
        var clip = painter.Clip;
        if (box != null)
        {
            alpha *= box.Group?.Alpha ?? 1;
            // Skips the whole subtree. The clip has not been changed yet, so nothing needs
            // restoring.
            if (alpha <= 0 || box.Scale.X == 0 || box.Scale.Y == 0 || box.IsCellOutside(clip))
                return;
            DrawOwn(box, alpha, painter);
            if (box.Clips)
            {
                var inner = clip.Intersect(box.WorldRectangle);
                if (inner.Left >= inner.Right || inner.Bottom >= inner.Top)
                    return;
                var (soft, scale) = (box.Fading, box.Scale);
                // Fading is in design units but the clip is in pixels, so a 10 unit strip at scale
                // 1.5 becomes 15 pixels.
                painter.Clip = soft.Any
                    ? inner with { Fading = new(soft.Left * scale.X, soft.Top * scale.Y, soft.Right * scale.X, soft.Bottom * scale.Y) }
                    : inner;
            }
        }
        var clipOfContent = painter.Clip;
        for (var i = 0; i < o.Children.Count; i++)
        {
            var child = o.Children[i];
            var childBox = child.Transform as Box;
            // A canvas with its own order is drawn separately.
            if (!child.Active || childBox is { Canvas.IsDrawnSeparately: true })
                continue;
            // Set anew for each child. An exempt child escapes only this box's clipping, as clip
            // still holds the limits from further up.
            painter.Clip = childBox is { IgnoresClip: true } ? clip : clipOfContent;
            DrawTree(child, childBox, alpha, painter);
        }
        painter.Clip = clip;
    }

    static void DrawOwn(Box box, float alpha, Painter painter)
    {
        if (box.Graphics.Length == 0)
            return;
        var placement = box.Placement;
        // Only the first image of a disabled control is tinted, so that the text on it stays readable.
        var tint = (box.Control?.Tint ?? Color.White) * Color.White.WithAlpha(alpha);
        foreach (var graphic in box.Graphics)
        {
            if (!graphic.IsActive)
                continue;
            try
            {
                graphic.Draw(painter, placement, graphic.Color * tint);
                // Reached only after a successful draw, so an inactive or failing graphic leaves
                // the tint to the next one.
                tint = Color.White.WithAlpha(alpha);
            }
            catch (Exception error)
            {
                // Switch the component off, because it would log the same error in every frame.
                graphic.Enabled = false;
                Log.Error(error, graphic);
            }
        }
    }
}
