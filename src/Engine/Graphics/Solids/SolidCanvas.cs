using System.Numerics;
using SkiaSharp;

namespace Pellorin.Engine;

/// <summary>Draws the shapes of a <see cref="SolidDrawing"/> with the outlines, shading and colors that all such drawings share.</summary>
/// <remarks>On the canvas, y points downwards. The colors come from a palette and are lit from the upper left.</remarks>
sealed class SolidCanvas(IReadOnlyDictionary<string, SKColor> palette) : IDisposable
{
    public const float OutlineWidth = 1.8f;

    /// <summary>
    /// The brightness of an outline compared to the shape inside it, as a value for <see cref="Lit"/>. Negative values are darker.
    /// </summary>
    public const float Outline = -0.52f;

    static readonly SKColor day = new(255, 252, 240), night = new(44, 24, 96);

    readonly SKPictureRecorder recorder = new();
    readonly SKPaint fillPaint = new() { IsAntialias = true };
    readonly SKPaint linePaint = new() { IsAntialias = true, IsStroke = true, StrokeJoin = SKStrokeJoin.Round };
    readonly List<SolidSlot> slots = [];
    SKCanvas? canvas;
    Vector2 low, high;

    /// <summary>The names of colors and included drawings that must be replaced, each with the name to use instead.</summary>
    public IReadOnlyDictionary<string, string> Replacements { get; set; } = new Dictionary<string, string>();

    /// <summary>Whether the finished image is extended to a square, as is done for icons.</summary>
    public bool IsSquare { get; set; }

    /// <summary>The factor by which the width of all outlines is multiplied.</summary>
    /// <remarks>In a smaller drawing, outlines are thinner, but not as much as the shapes are smaller.</remarks>
    public float LineScale { get; set; } = 1;

    // --- Shapes ---

    /// <summary>Draws a polygon with a fill, an outline, or both.</summary>
    /// <param name="ink">The color from which the darker outline is derived, or null for no outline.</param>
    /// <param name="width">The factor for the width of the outline.</param>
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

    public void Line(SKPath path, SKColor color, float width, float alpha = 1)
    {
        using (path)
        {
            Include(path.TightBounds, width / 2);
            linePaint.Color = color.WithAlpha((byte)(alpha * 255));
            (linePaint.StrokeWidth, linePaint.StrokeCap) = (width, SKStrokeCap.Round);
            canvas!.DrawPath(path, linePaint);
        }
    }

    /// <summary>Draws an oval with a fill, an outline, or both.</summary>
    /// <param name="radius">Half the width and half the height.</param>
    /// <param name="ink">The color from which the darker outline is derived, or null for no outline.</param>
    /// <param name="turn">The rotation in degrees, counterclockwise.</param>
    public void Oval(Vector2 centre, Vector2 radius, Ink? fill, string? ink = null, float turn = 0)
    {
        var path = new SKPathBuilder();
        path.AddOval(new(centre.X - radius.X, centre.Y - radius.Y, centre.X + radius.X, centre.Y + radius.Y));
        if (turn == 0)
        {
            Shape(path.Detach(), fill, ink);
            return;
        }
        // Rotate the canvas instead of the path, so that the shading of the oval rotates, too.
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

    /// <summary>Returns a smooth curve through all of the given points.</summary>
    /// <remarks>A point that occurs twice in succession becomes a corner.</remarks>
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

    // --- Colors ---

    /// <summary>Returns the palette's color with the given name, after applying <see cref="Replacements"/> to the name.</summary>
    public SKColor Hue(string name)
    {
        name = Replacements.GetValueOrDefault(name, name);
        return palette.TryGetValue(name, out var color) ? color : throw new FormatException($"there is no color \"{name}\"");
    }

    /// <summary>
    /// Returns the color with the given name, lighter if <paramref name="light"/> is positive, or darker if it is negative.
    /// </summary>
    public SKColor Lit(string color, float light)
    {
        var (own, other, part) = (Hue(color), light < 0 ? night : day, Math.Min(Math.Abs(light), 1));
        byte Mix(byte from, byte to) => (byte)MathF.Round(from + (to - from) * part);
        return new(Mix(own.Red, other.Red), Mix(own.Green, other.Green), Mix(own.Blue, other.Blue));
    }

    public static Ink Flat(SKColor color) => (paint, _) => paint.Color = color;

    /// <summary>
    /// Returns a fill in the color with the given name, whose brightness changes from <paramref name="from"/> at the top of a shape to
    /// <paramref name="to"/> at its bottom.
    /// </summary>
    /// <param name="from">A value for <see cref="Lit"/>, like <paramref name="to"/>.</param>
    public Ink VerticalGradient(string color, float from, float to)
    {
        SKColor[] colors = [Lit(color, from), Lit(color, to)];
        return (paint, box) =>
            paint.Shader = SKShader.CreateLinearGradient(new(0, box.Top), new(0, box.Bottom), colors, SKShaderTileMode.Clamp);
    }

    /// <summary>
    /// Returns a fill in the color with the given name, whose brightness changes from the left of a shape to its right, as the given
    /// gradient stops define.
    /// </summary>
    /// <param name="stops">Positions, as fractions of the shape's width, with the brightness at each of them.</param>
    public Ink Across(string color, List<(float At, float Light)> stops)
    {
        SKColor[] colors = [.. stops.Select(stop => Lit(color, stop.Light))];
        float[] places = [.. stops.Select(stop => stop.At)];
        return (paint, box) =>
            paint.Shader = SKShader.CreateLinearGradient(new(box.Left, 0), new(box.Right, 0), colors, places, SKShaderTileMode.Clamp);
    }

    public Ink Round(string color) =>
        Radial(new(0.36f, 0.28f), 0.8f, [Lit(color, 0.34f), Lit(color, 0.06f), Lit(color, -0.3f)], [0, 0.45f, 1]);

    /// <summary>Returns a fill that is strongest in the center of a shape and becomes transparent towards its edge.</summary>
    /// <param name="alpha">The opacity in the center, from 0 to 1.</param>
    public Ink Fading(string color, float alpha) =>
        Radial(new(0.5f), 0.5f, [Hue(color).WithAlpha((byte)(alpha * 255)), Hue(color).WithAlpha(0)], [0, 1]);

    /// <summary>Returns a fill with a radial gradient, whose center and radius are fractions of the shape's width and height.</summary>
    static Ink Radial(Vector2 centre, float radius, SKColor[] colors, float[] places) => (paint, box) =>
    {
        var stretched = SKMatrix.CreateScaleTranslation(box.Width, box.Height, box.Left, box.Top);
        paint.Shader = SKShader.CreateRadialGradient(new(centre.X, centre.Y), radius, colors, places, SKShaderTileMode.Clamp, stretched);
    };

    static void Clean(SKPaint paint)
    {
        paint.Shader?.Dispose();
        (paint.Shader, paint.Color) = (null, SKColors.Black);
    }

    // --- Slots and the finished image ---

    public bool HasSlot => canvas != null;

    /// <summary>Starts a new part of the drawing that can be animated on its own, to which all following shapes belong.</summary>
    /// <remarks>Several parts can have the same name if they are for different skins.</remarks>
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

/// <summary>Sets the color or gradient of a paint, so that it fills a shape with the given bounding box.</summary>
delegate void Ink(SKPaint paint, SKRect box);
