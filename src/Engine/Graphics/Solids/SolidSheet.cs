using System.Globalization;
using System.Numerics;
using System.Text;

namespace Pellorin.Engine;

/// <summary>
/// Paper and ink of a <see cref="SolidDrawing"/>: shapes on the screen become SVG, in the palette's colours, under one light
/// from the upper left.
/// </summary>
sealed class SolidSheet(IReadOnlyDictionary<string, string> palette)
{
    public const float OutlineWidth = 1.8f;

    /// <summary>An outline's colour is that of its shape in so deep a shade.</summary>
    public const float Ink = -0.52f;

    readonly StringBuilder svg = new();
    readonly Dictionary<string, string> gradients = [];
    readonly Dictionary<string, int> slots = [];
    Vector2 low = new(float.MaxValue), high = new(float.MinValue);

    /// <summary>Other colours to take in place of named ones.</summary>
    public IReadOnlyDictionary<string, string> Swaps { get; set; } = new Dictionary<string, string>();

    /// <summary>Fills up the shorter side of the picture.</summary>
    public bool IsSquare { get; set; }

    /// <summary>Outlines get thinner with the drawing, but less so.</summary>
    public float LineScale { get; set; } = 1;

    /// <param name="ink">The colour whose dark tone draws the outline; null for none.</param>
    public void Fill(IEnumerable<Vector2> corners, string fill, string? ink = null, float width = 1) => Shape(Path(corners), fill, ink, width);

    public void Shape(string path, string fill, string? ink = null, float width = 1) =>
        svg.Append($"<path d='{path}' fill='{fill}'{(ink == null ? "" : Outline(ink, width))}/>\n");

    public void Line(IEnumerable<Vector2> corners, string colour, float width, float alpha = 1, bool closed = false) =>
        Line(Path(corners, closed), colour, width, alpha);

    public void Line(string path, string colour, float width, float alpha = 1) =>
        svg.Append($"<path d='{path}' fill='none' stroke='{Hex(colour)}' stroke-width='{N(width)}' stroke-linecap='round' stroke-linejoin='round'" +
            $"{(alpha < 1 ? $" stroke-opacity='{N(alpha, 2)}'" : "")}/>\n");

    public void Oval(Vector2 centre, Vector2 radius, string fill, string? ink = null, float turn = 0)
    {
        Bound(centre, Math.Max(radius.X, radius.Y));
        svg.Append($"<ellipse cx='{N(centre.X)}' cy='{N(centre.Y)}' rx='{N(radius.X)}' ry='{N(radius.Y)}' fill='{fill}'" +
            $"{(turn == 0 ? "" : $" transform='rotate({N(-turn)} {N(centre.X)} {N(centre.Y)})'")}{(ink == null ? "" : Outline(ink, 1))}/>\n");
    }

    public string Path(IEnumerable<Vector2> corners, bool closed = true) => "M" + string.Join(' ', corners.Select(corner =>
    {
        Bound(corner, 0);
        return $"{N(corner.X)},{N(corner.Y)}";
    })) + (closed ? "Z" : "");

    /// <summary>A smooth curve through all points; one that comes twice is a corner.</summary>
    public string Curve(Vector2[] points, bool closed)
    {
        Vector2 At(int i) => closed ? points[(i + points.Length) % points.Length] : points[Math.Clamp(i, 0, points.Length - 1)];
        Vector2 Tangent(int i) => At(i) == At(i - 1) || At(i) == At(i + 1) ? Vector2.Zero : (At(i + 1) - At(i - 1)) / 6;
        var path = new StringBuilder($"M{N(points[0].X)},{N(points[0].Y)}C");
        for (var i = 0; i < (closed ? points.Length : points.Length - 1); i++)
        {
            Bound(At(i), 0);
            Bound(At(i + 1), 0);
            if (At(i) == At(i + 1))
                continue;
            var (a, b) = (At(i) + Tangent(i), At(i + 1) - Tangent(i + 1));
            path.Append($"{N(a.X)},{N(a.Y)} {N(b.X)},{N(b.Y)} {N(At(i + 1).X)},{N(At(i + 1).Y)} ");
        }
        return path.Append(closed ? "Z" : "").ToString();
    }

    // --- colours ---

    public string Hex(string name)
    {
        name = Swaps.GetValueOrDefault(name, name);
        return name.StartsWith('#') ? name : palette.TryGetValue(name, out var hex) ? hex : throw new FormatException($"there is no colour \"{name}\"");
    }

