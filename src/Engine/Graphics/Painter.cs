using System.Numerics;
using System.Runtime.CompilerServices;

namespace Pellorin.Engine;

/// <summary>Draws images, texts and shapes on the screen, later ones in front of earlier ones.</summary>
/// <remarks>
/// The painter collects quads and passes them to the graphics in batches that share a texture and a clipping area. A placement converts
/// design units (y upwards, the pivot at 0, 0) to screen pixels.
/// </remarks>
public sealed partial class Painter
{
    readonly IGraphics graphics;
    readonly Atlas atlas;
    readonly TextPainter texts;
    readonly Corner[] corners = new Corner[4 * 4096];
    int count;
    ITexture? texture;
    ClipRectangle clip = ClipRectangle.None;

    public Painter(IGraphics graphics)
    {
        this.graphics = graphics;
        atlas = new(graphics);
        texts = new(this);
    }

    public IGraphics Graphics => graphics;
    public Atlas Atlas => atlas;

    /// <summary>The area of the screen to which drawing is limited, until another area is set.</summary>
    public ClipRectangle Clip
    {
        get => clip;
        set
        {
            if (clip == value)
                return;
            Flush();
            clip = value;
        }
    }

    /// <summary>Prepares the painter for a new frame. Must be called before anything is drawn in the frame.</summary>
    public void Begin()
    {
        Clip = ClipRectangle.None;
        atlas.Refresh();
    }

    /// <summary>Completes a frame. Must be called after everything in the frame has been drawn.</summary>
    public void End() => Flush();

    /// <summary>Draws a sprite in its own size, with the position, rotation and scale of the given placement.</summary>
    public void Draw(Sprite sprite, in Matrix3x2 placement, in Color tint) => Draw(sprite, placement, tint, ScaleOf(placement));

    /// <summary>Draws a sprite in its own size, from an image that was rendered in the given resolution.</summary>
    /// <param name="pixelsPerUnit">
    /// The resolution in pixels for each design unit. An animation that stretches a sprite passes the same value in each frame, so that the
    /// sprite is not rendered again for each new size.
    /// </param>
    internal void Draw(Sprite sprite, in Matrix3x2 placement, in Color tint, float pixelsPerUnit)
    {
        ref readonly var part = ref sprite.PartFor(atlas, pixelsPerUnit);
        Add(part.Texture, part.Min, part.Max, part.UvMin, part.UvMax, placement, tint.Premultiplied);
    }

    /// <summary>Stretches a sprite to the given size and draws it, with its bottom left corner at the origin of the placement.</summary>
    /// <remarks>The sprite's borders keep their width.</remarks>
    public void Draw(Sprite sprite, Vector2 size, in Matrix3x2 placement, in Color tint)
    {
        var color = tint.Premultiplied;
        if (!sprite.Borders.Any)
        {
            // The sprite may be much larger or smaller than in its own size, so the resolution depends on the requested size.
            ref readonly var stretched = ref sprite.PartFor(atlas, ScaleOf(placement) * size.Y / sprite.Size.Y);
            Add(stretched.Texture, Vector2.Zero, size, stretched.UvMin, stretched.UvMax, placement, color);
            return;
        }

        ref readonly var part = ref sprite.PartFor(atlas, ScaleOf(placement));
        Span<Cut> columns = stackalloc Cut[3], rows = stackalloc Cut[3];
        var texel = Vector2.One / new Vector2(part.Texture.Width, part.Texture.Height);
        Split(columns, sprite.Borders.Left, sprite.Borders.Right, sprite.Size.X, size.X, part.UvMin.X, part.UvMax.X, texel.X);
        Split(rows, sprite.Borders.Bottom, sprite.Borders.Top, sprite.Size.Y, size.Y, part.UvMax.Y, part.UvMin.Y, -texel.Y);
        foreach (ref readonly var row in rows)
            foreach (ref readonly var column in columns)
                if (column.From < column.To && row.From < row.To)
                    Add(part.Texture, new(column.From, row.From), new(column.To, row.To),
                        new(column.UvFrom, row.UvTo), new(column.UvTo, row.UvFrom), placement, color);
    }

    /// <summary>Draws only the part of a sprite that <paramref name="fill"/> defines, such as the filled part of a progress bar.</summary>
    public void Draw(Sprite sprite, Vector2 size, in Fill fill, in Matrix3x2 placement, in Color tint)
    {
        ref readonly var part = ref sprite.PartFor(atlas, ScaleOf(placement) * size.Y / sprite.Size.Y);
        var (uvMin, uvMax) = (part.UvMin, part.UvMax);
        Span<Vector2> outline = stackalloc Vector2[Fill.MaxCorners];
        var color = tint.Premultiplied;
        for (var quad = fill.Cut(outline); quad.Length > 0; quad = quad[4..])
            Add(part.Texture, color, Corner(quad[0]), Corner(quad[1]), Corner(quad[2]), Corner(quad[3]), placement);

        (Vector2, Vector2) Corner(Vector2 share) =>
            (share * size, new(uvMin.X + (uvMax.X - uvMin.X) * share.X, uvMax.Y + (uvMin.Y - uvMax.Y) * share.Y));
    }

