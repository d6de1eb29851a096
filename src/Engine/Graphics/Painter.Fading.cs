using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// Draws images, texts and shapes. This part of the class fades them out at the soft edges of the clipping area, such as those of a
/// scrolling list.
/// </summary>
partial class Painter
{
    bool Fades(Vector2 min, Vector2 max) =>
        min.X < clip.Left + clip.Fading.Left || max.X > clip.Right - clip.Fading.Right
        || min.Y < clip.Bottom + clip.Fading.Bottom || max.Y > clip.Top - clip.Fading.Top;

    /// <summary>
    /// Draws a quad, given by three of its corners, that becomes transparent towards the soft edges of the clipping area, as at the ends of
    /// a scrolling list.
    /// </summary>
    /// <remarks>
    /// The quad is divided where its opacity starts to change. A rotated quad is not divided, because rotated images are small.
    /// </remarks>
    /// <param name="a">A corner of the quad. The corners <paramref name="b"/> and <paramref name="d"/> are next to it.</param>
    void AddFading(ITexture source, uint color, Vector2 a, Vector2 b, Vector2 d, Vector2 uvA, Vector2 uvB, Vector2 uvD)
    {
        var (across, down) = (b - a, d - a);
        Span<float> columns = stackalloc float[6], rows = stackalloc float[6];
        var isTurned = across.Y != 0 || down.X != 0;
        FindCuts(columns, a.X, across.X, clip.Left, clip.Left + clip.Fading.Left, clip.Right - clip.Fading.Right, clip.Right, isTurned);
        FindCuts(rows, a.Y, down.Y, clip.Bottom, clip.Bottom + clip.Fading.Bottom, clip.Top - clip.Fading.Top, clip.Top, isTurned);
        for (var row = 0; row < 5; row++)
            for (var column = 0; column < 5; column++)
            {
                var (from, to) = (new Vector2(columns[column], rows[row]), new Vector2(columns[column + 1], rows[row + 1]));
                if (from.X == to.X || from.Y == to.Y)
                    continue;
                var quad = NextQuad(source);
                quad[0] = At(from);
                quad[1] = At(new(to.X, from.Y));
                quad[2] = At(to);
                quad[3] = At(new(from.X, to.Y));
            }

        Corner At(Vector2 share)
        {
            var place = a + across * share.X + down * share.Y;
            return new(place, Weaken(color, StrengthAt(place)), uvA + (uvB - uvA) * share.X + (uvD - uvA) * share.Y);
        }
    }

    /// <summary>
    /// Calculates where to divide one side of a quad that fades in between the screen positions <paramref name="a"/> and
    /// <paramref name="b"/>, and fades out between <paramref name="c"/> and <paramref name="d"/>.
    /// </summary>
    /// <param name="cuts">Receives six positions along the side, from 0 (its start) to 1 (its end).</param>
    /// <param name="start">The screen position at which the side starts.</param>
    /// <param name="length">The length of the side in pixels, which is negative if the side runs left or down.</param>
    /// <param name="isTurned">Whether the quad is rotated. Then it is not divided.</param>
    static void FindCuts(Span<float> cuts, float start, float length, float a, float b, float c, float d, bool isTurned)
    {
        (cuts[0], cuts[5]) = (0, 1);
        ReadOnlySpan<float> lines = length > 0 ? [a, b, c, d] : [d, c, b, a];
        for (var i = 0; i < lines.Length; i++)
            cuts[i + 1] = isTurned || length == 0 ? 0 : Math.Clamp((lines[i] - start) / length, cuts[i], 1);
    }

    float StrengthAt(Vector2 place)
    {
        return Share(place.X - clip.Left, clip.Fading.Left) * Share(clip.Right - place.X, clip.Fading.Right)
            * Share(place.Y - clip.Bottom, clip.Fading.Bottom) * Share(clip.Top - place.Y, clip.Fading.Top);

        static float Share(float way, float all) => all > 0 ? Math.Clamp(way / all, 0, 1) : 1;
    }

    static uint Weaken(uint color, float strength)
    {
        var share = (uint)(strength * 256);
        return ((color & 0xff00ff) * share >> 8 & 0xff00ff) | ((color >> 8 & 0xff00ff) * share & 0xff00ff00);
    }
}
