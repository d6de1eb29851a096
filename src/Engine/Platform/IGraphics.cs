using System.Numerics;
using System.Runtime.InteropServices;

namespace Pellorin.Engine;

/// <summary>Draws textured quads on the screen. All images, texts and skeletons are drawn through this interface.</summary>
public interface IGraphics
{
    /// <summary>The size of the window's drawing area in pixels.</summary>
    (int Width, int Height) ScreenSize { get; }

    /// <summary>
    /// Creates a texture from premultiplied RGBA pixels, in rows from top to bottom. Without pixels, the content of the texture is
    /// undefined.
    /// </summary>
    ITexture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels);

    /// <summary>Draws quads with the given texture. Nothing is drawn outside of the clipping rectangle.</summary>
    /// <remarks>
    /// Each quad has four corners in the order top left, top right, bottom right, bottom left. Positions are screen pixels from the bottom
    /// left, and colors are premultiplied.
    /// </remarks>
    void DrawQuads(ITexture texture, ReadOnlySpan<Corner> corners, in ClipRectangle clip);

    /// <summary>Returns a small, blurred copy of what has been drawn in this frame.</summary>
    /// <remarks>The copy is valid until the next frame.</remarks>
    /// <param name="replaces">
    /// Whether the copy will cover everything that it shows. Then what it shows need not be drawn in full, and the copy may be a few frames
    /// old.
    /// </param>
    ITexture CopyBlurred(bool replaces);

    /// <summary>Returns the pixels of the last drawn frame as premultiplied RGBA, in rows from top to bottom.</summary>
    byte[] ReadScreen();
}

public interface ITexture : IDisposable
{
    int Width { get; }
    int Height { get; }

    /// <summary>
    /// Replaces a rectangle of the texture with premultiplied RGBA pixels. The position is measured from the top left corner.
    /// </summary>
    void Update(int x, int y, int width, int height, ReadOnlySpan<byte> pixels);
}

/// <summary>A corner of a quad that is drawn, with its position, color and texture coordinates.</summary>
/// <remarks>Its memory layout is the one that the graphics card reads: 2 floats, 4 color bytes, 2 floats.</remarks>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct Corner(Vector2 position, uint color, Vector2 uv)
{
    public Vector2 Position = position;

    /// <summary>The color of the corner, premultiplied, with red in the lowest byte.</summary>
    public uint Color = color;

    public Vector2 Uv = uv;
}

/// <summary>A rectangle on the screen in pixels from the bottom left, outside of which nothing is drawn.</summary>
public readonly record struct ClipRectangle(float Left, float Bottom, float Right, float Top)
{
    public static readonly ClipRectangle None = new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);

    public Vector2 Middle => new Vector2(Left + Right, Bottom + Top) / 2;

    /// <summary>The distance from each edge, in pixels, over which the content fades out.</summary>
    /// <remarks><see cref="Painter"/> applies it; the graphics card does not know it.</remarks>
    public Edges Fading { get; init; }

    public ClipRectangle Intersect(in ClipRectangle other) => new(
        Math.Max(Left, other.Left), Math.Max(Bottom, other.Bottom), Math.Min(Right, other.Right), Math.Min(Top, other.Top));
}

/// <summary>Graphics that draw nothing and only count the quads, for tests and tools without a window.</summary>
public sealed class NoGraphics : IGraphics
{
    public (int Width, int Height) ScreenSize { get; set; } = (1280, 720);

    public int QuadsDrawn { get; private set; }

    public ITexture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels) => new NoTexture(width, height);

    public void DrawQuads(ITexture texture, ReadOnlySpan<Corner> corners, in ClipRectangle clip) => QuadsDrawn += corners.Length / 4;

    public ITexture CopyBlurred(bool replaces) => new NoTexture(1, 1);

    public byte[] ReadScreen() => new byte[ScreenSize.Width * ScreenSize.Height * 4];

    sealed record NoTexture(int Width, int Height) : ITexture
    {
        public void Update(int x, int y, int width, int height, ReadOnlySpan<byte> pixels) { }

        public void Dispose() { }
    }
}
