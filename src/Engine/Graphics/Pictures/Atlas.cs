using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// A few large textures that hold all pictures and letters, so that a frame changes textures rarely. What is drawn
/// enters by itself; when the window's size changes or the textures are full, everything is thrown out and enters anew.
/// </summary>
public sealed class Atlas(IGraphics graphics)
{
    /// <summary>When a full atlas fills up again so soon, the frames simply need more: calls of <see cref="Refresh"/>.</summary>
    const int Soon = 600;

    /// <summary>Each page begins with a white spot, so that plain areas can be drawn from any page.</summary>
    const int WhiteSpot = 4;

    /// <summary>Time per frame for new pictures while other sizes can be shown instead: 4 ms, or an eighth of a slow frame.</summary>
    static TimeSpan Patience => TimeSpan.FromSeconds(Math.Max(0.004, App.DeltaTime / 8));

    /// <summary>Time that the first frame after a reset may spend on pictures before it falls back to small versions.</summary>
    static readonly TimeSpan longPatience = TimeSpan.FromMilliseconds(200);

    readonly List<AtlasPage> pages = [];
    readonly ConcurrentQueue<Action> waiting = [];
    TimeSpan spent;
    float lastScale = DesignSize.ScaleFor(graphics);
    long maxPixels = 64L << 20;
    int refreshes;
    bool isFull;

    /// <summary>The pixels of a design unit that pictures are rasterised for.</summary>
    public float Scale { get; private set; } = DesignSize.ScaleFor(graphics);

    /// <summary>Counts up when everything is thrown out: older texture parts are no longer valid.</summary>
    public int Generation { get; private set; } = 1;

    /// <summary>This frame has taken in enough pictures.</summary>
    internal bool IsBusy => spent > Patience;

    /// <summary>Whether this is the first frame after a reset, and its <see cref="longPatience"/> is used up.</summary>
    internal bool IsOverwhelmed => refreshes == 0 && Generation > 1 && spent > longPatience;

    public int PageSize => Scale > 1.5f ? 4096 : 2048;

    /// <summary>
    /// To be called before a frame is drawn: follows the window's size once it rests, makes room, and takes in what waits.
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

    /// <summary>Any thread may call this: the action runs before a frame that has time for it.</summary>
    internal void EnterSoon(Action enter) => waiting.Enqueue(enter);

    /// <param name="start">When the work for a picture began.</param>
    internal void Spend(long start) => spent += Stopwatch.GetElapsedTime(start);

    void FollowScreen()
    {
        var scale = DesignSize.ScaleFor(graphics);
        var rests = scale == lastScale;
        lastScale = scale;
        refreshes++;
        if (isFull && refreshes < Soon)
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

    /// <summary>A plain white area for shapes without a picture, if possible in the given texture.</summary>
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
    /// Takes premultiplied RGBA pixels in and tells where their top left corner went. They need a clear edge of one pixel,
    /// since smooth drawing mixes neighbours.
    /// </summary>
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
