using System.Globalization;
using System.Numerics;
using System.Text;

namespace Pellorin.Engine;

/// <summary>
/// Draws things of the city from a text that lists simple solids, so that all share one view, one light and one
/// outline. The result is an SVG whose named groups are the slots of a skeleton.
/// <code>
/// size 3 3                            the footprint in tiles; its centre becomes the drawing's origin
/// slot body                           what follows belongs to this slot
/// box 0.5 0 0.5  2 1.2 2  cream       corner x y z, size x y z, colour
/// pane left 0.8 0.3 0.5  0.4 0.6 glass repeat=3 by=0.6
/// use tree 2.6 0 0.3 scale=0.8 leaf=pink
/// </code>
/// x runs to the lower right, z to the upper right, y up; one unit is a tile. Seen are the top, the left side (towards
/// lower z) and the right side (towards higher x). Solids are drawn in the order of their lines: back to front.
/// </summary>
public sealed class SolidDrawing
{
    /// <summary>SVG units for the length of a tile.</summary>
    public const float TileLength = 64;

    const float Flat = 0.70710678f;
    const float OutlineWidth = 1.6f;

    readonly Func<string, string?> load;
    readonly IReadOnlyDictionary<string, string> palette;
    readonly StringBuilder svg = new();
    readonly Dictionary<string, string> gradients = [];
    Vector2 low = new(float.MaxValue), high = new(float.MinValue);
    bool slotIsOpen;

    // where the drawing that is being read stands in the whole one
    Vector3 origin;
    float scale = 1;
    Dictionary<string, string> options = [];

    SolidDrawing(Func<string, string?> load, IReadOnlyDictionary<string, string> palette) => (this.load, this.palette) = (load, palette);

    /// <summary>Turns a drawing into SVG.</summary>
    /// <param name="name">The drawing's name, for errors.</param>
    /// <param name="text">Its lines.</param>
    /// <param name="palette">Colours by name, as "#rrggbb".</param>
    /// <param name="load">Gives the text of another drawing by name, for "use".</param>
    /// <exception cref="FormatException">A line that cannot be read; the message names it.</exception>
    public static string ToSvg(string name, string text, IReadOnlyDictionary<string, string> palette, Func<string, string?> load)
    {
        var drawing = new SolidDrawing(load, palette);
        drawing.Read(name, text, isRoot: true);
        return drawing.Finish();
    }

