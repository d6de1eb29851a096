using System.Diagnostics;
using System.Numerics;

namespace Pellorin.Engine;

/// <summary>An image that is sharp in any size, because it is rendered again when it is drawn much larger or smaller.</summary>
/// <remarks>It is rendered for the first time when it is first drawn, or in advance.</remarks>
public sealed class Sprite
{
    /// <summary>The number of sizes in which an image can be rendered: double, normal, a half, a quarter and so on.</summary>
    const int Sizes = 6;

    /// <summary>The resolution of the small image in <see cref="shape"/>, in pixels for each design unit.</summary>
    /// <remarks>It is low, because a finger does not touch the screen more precisely.</remarks>
    const float ShapeScale = 0.25f;

    readonly Drawing drawing;
    readonly TexturePart[] parts = new TexturePart[Sizes];
    readonly Dictionary<Look, Sprite> looks;
    int generation;

    /// <summary>
    /// A small version of the image for checking whether the user touches a visible part of it. Null until the first check.
    /// </summary>
    RasterPicture? shape;

    /// <summary>The sizes that other threads were asked to render since the atlas was last emptied, as one bit for each size.</summary>
    int pendingSizes;

    internal Sprite(string name, Drawing drawing) : this(name, drawing, Look.Plain, []) => looks[Look.Plain] = this;

    Sprite(string name, Drawing drawing, Look look, Dictionary<Look, Sprite> looks)
    {
        Name = name;
        Look = look;
        this.drawing = drawing;
        this.looks = looks;
    }

    public string Name { get; }
    public Look Look { get; }

    /// <summary>The width and height of the image in design units.</summary>
    public Vector2 Size => drawing.Size;

    /// <summary>
    /// The point around which the image rotates and which lies at the image's position, in design units from the bottom left corner.
    /// </summary>
    /// <remarks>By default, this is the center.</remarks>
    public Vector2 Pivot => drawing.Pivot;

    /// <summary>The widths of the edges that keep their size when the image is stretched, in design units.</summary>
    public Edges Borders => drawing.Borders;

    /// <summary>Returns the same image in another variant, such as grey or white.</summary>
    public Sprite As(Look look)
    {
        if (look == Look)
            return this;
        if (!looks.TryGetValue(look, out var other))
            looks[look] = other = new(Name, drawing, look, looks);
        return other;
    }

    public override string ToString() => Look == Look.Plain ? Name : $"{Name} ({Look})";

    /// <summary>Returns the position of this image in the texture atlas, in a size that suits the given resolution.</summary>
    /// <remarks>
    /// The image is rendered first if the atlas does not contain it in this size. If the frame has no time left and the image is available
    /// in another size, that size is returned until the right one is ready. This keeps a zoom over the whole city smooth.
    /// </remarks>
    internal ref readonly TexturePart PartFor(Atlas atlas, float pixelsPerUnit)
    {
        var size = SizeFor(atlas.Scale, pixelsPerUnit);
        ref var part = ref PlaceFor(atlas, size);
        if (part.Texture == null && atlas.IsBusy && (NearestTo(size) ?? RenderSubstitute(atlas, pixelsPerUnit)) is { } other)
        {
            if ((pendingSizes & 1 << size) == 0)
                RenderInBackground(atlas, size, pixelsPerUnit).LogFailure(this);
            return ref parts[other];
        }
        if (part.Texture == null)
        {
            var start = Stopwatch.GetTimestamp();
            part = Rasterise(atlas.Scale, pixelsPerUnit).Enter(atlas);
            atlas.Spend(start);
        }
        return ref part;
    }

    /// <summary>Whether the image is visible at the given point, which is measured in design units from the image's pivot.</summary>
    internal bool Covers(Vector2 point)
    {
        var corner = point + Pivot;
        return corner is { X: >= 0, Y: >= 0 } && corner.X <= Size.X && corner.Y <= Size.Y
            && (shape ??= drawing.Rasterise(ShapeScale, Look, Name)).IsSolidAt(point);
    }

