using System.Numerics;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>
/// Paper and ink of a <see cref="SolidDrawing"/>: takes shapes on the screen (y runs down), and knows the palette's colours
/// under one light from the upper left.
/// </summary>
sealed class SolidSheet(IReadOnlyDictionary<string, SKColor> palette) : IDisposable
{
    public const float OutlineWidth = 1.8f;

    /// <summary>An outline's colour is that of its shape in so deep a shade.</summary>
    public const float Outline = -0.52f;

    static readonly SKColor day = new(255, 252, 240), night = new(44, 24, 96);

    readonly SKPictureRecorder recorder = new();
    readonly SKPaint fillPaint = new() { IsAntialias = true };
    readonly SKPaint linePaint = new() { IsAntialias = true, IsStroke = true, StrokeJoin = SKStrokeJoin.Round };
    readonly List<SolidSlot> slots = [];
    SKCanvas? canvas;
    Vector2 low, high;

    /// <summary>Other colours to take in place of named ones.</summary>
    public IReadOnlyDictionary<string, string> Swaps { get; set; } = new Dictionary<string, string>();

    /// <summary>Fills up the shorter side of the picture.</summary>
    public bool IsSquare { get; set; }

    /// <summary>Outlines get thinner with the drawing, but less so.</summary>
    public float LineScale { get; set; } = 1;

    // --- shapes ---

    /// <param name="ink">The colour whose dark tone draws the outline; null for none.</param>
    public void Fill(Vector2[] corners, Ink? fill, string? ink = null, float width = 1) => Shape(Path(corners), fill, ink, width);

    public void Shape(SKPath path, Ink? fill, string? ink = null, float width = 1)
    {
        using (path)
        {
            var box = path.TightBounds;
            var reach = ink == null ? 0 : OutlineWidth * width * LineScale / 2;
            Include(box, reach);
            if (fill != null)
            {
                fill(fillPaint, box);
                canvas!.DrawPath(path, fillPaint);
                Clean(fillPaint);
            }
            if (ink == null)
                return;
            (linePaint.Color, linePaint.StrokeWidth, linePaint.StrokeCap) = (Lit(ink, Outline), reach * 2, SKStrokeCap.Butt);
            canvas!.DrawPath(path, linePaint);
        }
    }

    public void Line(SKPath path, SKColor colour, float width, float alpha = 1)
    {
        using (path)
        {
            Include(path.TightBounds, width / 2);
            linePaint.Color = colour.WithAlpha((byte)(alpha * 255));
            (linePaint.StrokeWidth, linePaint.StrokeCap) = (width, SKStrokeCap.Round);
            canvas!.DrawPath(path, linePaint);
        }
    }

    /// <param name="turn">Degrees against the clock.</param>
    public void Oval(Vector2 centre, Vector2 radius, Ink? fill, string? ink = null, float turn = 0)
    {
        var path = new SKPathBuilder();
        path.AddOval(new(centre.X - radius.X, centre.Y - radius.Y, centre.X + radius.X, centre.Y + radius.Y));
        if (turn == 0)
        {
            Shape(path.Detach(), fill, ink);
            return;
        }
        // turned on the sheet, so that its light turns with it
        Include(new(centre.X, centre.Y, centre.X, centre.Y), Math.Max(radius.X, radius.Y) + OutlineWidth);
        var (known, count) = ((low, high), canvas!.Save());
        canvas.RotateDegrees(-turn, centre.X, centre.Y);
        Shape(path.Detach(), fill, ink);
        canvas.RestoreToCount(count);
        (low, high) = known;
    }

    public static SKPath Path(Vector2[] corners, bool closed = true) => Path([corners], closed);

    public static SKPath Path(IEnumerable<Vector2[]> shapes, bool closed = true)
    {
        var path = new SKPathBuilder();
        foreach (var corners in shapes)
            path.AddPoly([.. corners.Select(corner => new SKPoint(corner.X, corner.Y))], closed);
        return path.Detach();
    }

    /// <summary>A smooth curve through all points; one that comes twice is a corner.</summary>
    public static SKPath Curve(Vector2[] points, bool closed)
    {
        Vector2 At(int i) => closed ? points[(i + points.Length) % points.Length] : points[Math.Clamp(i, 0, points.Length - 1)];
        Vector2 Tangent(int i) => At(i) == At(i - 1) || At(i) == At(i + 1) ? Vector2.Zero : (At(i + 1) - At(i - 1)) / 6;
        var path = new SKPathBuilder();
        path.MoveTo(points[0].X, points[0].Y);
        for (var i = 0; i < (closed ? points.Length : points.Length - 1); i++)
        {
            var (a, b, to) = (At(i) + Tangent(i), At(i + 1) - Tangent(i + 1), At(i + 1));
            if (At(i) != to)
                path.CubicTo(a.X, a.Y, b.X, b.Y, to.X, to.Y);
        }
        if (closed)
            path.Close();
        return path.Detach();
    }