    void Read(string name, string text, bool isRoot)
    {
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            try
            {
                Draw(new Line(words), isRoot);
            }
            catch (Exception error) when (error is FormatException or KeyNotFoundException or IndexOutOfRangeException)
            {
                throw new FormatException($"{name}, line {number} ({line.Trim()}): {error.Message}");
            }
        }
    }

    void Draw(Line line, bool isRoot)
    {
        switch (line.Verb)
        {
            case "size":
                if (isRoot)
                    origin = new(-line[0] / 2, 0, -line[1] / 2);
                break;
            case "slot":
                if (isRoot)
                    OpenSlot(line.Words[0], line.Words.Length > 1 ? Project(line.Point(1)) : Vector2.Zero);
                break;
            case "plate": Plate(line.Point(0), line[3], line[4], line.Colour); break;
            case "box": Box(line.Point(0), line.Point(3), line.Colour); break;
            case "gable": Gable(line.Point(0), line.Point(3), line.Colour, line.Option("wall", line.Colour), line.Option("ridge", "x") == "x"); break;
            case "pyramid": Pyramid(line.Point(0), line.Point(3), line.Colour); break;
            case "column": Column(line.Point(0), line[3], line.Number("top", line[3]), line[4], line.Colour); break;
            case "ball": Ball(line.Point(0), line[3], line.Colour); break;
            case "dome": Dome(line.Point(0), line[3], line[4], line.Colour); break;
            case "pane": Pane(line); break;
            case "disc": Disc(line); break;
            case "poly": Face(line.Points(), Tone(line.Colour, line.Option("tone", "top"))); break;
            case "rope": Rope(line.Points(), line.Number("width", 0.04f), line.Colour); break;
            case "glow": Glow(line.Point(0), line[3], line.Colour); break;
            case "shade": Shade(line.Point(0), line[3], line[4]); break;
            case "use": Use(line); break;
            default: throw new FormatException($"there is no shape \"{line.Verb}\"");
        }
    }

    void Use(Line line)
    {
        var name = line.Words[0];
        var text = load(name) ?? throw new FormatException($"there is no drawing \"{name}\"");
        var outside = (origin, scale, options);
        if (outside.options.Count > 20)
            throw new FormatException($"\"{name}\" uses itself");
        origin += line.Point(1) * scale;
        scale *= line.Number("scale", 1);
        options = new(options);
        foreach (var (key, value) in line.Options)
            options[key] = options.GetValueOrDefault(value, value);
        options["depth " + options.Count] = "";
        Read(name, text, isRoot: false);
        (origin, scale, options) = outside;
    }

    // --- solids ---

    void Box(Vector3 p, Vector3 s, string colour)
    {
        var (a, b) = (p, p + s);
        Face([new(a.X, a.Y, a.Z), new(b.X, a.Y, a.Z), new(b.X, b.Y, a.Z), new(a.X, b.Y, a.Z)], Tone(colour, "left"));
        Face([new(b.X, a.Y, a.Z), new(b.X, a.Y, b.Z), new(b.X, b.Y, b.Z), new(b.X, b.Y, a.Z)], Tone(colour, "right"));
        Face([new(a.X, b.Y, a.Z), new(b.X, b.Y, a.Z), new(b.X, b.Y, b.Z), new(a.X, b.Y, b.Z)], Tone(colour, "top"));
    }

    void Plate(Vector3 p, float width, float depth, string colour) =>
        Face([p, p + new Vector3(width, 0, 0), p + new Vector3(width, 0, depth), p + new Vector3(0, 0, depth)], Tone(colour, "top"));

    /// <summary>A saddle roof; its ridge runs along x, facing the viewer's left, or along z.</summary>
    void Gable(Vector3 p, Vector3 s, string colour, string wall, bool alongX)
    {
        var (a, b) = (p, p + s);
        if (alongX)
        {
            var middle = (a.Z + b.Z) / 2;
            Vector3 ridgeA = new(a.X, b.Y, middle), ridgeB = new(b.X, b.Y, middle);
            Face([new(a.X, a.Y, b.Z), new(b.X, a.Y, b.Z), ridgeB, ridgeA], Tone(colour, "right"));
            Face([new(b.X, a.Y, a.Z), new(b.X, a.Y, b.Z), ridgeB], Tone(wall, "right"));
            Face([new(a.X, a.Y, a.Z), new(b.X, a.Y, a.Z), ridgeB, ridgeA], Tone(colour, "top"));
        }
        else
        {
            var middle = (a.X + b.X) / 2;
            Vector3 ridgeA = new(middle, b.Y, a.Z), ridgeB = new(middle, b.Y, b.Z);
            Face([new(a.X, a.Y, a.Z), new(a.X, a.Y, b.Z), ridgeB, ridgeA], Tone(colour, "top"));
            Face([new(a.X, a.Y, a.Z), new(b.X, a.Y, a.Z), ridgeA], Tone(wall, "left"));
            Face([new(b.X, a.Y, a.Z), new(b.X, a.Y, b.Z), ridgeB, ridgeA], Tone(colour, "left"));
        }
    }

    void Pyramid(Vector3 p, Vector3 s, string colour)
    {
        var (a, b) = (p, p + s);
        Vector3 tip = new((a.X + b.X) / 2, b.Y, (a.Z + b.Z) / 2);
        Face([new(a.X, a.Y, a.Z), new(a.X, a.Y, b.Z), tip], Tone(colour, "top"));
        Face([new(a.X, a.Y, b.Z), new(b.X, a.Y, b.Z), tip], Tone(colour, "right"));
        Face([new(a.X, a.Y, a.Z), new(b.X, a.Y, a.Z), tip], Tone(colour, "left"));
        Face([new(b.X, a.Y, a.Z), new(b.X, a.Y, b.Z), tip], Tone(colour, "right"));
    }

    /// <summary>A round column that stands on p; with another radius at the top it is a cone or a bowl.</summary>
    void Column(Vector3 p, float bottom, float top, float height, string colour)
    {
        var (foot, head) = (Project(p), Project(p + new Vector3(0, height, 0)));
        var (r, q) = (bottom * scale * TileLength, top * scale * TileLength);
        Bound(foot, r);
        Bound(head, q);
        Path($"M{N(foot.X - r)},{N(foot.Y)} A{N(r)},{N(r * Flat)} 0 0 0 {N(foot.X + r)},{N(foot.Y)} " +
            $"L{N(head.X + q)},{N(head.Y)} A{N(q)},{N(q * Flat)} 0 0 1 {N(head.X - q)},{N(head.Y)} Z", Tone(colour, "round"), colour);
        if (q > 0)
            svg.Append($"<ellipse cx='{N(head.X)}' cy='{N(head.Y)}' rx='{N(q)}' ry='{N(q * Flat)}' fill='{Tone(colour, "top").Fill}' {Stroke(colour)}/>\n");
    }

    void Ball(Vector3 p, float radius, string colour)
    {
        var (c, r) = (Project(p), radius * scale * TileLength);
        Bound(c, r);
        svg.Append($"<circle cx='{N(c.X)}' cy='{N(c.Y)}' r='{N(r)}' fill='{Tone(colour, "ball").Fill}' {Stroke(colour)}/>\n");
    }

    void Dome(Vector3 p, float radius, float height, string colour)
    {
        var (c, r) = (Project(p), radius * scale * TileLength);
        var rise = MathF.Sqrt(r * r * Flat * Flat + MathF.Pow(height * scale * TileLength * Flat, 2));
        Bound(c, Math.Max(r, rise));
        Path($"M{N(c.X - r)},{N(c.Y)} A{N(r)},{N(r * Flat)} 0 0 0 {N(c.X + r)},{N(c.Y)} A{N(r)},{N(rise)} 0 0 0 {N(c.X - r)},{N(c.Y)} Z",
            Tone(colour, "ball"), colour);
    }

    // --- on the sides of solids ---

    /// <summary>A rectangle on a side: windows, doors, signs. "repeat" and "by" set it in a row, "rows" and "rise" in rows.</summary>
    void Pane(Line line)
    {
        var isLeft = line.Side();
        var along = isLeft ? Vector3.UnitX : Vector3.UnitZ;
        for (var row = 0; row < line.Number("rows", 1); row++)
            for (var i = 0; i < line.Number("repeat", 1); i++)
            {
                var p = line.Point(1) + along * (i * line.Number("by", 0)) + Vector3.UnitY * (row * line.Number("rise", 0));
                var (w, h) = (along * line[4], Vector3.UnitY * line[5]);
                Face([p, p + w, p + w + h, p + h], Tone(line.Colour, isLeft ? "left" : "right"));
            }
    }

    void Disc(Line line)
    {
        var isLeft = line.Side();
        var c = line.Point(1);
        var points = new Vector3[24];
        for (var i = 0; i < points.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / points.Length);
            points[i] = c + new Vector3(isLeft ? cos : 0, sin, isLeft ? 0 : cos) * line[4];
        }
        Face(points, Tone(line.Colour, isLeft ? "left" : "right"));
    }

    // --- soft things ---

    void Rope(Vector3[] points, float width, string colour)
    {
        var at = points.Select(Project).ToList();
        at.ForEach(p => Bound(p, width * TileLength));
        svg.Append($"<polyline points='{string.Join(' ', at.Select(p => $"{N(p.X)},{N(p.Y)}"))}' fill='none' stroke='{Colour(colour)}' " +
            $"stroke-width='{N(width * scale * TileLength)}' stroke-linecap='round' stroke-linejoin='round'/>\n");
    }

    void Glow(Vector3 p, float radius, string colour)
    {
        var (c, r) = (Project(p), radius * scale * TileLength);
        Bound(c, r);
        var fill = Gradient("glow", colour, $"<radialGradient id='ID'><stop offset='0' stop-color='{Colour(colour)}' stop-opacity='0.7'/>" +
            $"<stop offset='1' stop-color='{Colour(colour)}' stop-opacity='0'/></radialGradient>");
        svg.Append($"<circle cx='{N(c.X)}' cy='{N(c.Y)}' r='{N(r)}' fill='{fill}'/>\n");
    }

    /// <summary>The soft shadow on the ground below a solid; it falls to the right, away from the light.</summary>
    void Shade(Vector3 p, float width, float depth)
    {
        Vector3[] corners = [p, p + new Vector3(width, 0, 0), p + new Vector3(width, 0, depth), p + new Vector3(0, 0, depth)];
        svg.Append($"<polygon points='{Corners(corners)}' fill='#1b1440' fill-opacity='0.16'/>\n");
    }

    // --- paper and ink ---

    readonly record struct Paint(string Fill, string Ink);

    void Face(Vector3[] corners, Paint paint) =>
        svg.Append($"<polygon points='{Corners(corners)}' fill='{paint.Fill}' {Stroke(paint.Ink)}/>\n");

    void Path(string path, Paint paint, string colour) => svg.Append($"<path d='{path}' fill='{paint.Fill}' {Stroke(colour)}/>\n");

    string Corners(Vector3[] corners) => string.Join(' ', corners.Select(corner =>
    {
        var p = Project(corner);
        Bound(p, 0);
        return $"{N(p.X)},{N(p.Y)}";
    }));

    /// <summary>One light from the upper left: tops are bright, left sides clear, right sides in shade.</summary>
    Paint Tone(string colour, string side)
    {
        var hex = Colour(colour);
        var (from, to) = side switch
        {
            "top" => (Light(hex, 0.22f), Light(hex, 0.10f)),
            "left" => (Light(hex, 0.04f), Dark(hex, 0.10f)),
            "right" => (Dark(hex, 0.20f), Dark(hex, 0.32f)),
            "round" => (Light(hex, 0.10f), Dark(hex, 0.32f)),
            "ball" => (Light(hex, 0.30f), Dark(hex, 0.22f)),
            "flat" => (hex, hex),
            _ => throw new FormatException($"there is no tone \"{side}\""),
        };
        var stops = $"<stop offset='0' stop-color='{from}'/><stop offset='1' stop-color='{to}'/>";
        return new(Gradient(side, colour, side switch
        {
            "ball" => $"<radialGradient id='ID' cx='0.35' cy='0.3' r='0.8'>{stops}</radialGradient>",
            "round" => $"<linearGradient id='ID'>{stops}</linearGradient>",
            _ => $"<linearGradient id='ID' x1='0' y1='0' x2='0' y2='1'>{stops}</linearGradient>",
        }), colour);
    }

    string Gradient(string kind, string colour, string definition)
    {
        var id = kind + Colour(colour).TrimStart('#');
        gradients.TryAdd(id, definition.Replace("ID", id));
        return $"url(#{id})";
    }

    string Stroke(string colour) => $"stroke='{Dark(Colour(colour), 0.5f)}' stroke-width='{N(OutlineWidth * MathF.Sqrt(scale))}' stroke-linejoin='round'";

    string Colour(string name)
    {
        name = options.GetValueOrDefault(name, name);
        return name.StartsWith('#') ? name : palette.TryGetValue(name, out var hex) ? hex : throw new FormatException($"there is no colour \"{name}\"");
    }

    static string Light(string hex, float part) => Mix(hex, (255, 250, 235), part);

    static string Dark(string hex, float part) => Mix(hex, (38, 22, 84), part);

    static string Mix(string hex, (int R, int G, int B) with, float part)
    {
        int Channel(int at, int other)
        {
            var own = int.Parse(hex.AsSpan(at, 2), NumberStyles.HexNumber);
            return (int)MathF.Round(own + (other - own) * part);
        }
        return $"#{Channel(1, with.R):x2}{Channel(3, with.G):x2}{Channel(5, with.B):x2}";
    }

    // --- the sheet ---

    Vector2 Project(Vector3 point)
    {
        var p = origin + point * scale;
        return new Vector2((p.X + p.Z) * Flat, (p.X - p.Z) / 2 - p.Y * Flat) * TileLength;
    }

    void Bound(Vector2 centre, float radius)
    {
        low = Vector2.Min(low, centre - new Vector2(radius));
        high = Vector2.Max(high, centre + new Vector2(radius));
    }

    void OpenSlot(string name, Vector2 pivot)
    {
        svg.Append(slotIsOpen ? "</g>\n" : "").Append($"<g id='{name}' data-pivot='{N(pivot.X)},{N(pivot.Y)}'>\n");
        slotIsOpen = true;
    }

    string Finish()
    {
        if (low.X > high.X)
            throw new FormatException("the drawing is empty");
        (low, high) = (low - new Vector2(OutlineWidth), high + new Vector2(OutlineWidth));
        var size = high - low;
        var body = slotIsOpen ? svg + "</g>\n" : $"<g id='body' data-pivot='0,0'>\n{svg}</g>\n";
        return $"<svg xmlns='http://www.w3.org/2000/svg' viewBox='{N(low.X)} {N(low.Y)} {N(size.X)} {N(size.Y)}' width='{N(size.X)}' height='{N(size.Y)}'>\n" +
            $"<defs>{string.Concat(gradients.Values)}</defs>\n{body}</svg>\n";
    }

    static string N(float number) => MathF.Round(number, 2).ToString();

    /// <summary>One line: a verb, numbers and words in order, a colour at their end, and options as key=value.</summary>
    sealed class Line
    {
        public Line(string[] words)
        {
            Verb = words[0];
            Words = [.. words.Skip(1).Where(word => !word.Contains('='))];
            Options = words.Skip(1).Where(word => word.Contains('=')).Select(word => word.Split('=', 2)).ToDictionary(pair => pair[0], pair => pair[1]);
        }

        public string Verb { get; }
        public string[] Words { get; }
        public Dictionary<string, string> Options { get; }
        public string Colour => Words[^1];

        public float this[int index] => float.Parse(Words[index]);

        public Vector3 Point(int index) => new(this[index], this[index + 1], this[index + 2]);

        public Vector3[] Points() =>
            [.. Words[..^1].Select(word => word.Split(',')).Select(p => new Vector3(float.Parse(p[0]), float.Parse(p[1]), float.Parse(p[2])))];

        public bool Side() => Words[0] switch
        {
            "left" => true,
            "right" => false,
            _ => throw new FormatException("a side is \"left\" or \"right\""),
        };

        public string Option(string key, string otherwise) => Options.GetValueOrDefault(key, otherwise);

        public float Number(string key, float otherwise) => Options.TryGetValue(key, out var text) ? float.Parse(text) : otherwise;
    }
}