    /// <summary>Draws a text in the given color, with the bottom left corner of its box at the origin of the placement.</summary>
    /// <remarks>Color tags in the text replace the given color, but not its alpha.</remarks>
    public void Draw(TextLayout text, in Matrix3x2 placement, in Color color) => texts.Draw(text, placement, color);

    /// <summary>Draws a rectangle in one color, with its bottom left corner at the origin of the placement.</summary>
    public void DrawRectangle(Vector2 size, in Matrix3x2 placement, in Color color)
    {
        var (white, uv) = atlas.White(texture);
        Add(white, Vector2.Zero, size, uv, uv, placement, color.Premultiplied);
    }

    /// <summary>Blurs everything that has been drawn so far in this frame, on the whole screen.</summary>
    /// <param name="strength">The strength of the effect, from 0 (not blurred) to 1.</param>
    public void Blur(float strength)
    {
        if (strength <= 0)
            return;
        Flush();
        var (width, height) = graphics.ScreenSize;
        Add(graphics.CopyBlurred(replaces: strength >= 1), Vector2.Zero, new(width, height), Vector2.Zero, Vector2.One,
            Matrix3x2.Identity, Color.White.WithAlpha(strength).Premultiplied);
    }

    internal void Add(ITexture source, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, in Matrix3x2 placement, uint color)
    {
        var origin = new Vector2(placement.M31, placement.M32);
        var right = new Vector2(placement.M11, placement.M12);
        var up = new Vector2(placement.M21, placement.M22);
        var topLeft = origin + right * min.X + up * max.Y;
        var across = right * (max.X - min.X);
        var down = up * (min.Y - max.Y);
        Add(source, color, topLeft, topLeft + across, topLeft + across + down, topLeft + down,
            uvMin, new(uvMax.X, uvMin.Y), uvMax, new(uvMin.X, uvMax.Y));
    }

    void Add(ITexture source, uint color, (Vector2 At, Vector2 Uv) a, (Vector2 At, Vector2 Uv) b,
        (Vector2 At, Vector2 Uv) c, (Vector2 At, Vector2 Uv) d, in Matrix3x2 placement) =>
        Add(source, color, Vector2.Transform(a.At, placement), Vector2.Transform(b.At, placement), Vector2.Transform(c.At, placement),
            Vector2.Transform(d.At, placement), a.Uv, b.Uv, c.Uv, d.Uv);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Add(ITexture source, uint color, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2 uvA, Vector2 uvB, Vector2 uvC, Vector2 uvD)
    {
        if (color >> 24 == 0)
            return;
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var max = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        if (max.X <= clip.Left || min.X >= clip.Right || max.Y <= clip.Bottom || min.Y >= clip.Top)
            return;
        if (clip.Fading.Any && Fades(min, max))
        {
            AddFading(source, color, a, b, d, uvA, uvB, uvD);
            return;
        }
        var quad = NextQuad(source);
        quad[0] = new(a, color, uvA);
        quad[1] = new(b, color, uvB);
        quad[2] = new(c, color, uvC);
        quad[3] = new(d, color, uvD);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Span<Corner> NextQuad(ITexture source)
    {
        if (source != texture || count == corners.Length)
        {
            Flush();
            texture = source;
        }
        count += 4;
        return corners.AsSpan(count - 4, 4);
    }

    void Flush()
    {
        if (count > 0)
            graphics.DrawQuads(texture!, corners.AsSpan(0, count), clip);
        count = 0;
    }

    internal static float ScaleOf(in Matrix3x2 placement) =>
        Math.Max(new Vector2(placement.M11, placement.M12).Length(), new Vector2(placement.M21, placement.M22).Length());

    readonly record struct Cut(float From, float To, float UvFrom, float UvTo);

    /// <summary>
    /// Divides the width or height of a stretched sprite into three sections: the first border, the stretched middle and the last border.
    /// </summary>
    /// <remarks>If the length is too short for both borders, the borders shrink.</remarks>
    /// <param name="natural">The length before stretching.</param>
    /// <param name="length">The length after stretching.</param>
    /// <param name="uvFirst">The texture coordinate at the start.</param>
    /// <param name="uvLast">The texture coordinate at the end.</param>
    /// <param name="texel">The length of a pixel in texture coordinates.</param>
    static void Split(Span<Cut> cuts, float first, float last, float natural, float length, float uvFirst, float uvLast, float texel)
    {
        var shrink = Math.Min(1, length / Math.Max(first + last, 0.001f));
        var (from, to) = (first * shrink, length - last * shrink);
        var (uvFrom, uvTo) = (uvFirst + (uvLast - uvFirst) * (first / natural), uvLast - (uvLast - uvFirst) * (last / natural));
        // When the middle is enlarged, smooth drawing would blend its ends with the pixels of the borders.
        var inset = length > natural + 0.5f ? texel / 2 : 0;
        cuts[0] = new(0, from, uvFirst, uvFrom);
        cuts[1] = new(from, to, uvFrom + inset, uvTo - inset);
        cuts[2] = new(to, length, uvTo, uvLast);
    }
}