    /// <summary>
    /// Returns the index of the rendered size that is closest to the size with the given index, or null if the image has not been rendered
    /// yet.
    /// </summary>
    int? NearestTo(int size)
    {
        for (var distance = 1; distance < Sizes; distance++)
            foreach (var other in (ReadOnlySpan<int>)[size - distance, size + distance])
                if (other is >= 0 and < Sizes && parts[other].Texture != null)
                    return other;
        return null;
    }

    /// <summary>
    /// Renders the image in a quarter of its size, to be displayed until the sharp image is ready, and returns the index of this size. Null
    /// if the current frame may render the sharp image itself.
    /// </summary>
    int? RenderSubstitute(Atlas atlas, float pixelsPerUnit)
    {
        if (!atlas.IsFirstFrameOverBudget)
            return null;
        Keep(atlas, pixelsPerUnit / 4, Rasterise(atlas.Scale, pixelsPerUnit / 4));
        return SizeFor(atlas.Scale, pixelsPerUnit / 4);
    }

    /// <summary>Renders the image on another thread and then adds it to the texture atlas.</summary>
    async Task RenderInBackground(Atlas atlas, int size, float pixelsPerUnit)
    {
        pendingSizes |= 1 << size;
        var (started, scale) = (generation, atlas.Scale);
        var picture = await Task.Run(() => Rasterise(scale, pixelsPerUnit)).ConfigureAwait(false);
        atlas.Enqueue(() =>
        {
            if (atlas.Generation == started)
                Keep(atlas, pixelsPerUnit, picture);
        });
    }

    /// <summary>Renders the image in the size that suits the given resolution. Can be called on any thread.</summary>
    /// <remarks><see cref="PartFor"/> uses the same size for this resolution.</remarks>
    /// <param name="atlasScale">The number of pixels for each design unit at the image's normal size.</param>
    /// <param name="pixelsPerUnit">The number of pixels for each design unit at which the image will be drawn.</param>
    internal RasterPicture Rasterise(float atlasScale, float pixelsPerUnit) =>
        drawing.Rasterise(atlasScale * 2 / (1 << SizeFor(atlasScale, pixelsPerUnit)), Look, Name);

    /// <summary>Whether the texture atlas already contains this image in the size that suits the given resolution.</summary>
    internal bool IsKept(Atlas atlas, float pixelsPerUnit) => PlaceFor(atlas, SizeFor(atlas.Scale, pixelsPerUnit)).Texture != null;

    /// <summary>
    /// Adds an image that was rendered in advance to the texture atlas, unless the atlas already contains it in this size.
    /// </summary>
    internal void Keep(Atlas atlas, float pixelsPerUnit, RasterPicture picture)
    {
        ref var part = ref PlaceFor(atlas, SizeFor(atlas.Scale, pixelsPerUnit));
        if (part.Texture == null)
            part = picture.Enter(atlas);
    }

    ref TexturePart PlaceFor(Atlas atlas, int size)
    {
        if (generation != atlas.Generation)
        {
            Array.Clear(parts);
            pendingSizes = 0;
            generation = atlas.Generation;
        }
        return ref parts[size];
    }

    /// <summary>
    /// Returns the index of the size in which an image is rendered, if it is drawn with the given number of pixels per design unit.
    /// </summary>
    /// <remarks>A rendered image looks good when it is reduced to a half, but not when it is enlarged.</remarks>
    /// <param name="atlasScale">The number of pixels for each design unit at the image's normal size.</param>
    static int SizeFor(float atlasScale, float pixelsPerUnit)
    {
        var smaller = atlasScale / Math.Max(pixelsPerUnit, 0.001f);
        return smaller < 0.9f ? 0 : smaller < 1.8f ? 1 : smaller < 3.6f ? 2 : smaller < 7.2f ? 3 : smaller < 14.4f ? 4 : 5;
    }
}

/// <summary>The position of an image in a texture, and the rectangle that the image covers when it is drawn.</summary>
/// <remarks>The rectangle is in design units from the image's pivot.</remarks>
readonly record struct TexturePart(ITexture Texture, Vector2 Min, Vector2 Max, Vector2 UvMin, Vector2 UvMax);