    /// <summary>The colour in more light or, below zero, in more shade.</summary>
    public string Lit(string colour, float light) => light >= 0 ? Mix(Hex(colour), (255, 252, 240), light) : Mix(Hex(colour), (44, 24, 96), -light);

    /// <summary>From top to bottom.</summary>
    public string Falling(string colour, float from, float to) =>
        Gradient($"<linearGradient id='ID' x2='0' y2='1'>{Stop(0, Lit(colour, from))}{Stop(1, Lit(colour, to))}</linearGradient>");

    /// <summary>From left to right; each stop is a part of the width and the light there.</summary>
    public string Across(string colour, IEnumerable<(float At, float Light)> stops) =>
        Gradient($"<linearGradient id='ID'>{string.Concat(stops.Select(stop => Stop(stop.At, Lit(colour, stop.Light))))}</linearGradient>");

    public string Round(string colour) =>
        Gradient($"<radialGradient id='ID' cx='.36' cy='.28' r='.8'>{Stop(0, Lit(colour, 0.34f))}{Stop(0.45f, Lit(colour, 0.06f))}" +
            $"{Stop(1, Lit(colour, -0.3f))}</radialGradient>");

    public string Fading(string colour, float alpha) => Gradient($"<radialGradient id='ID'><stop stop-color='{Hex(colour)}' stop-opacity='{N(alpha, 2)}'/>" +
        $"<stop offset='1' stop-color='{Hex(colour)}' stop-opacity='0'/></radialGradient>");

    public static string Veil(int red, int green, int blue, float alpha) => $"rgba({red},{green},{blue},{N(alpha, 2)})";

    string Gradient(string definition)
    {
        if (!gradients.TryGetValue(definition, out var id))
            gradients[definition] = id = $"g{gradients.Count}";
        return $"url(#{id})";
    }

    static string Stop(float at, string colour) => $"<stop offset='{N(at, 2)}' stop-color='{colour}'/>";

    string Outline(string colour, float width) =>
        $" stroke='{Lit(colour, Ink)}' stroke-width='{N(OutlineWidth * width * LineScale, 2)}' stroke-linejoin='round'";

    static string Mix(string hex, (int R, int G, int B) with, float part)
    {
        int Channel(int at, int other)
        {
            var own = int.Parse(hex.AsSpan(at, 2), NumberStyles.HexNumber);
            return (int)MathF.Round(own + (other - own) * Math.Min(part, 1));
        }
        return $"#{Channel(1, with.R):x2}{Channel(3, with.G):x2}{Channel(5, with.B):x2}";
    }

    // --- the whole ---

    public bool HasSlot => slots.Count > 0;

    /// <summary>What follows belongs to this slot. It may come again for other skins.</summary>
    public void OpenSlot(string name, Vector2 pivot, string skins = "", string parent = "")
    {
        var times = slots[name] = slots.GetValueOrDefault(name) + 1;
        if (times > 1 && skins == "")
            throw new FormatException($"the slot \"{name}\" is there already");
        svg.Append(slots.Count == 1 && times == 1 ? "" : "</g>\n")
            .Append($"<g id='{name}{(times > 1 ? $".{times}' data-slot='{name}" : "")}' data-pivot='{N(pivot.X)},{N(pivot.Y)}'")
            .Append(skins == "" ? "" : $" data-skin='{skins}'").Append(parent == "" ? "" : $" data-parent='{parent}'").Append(">\n");
    }

    public string Finish()
    {
        if (low.X > high.X)
            throw new FormatException("the drawing is empty");
        (low, high) = (low - new Vector2(OutlineWidth), high + new Vector2(OutlineWidth));
        var size = high - low;
        if (IsSquare)
        {
            var side = new Vector2(Math.Max(size.X, size.Y));
            (low, size) = (low - (side - size) / 2, side);
        }
        return $"<svg xmlns='http://www.w3.org/2000/svg' viewBox='{N(low.X)} {N(low.Y)} {N(size.X)} {N(size.Y)}' width='{N(size.X)}' height='{N(size.Y)}'>\n" +
            $"<defs>{string.Concat(gradients.Select(gradient => gradient.Key.Replace("ID", gradient.Value)))}</defs>\n{svg}</g>\n</svg>\n";
    }

    void Bound(Vector2 centre, float radius) =>
        (low, high) = (Vector2.Min(low, centre - new Vector2(radius)), Vector2.Max(high, centre + new Vector2(radius)));

    static string N(float number, int digits = 1) => MathF.Round(number, digits).ToString();
}