    // --- colours ---

    public SKColor Hue(string name)
    {
        name = Swaps.GetValueOrDefault(name, name);
        return palette.TryGetValue(name, out var colour) ? colour : throw new FormatException($"there is no colour \"{name}\"");
    }

    /// <summary>The colour in more light or, below zero, in more shade.</summary>
    public SKColor Lit(string colour, float light)
    {
        var (own, other, part) = (Hue(colour), light < 0 ? night : day, Math.Min(Math.Abs(light), 1));
        byte Mix(byte from, byte to) => (byte)MathF.Round(from + (to - from) * part);
        return new(Mix(own.Red, other.Red), Mix(own.Green, other.Green), Mix(own.Blue, other.Blue));
    }

    public static Ink Flat(SKColor colour) => (paint, _) => paint.Color = colour;

    /// <summary>From top to bottom.</summary>
    public Ink Falling(string colour, float from, float to)
    {
        SKColor[] colours = [Lit(colour, from), Lit(colour, to)];
        return (paint, box) =>
            paint.Shader = SKShader.CreateLinearGradient(new(0, box.Top), new(0, box.Bottom), colours, SKShaderTileMode.Clamp);
    }

    /// <summary>From left to right; each stop is a part of the width and the light there.</summary>
    public Ink Across(string colour, List<(float At, float Light)> stops)
    {
        SKColor[] colours = [.. stops.Select(stop => Lit(colour, stop.Light))];
        float[] places = [.. stops.Select(stop => stop.At)];
        return (paint, box) =>
            paint.Shader = SKShader.CreateLinearGradient(new(box.Left, 0), new(box.Right, 0), colours, places, SKShaderTileMode.Clamp);
    }

    public Ink Round(string colour) =>
        Radial(new(0.36f, 0.28f), 0.8f, [Lit(colour, 0.34f), Lit(colour, 0.06f), Lit(colour, -0.3f)], [0, 0.45f, 1]);

    /// <summary>Clear towards the edge.</summary>
    public Ink Fading(string colour, float alpha) =>
        Radial(new(0.5f), 0.5f, [Hue(colour).WithAlpha((byte)(alpha * 255)), Hue(colour).WithAlpha(0)], [0, 1]);

    /// <summary>Centre and radius are parts of the shape's box.</summary>
    static Ink Radial(Vector2 centre, float radius, SKColor[] colours, float[] places) => (paint, box) =>
    {
        var stretched = SKMatrix.CreateScaleTranslation(box.Width, box.Height, box.Left, box.Top);
        paint.Shader = SKShader.CreateRadialGradient(new(centre.X, centre.Y), radius, colours, places, SKShaderTileMode.Clamp, stretched);
    };

    static void Clean(SKPaint paint)
    {
        paint.Shader?.Dispose();
        (paint.Shader, paint.Color) = (null, SKColors.Black);
    }

    // --- the whole ---

    public bool HasSlot => canvas != null;

    /// <summary>What follows belongs to this slot. It may come again for other skins.</summary>
    public void OpenSlot(string name, Vector2 pivot, string[] skins, string? parent)
    {
        CloseSlot();
        if (skins.Length == 0 && slots.Exists(slot => slot.Name == name))
            throw new FormatException($"the slot \"{name}\" is there already");
        slots.Add(new(name, pivot, skins, parent));
        canvas = recorder.BeginRecording(new(-4000, -4000, 4000, 4000));
        (low, high) = (new(float.MaxValue), new(float.MinValue));
    }

    public SolidPicture Finish()
    {
        CloseSlot();
        var drawn = slots.FindAll(slot => slot.Shapes != null);
        if (drawn.Count == 0)
            throw new FormatException("the drawing is empty");
        var (min, max) = (drawn.Select(slot => slot.Min).Aggregate(Vector2.Min), drawn.Select(slot => slot.Max).Aggregate(Vector2.Max));
        if (IsSquare)
        {
            var missing = new Vector2(Math.Max(max.X - min.X, max.Y - min.Y)) - (max - min);
            (min, max) = (min - missing / 2, max + missing / 2);
        }
        return new(slots, min, max);
    }

    void CloseSlot()
    {
        if (canvas == null)
            return;
        var shapes = recorder.EndRecording();
        if (low.X < high.X)
            slots[^1] = slots[^1] with { Shapes = shapes, Min = low - Vector2.One, Max = high + Vector2.One };
        canvas = null;
    }

    void Include(SKRect box, float margin)
    {
        low = Vector2.Min(low, new Vector2(box.Left, box.Top) - new Vector2(margin));
        high = Vector2.Max(high, new Vector2(box.Right, box.Bottom) + new Vector2(margin));
    }

    public void Dispose()
    {
        recorder.Dispose();
        fillPaint.Dispose();
        linePaint.Dispose();
    }
}

/// <summary>Makes a paint ready for a shape that lies in this box.</summary>
delegate void Ink(SKPaint paint, SKRect box);
