using System.Diagnostics;
using System.Numerics;

namespace Pellorin.Engine;

/// <summary>
/// A picture that can be drawn. It is kept as a drawing and rasterised for the screen when it is first drawn, and again
/// for other sizes, so that it is sharp everywhere.
/// </summary>
public sealed class Sprite
{
    /// <summary>Sizes that are kept beside the normal one: double, then a half, a quarter and so on.</summary>
    const int Sizes = 6;

    /// <summary>The pixels of a design unit in <see cref="shape"/>: a finger is not more exact.</summary>
    const float ShapeScale = 0.25f;

    readonly Drawing drawing;
    readonly TexturePart[] parts = new TexturePart[Sizes];
    readonly Dictionary<Look, Sprite> looks;
    int generation;

    /// <summary>A small picture for touches, made for the first one that comes near.</summary>
    RasterPicture? shape;

    /// <summary>The sizes that other threads have been asked for, a bit for each.</summary>
    int underWay;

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

    /// <summary>In design units.</summary>
    public Vector2 Size => drawing.Size;

    /// <summary>The point that a placement puts in place, in design units from the bottom left; without a word, the middle.</summary>
    public Vector2 Pivot => drawing.Pivot;

    /// <summary>The parts at the edges that keep their size when the picture is stretched, in design units.</summary>
    public Edges Borders => drawing.Borders;

    /// <summary>The same picture in another look.</summary>
    public Sprite As(Look look)
    {
        if (look == Look)
            return this;
        if (!looks.TryGetValue(look, out var other))
            looks[look] = other = new(Name, drawing, look, looks);
        return other;
    }

    public override string ToString() => Look == Look.Plain ? Name : $"{Name} ({Look})";

    /// <summary>
    /// The picture in a texture, fit for being drawn at so many pixels a design unit. When a frame has no time left and the
    /// picture is there at another size, that one stands in until this one is drawn: a zoom over the whole city stays smooth.
    /// </summary>
    internal ref readonly TexturePart PartFor(Atlas atlas, float pixelsPerUnit)
    {
        var size = SizeFor(atlas.Scale, pixelsPerUnit);
        ref var part = ref PlaceFor(atlas, size);
        if (part.Texture == null && atlas.IsBusy && drawing.Fixed == null && (NearestTo(size) ?? Sketch(atlas, pixelsPerUnit)) is { } other)
        {
            if ((underWay & 1 << size) == 0)
                DrawBeside(atlas, size, pixelsPerUnit).LogFailure(this);
            return ref parts[other];
        }
        if (part.Texture == null)
        {
            var start = Stopwatch.GetTimestamp();
            part = drawing.Fixed ?? Rasterise(atlas.Scale, pixelsPerUnit).Enter(atlas);
            atlas.Spend(start);
        }
        return ref part;
    }

    /// <summary>Whether one sees it at a point, in design units from the pivot.</summary>
    internal bool Covers(Vector2 point)
    {
        var corner = point + Pivot;
        return corner is { X: >= 0, Y: >= 0 } && corner.X <= Size.X && corner.Y <= Size.Y
            && (shape ??= drawing.Rasterise(ShapeScale, Look, Name)).IsSolidAt(point);
    }

    int? NearestTo(int size)
    {
        for (var distance = 1; distance < Sizes; distance++)
            foreach (var other in (ReadOnlySpan<int>)[size - distance, size + distance])
                if (other is >= 0 and < Sizes && parts[other].Texture != null)
                    return other;
        return null;
    }

    /// <summary>Draws the picture at a quarter of its size, as a quick substitute until the sharp one is ready.</summary>
    int? Sketch(Atlas atlas, float pixelsPerUnit)
    {
        if (!atlas.IsOverwhelmed)
            return null;
        Keep(atlas, pixelsPerUnit / 4, Rasterise(atlas.Scale, pixelsPerUnit / 4));
        return SizeFor(atlas.Scale, pixelsPerUnit / 4);
    }

    async Task DrawBeside(Atlas atlas, int size, float pixelsPerUnit)
    {
        underWay |= 1 << size;
        var (started, scale) = (generation, atlas.Scale);
        var picture = await Task.Run(() => Rasterise(scale, pixelsPerUnit)).ConfigureAwait(false);
        atlas.EnterSoon(() =>
        {
            if (atlas.Generation == started)
                Keep(atlas, pixelsPerUnit, picture);
        });
    }

    /// <summary>Makes the pixels that <see cref="PartFor"/> would need. Any thread may do this.</summary>
    internal RasterPicture Rasterise(float atlasScale, float pixelsPerUnit) =>
        drawing.Rasterise(atlasScale * 2 / (1 << SizeFor(atlasScale, pixelsPerUnit)), Look, Name);

    /// <summary>Those pixels are there already.</summary>
    internal bool IsKept(Atlas atlas, float pixelsPerUnit) => PlaceFor(atlas, SizeFor(atlas.Scale, pixelsPerUnit)).Texture != null;

    /// <summary>Takes in pixels that were made ahead.</summary>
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
            underWay = 0;
            generation = atlas.Generation;
        }
        return ref parts[size];
    }

    /// <summary>Drawing smaller than the pixels are looks good down to a half, drawing larger never does.</summary>
    static int SizeFor(float atlasScale, float pixelsPerUnit)
    {
        var smaller = atlasScale / Math.Max(pixelsPerUnit, 0.001f);
        return smaller < 0.9f ? 0 : smaller < 1.8f ? 1 : smaller < 3.6f ? 2 : smaller < 7.2f ? 3 : smaller < 14.4f ? 4 : 5;
    }
}

/// <summary>A rectangle of a texture, and the rectangle that it covers in design units around the pivot.</summary>
readonly record struct TexturePart(ITexture Texture, Vector2 Min, Vector2 Max, Vector2 UvMin, Vector2 UvMax);
