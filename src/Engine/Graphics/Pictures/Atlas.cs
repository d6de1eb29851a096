using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// The texture atlas: a few large textures that contain all visible images and letters, so that a frame rarely has to switch textures.
/// </summary>
/// <remarks>
/// Images are added when they are first drawn, or in advance. When the window's size changes or the textures are full, the atlas is emptied
/// and filled again.
/// </remarks>
public sealed class Atlas(IGraphics graphics)
{
    /// <summary>The number of frames that must pass before a full texture atlas is emptied again.</summary>
    /// <remarks>If the atlas fills up sooner, the visible images need more space, so its size limit is doubled instead.</remarks>
    const int MinFramesBetweenResets = 600;

    /// <summary>
    /// The width and height in pixels of the white square that each texture contains for drawing shapes without an image.
    /// </summary>
    /// <remarks>Because each texture has such a square, these shapes can be drawn without switching to another texture.</remarks>
    const int WhiteSpot = 4;

    /// <summary>The time that each frame may spend on adding images to the texture atlas.</summary>
    /// <remarks>
    /// When this time is used up, images that can be displayed in another size for now wait for a later frame. It is 4 ms, or an eighth of
    /// a slow frame.
    /// </remarks>
    static TimeSpan FrameBudget => TimeSpan.FromSeconds(Math.Max(0.004, App.DeltaTime / 8));

    /// <summary>The time that a frame may spend on adding images when the texture atlas has just been emptied.</summary>
    /// <remarks>When this time is used up, the remaining images are displayed in a reduced size at first.</remarks>
    static readonly TimeSpan firstFrameBudget = TimeSpan.FromMilliseconds(200);

    readonly List<AtlasPage> pages = [];
    readonly ConcurrentQueue<Action> waiting = [];
    TimeSpan spent;
    float lastScale = DesignSize.ScaleFor(graphics);
    long maxPixels = 64L << 20;
    int refreshes;
    bool isFull;

    /// <summary>The resolution of images in their normal size, in screen pixels for each design unit.</summary>
    public float Scale { get; private set; } = DesignSize.ScaleFor(graphics);

    /// <summary>
    /// A number that increases each time the texture atlas is emptied, which makes all earlier positions of images invalid.
    /// </summary>
    public int Generation { get; private set; } = 1;

    /// <summary>Whether the current frame has spent all of the time that it may use for adding images.</summary>
    internal bool IsBusy => spent > FrameBudget;

    /// <summary>Whether this is the first frame after the texture atlas was emptied, and its time for adding images is used up.</summary>
    internal bool IsFirstFrameOverBudget => refreshes == 0 && Generation > 1 && spent > firstFrameBudget;

    public int PageSize => Scale > 1.5f ? 4096 : 2048;

    /// <summary>
    /// Prepares the texture atlas for a new frame: empties it if it is full or the window was resized, and adds images that other threads
    /// have rendered.
    /// </summary>
    public void Refresh()
    {
        FollowScreen();
        for (spent = default; !IsBusy && waiting.TryDequeue(out var enter);)
        {
            var start = Stopwatch.GetTimestamp();
            enter();
            Spend(start);
        }
    }

    /// <summary>
    /// Queues an action that adds an image to the texture atlas, until a frame has time for it. Can be called on any thread.
    /// </summary>
    internal void Enqueue(Action enter) => waiting.Enqueue(enter);

    /// <summary>Adds the time since the given timestamp to the time that the current frame has spent on adding images.</summary>
    internal void Spend(long start) => spent += Stopwatch.GetElapsedTime(start);

    void FollowScreen()
    {
        var scale = DesignSize.ScaleFor(graphics);
        // While the user resizes the window, its scale changes with each frame. Images are rendered again only when the scale stays the
        // same.
        var rests = scale == lastScale;
        lastScale = scale;
        refreshes++;
        if (isFull && refreshes < MinFramesBetweenResets)
        {
            maxPixels *= 2;
            isFull = false;
        }
        if (!isFull && (scale == Scale || !rests))
            return;
        foreach (var page in pages)
            page.Texture.Dispose();
        pages.Clear();
        isFull = false;
        refreshes = 0;
        Scale = scale;
        Generation++;
    }

    /// <summary>
    /// Returns a texture, if possible the <paramref name="preferred"/> one, and the position of a white area in it, which is used to draw
    /// shapes without an image.
    /// </summary>
    /// <param name="preferred">
    /// The texture to return if it belongs to the atlas, so that the painter does not have to switch textures.
    /// </param>
    internal (ITexture Texture, Vector2 Uv) White(ITexture? preferred)
    {
        if (pages.Count == 0)
            AddPage();
        var texture = pages[0].Texture;
        foreach (var page in pages)
            if (page.Texture == preferred)
                texture = preferred;
        return (texture, new(WhiteSpot / 2f / texture.Width));
    }

    /// <summary>
    /// Copies an image into a texture that has space for it, and returns the texture and the position of the image's top left corner.
    /// </summary>
    /// <param name="pixels">
    /// Premultiplied RGBA pixels. They need a transparent edge of one pixel, because smooth drawing blends neighboring pixels.
    /// </param>
    internal (ITexture Texture, int X, int Y) Add(int width, int height, ReadOnlySpan<byte> pixels)
    {
        foreach (var page in pages)
            if (page.Place(width, height) is { } place)
                return Fill(page, place, width, height, pixels);
        var added = AddPage();
        return Fill(added, added.Place(width, height) ??
            throw new ArgumentException($"A picture of {width} x {height} pixels is too large."), width, height, pixels);
    }

    static (ITexture, int, int) Fill(AtlasPage page, (int X, int Y) place, int width, int height, ReadOnlySpan<byte> pixels)
    {
        page.Texture.Update(place.X, place.Y, width, height, pixels);
        return (page.Texture, place.X, place.Y);
    }

    AtlasPage AddPage()
    {
        var page = new AtlasPage(graphics.CreateTexture(PageSize, PageSize, []));
        pages.Add(page);
        page.Place(WhiteSpot, WhiteSpot);
        Span<byte> white = stackalloc byte[WhiteSpot * WhiteSpot * 4];
        white.Fill(255);
        page.Texture.Update(0, 0, WhiteSpot, WhiteSpot, white);
        isFull |= (long)pages.Count * PageSize * PageSize > maxPixels;
        return page;
    }
}
