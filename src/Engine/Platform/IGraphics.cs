using System.Numerics;
using System.Runtime.InteropServices;

namespace Pellorin.Engine;

/// <summary>The screen: it keeps textures and draws quads with them. All pictures, letters and skeletons end here.</summary>
public interface IGraphics
{
    /// <summary>The size of the window's drawing area in pixels.</summary>
    (int Width, int Height) ScreenSize { get; }

    /// <summary>Makes a texture of premultiplied RGBA pixels (empty: they may be anything), rows from top to bottom.</summary>
    ITexture CreateTexture(int width, int height, ReadOnlySpan<byte> pixels);

    /// <summary>
    /// Draws quads, each of four corners in the order top left, top right, bottom right, bottom left. Positions are
    /// screen pixels with the origin at the bottom left, y up. Colours are premultiplied.
    /// </summary>
    void DrawQuads(ITexture texture, ReadOnlySpan<Corner> corners, in ClipRectangle clip);

    /// <summary>A blurred copy, smaller than the screen, of what this picture shows so far. It is good until the next picture.</summary>
    /// <param name="replaces">The copy will cover all that it shows, which need not be drawn any more.</param>
    ITexture CopyBlurred(bool replaces);

    /// <summary>The picture drawn last, as premultiplied RGBA, rows from top to bottom.</summary>
    byte[] ReadScreen();
}

public interface ITexture : IDisposable
{
    int Width { get; }
    int Height { get; }

    /// <summary>Replaces a rectangle (origin at the top left) with premultiplied RGBA pixels.</summary>
    void Update(int x, int y, int width, int height, ReadOnlySpan<byte> pixels);
}

/// <summary>One corner of a quad. The layout is the graphics card's: 2 floats, 4 colour bytes, 2 floats.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public struct Corner(Vector2 position, uint color, Vector2 uv)
{
    public Vector2 Position = position;

    /// <summary>Premultiplied, red in the lowest byte.</summary>
    public uint Color = color;

    public Vector2 Uv = uv;
}

/// <summary>The part of the screen that may be drawn on, in pixels from the bottom left.</summary>
public readonly record struct ClipRectangle(float Left, float Bottom, float Right, float Top)
{
    public static readonly ClipRectangle None = new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);

    public Vector2 Middle => new Vector2(Left + Right, Bottom + Top) / 2;

    /// <summary>How far from each edge a picture begins to fade. The painter sees to it.</summary>
    public Edges Fading { get; init; }

    public ClipRectangle Intersect(in ClipRectangle other) => new(
        Math.Max(Left, other.Left), Math.Max(Bottom, other.Bottom), Math.Min(Right, other.Right), Math.Min(Top, other.Top));
}

/// <summary>Draws nothing, and tells what it was asked to draw: for tests and tools without a window.</summary>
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
