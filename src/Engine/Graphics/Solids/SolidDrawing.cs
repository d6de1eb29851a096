using System.Numerics;
using SkiaSharp;
using static Pellorin.Engine.SolidGeometry;

namespace Pellorin.Engine;

/// <summary>
/// Draws things of the city from a text that lists simple solids, so that all share one view, one light and one
/// outline. Parts that move by themselves are the slots of a skeleton.
/// <code>
/// size 3 3                                    the footprint in tiles; its centre becomes the drawing's origin
/// box 0.5 0 0.5  2 1.2 2  cream  round=0.2    corner x y z, size x y z, colour
/// window left 0.8 0.3 0.5  0.4 0.6 glass  repeat=3 by=0.6
/// slot flag 1 3 1                             what follows can move by itself, around this point
/// use tree 2.6 0 0.3  scale=0.8 leaf=rose     another drawing, with other colours
/// </code>
/// x runs to the lower right, z to the upper right, y up; one unit is a tile. Seen are the top, the left side (towards
/// lower z) and the right side (towards higher x). Solids are drawn in the order of their lines: back to front.
/// Animals and the like are flat: ovals and curves on a sheet that faces the viewer, with u to the right and v up. A drawing
/// that begins with "icon" is a square picture of the user interface; "lines=0.7" makes finer outlines for one that is shown large.
/// </summary>
sealed partial class SolidDrawing
{
    /// <summary>Drawing units for the length of a tile.</summary>
    const float TileLength = 64;

    const float Flat = 0.70710678f;

    /// <summary>Icons are small and have stronger outlines.</summary>
    const float IconLines = 1.7f;

    static readonly Ink shadow = SolidSheet.Flat(new(27, 20, 64, 23)), shine = SolidSheet.Flat(new(255, 255, 255, 102));

    readonly Func<string, string?> load;
    readonly SolidSheet sheet;

    // where the drawing that is being read stands in the whole one
    Vector3 origin, scale = Vector3.One;
    Vector2 sheetOrigin;
    float size = 1, wholeScale = 1;
    int used, nested;

    SolidDrawing(Func<string, string?> load, SolidSheet sheet) => (this.load, this.sheet) = (load, sheet);

    /// <summary>Reads a file, whose colours are in the nearest palette.</summary>
    /// <exception cref="FormatException">A line that cannot be read; the message names it.</exception>
    public static SolidPicture Read(string path)
    {
        var folder = Path.GetDirectoryName(path)!;
        return Draw(Path.GetFileNameWithoutExtension(path), File.ReadAllText(path), Palette.For(folder), name =>
            Path.Combine(folder, name + ".solid") is var other && File.Exists(other) ? File.ReadAllText(other) : null);
    }

    /// <param name="name">The drawing's name, for errors.</param>
    /// <param name="text">Its lines.</param>
    /// <param name="palette">Colours by name.</param>
    /// <param name="load">Gives the text of another drawing by name, for "use".</param>
    public static SolidPicture Draw(string name, string text, IReadOnlyDictionary<string, SKColor> palette, Func<string, string?> load)
    {
        using var sheet = new SolidSheet(palette);
        new SolidDrawing(load, sheet).Read(name, text);
        return sheet.Finish();
    }

    void Read(string name, string text)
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
                Draw(new(words));
            }
            catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                throw new FormatException($"{name}, line {number} ({line.Trim()}): {error.Message}");
            }
        }
    }

    void Draw(SolidLine line)
    {
        var isForTheWhole = line.Verb is "size" or "slot" or "tiles" or "like" or "icon";
        if (isForTheWhole && used > 0)
            return;
        if (!isForTheWhole && !sheet.HasSlot)
            sheet.OpenSlot("body", Vector2.Zero, [], null);
        switch (line.Verb)
        {
            case "size": SetSize(line); break;
            case "icon": (sheet.IsSquare, sheet.LineScale) = (true, line.Number("lines", IconLines)); break;
            case "slot": OpenSlot(line); break;
            case "tiles": Tiles(line); break;
            case "use": Use(line); break;
            case "like": TakeOver(line); break;

            case "box": Box(line); break;
            case "column": Column(line); break;
            case "roof": Roof(line); break;
            case "ball": Ball(line); break;
            case "dome": Dome(line); break;
            case "cloud": Cloud(line); break;

            case "pane" or "window": Panes(line); break;
            case "disc": Side(line, Disc(line[4], 20), line.Colour); break;
            case "plate": Plate(line); break;
            case "poly": sheet.Fill(Project(line.Points), Tone(line), Edge(line)); break;
            case "patch": sheet.Shape(SolidSheet.Curve(Project(line.Points), closed: true), Tone(line), Edge(line)); break;
            case "rope": Stroke(Project(line.Points), line); break;
            case "checks": Checks(line); break;
            case "shade" when sheet.IsSquare: break; // icons stand on nothing
            case "shade": Shade(line); break;
            case "glow": Glow(line); break;

            case "oval": Oval(line); break;
            case "curve": sheet.Shape(SolidSheet.Curve(OnSheet(line.FlatPoints), closed: true), Soft(line), Edge(line)); break;
            case "stroke": Stroke(OnSheet(line.FlatPoints), line); break;
            case "eye": Eye(OnSheet(line.FlatPoint), Units(line[2])); break;
            default: throw new FormatException($"there is no shape \"{line.Verb}\"");
        }
    }

    void SetSize(SolidLine line)
    {
        size = line.Number("scale", 1) * wholeScale;
        origin = new Vector3(-line[0], 0, -line[1]) / 2 * size;
        scale *= size;
        sheet.LineScale = MathF.Sqrt(size);
    }

    /// <summary>Takes over a whole drawing with its slots, in another scale. Its options name colours and drawings, as for "use".</summary>
    void TakeOver(SolidLine line)
    {
        var outside = sheet.Swaps;
        wholeScale *= line.Number("scale", 1);
        sheet.Swaps = Swapped(line);
        ReadOther(line);
        sheet.Swaps = outside;
    }

    /// <summary>Reads another drawing of the folder, or of the one above it, where the shared ones lie.</summary>
    void ReadOther(SolidLine line)
    {
        var name = sheet.Swaps.GetValueOrDefault(line.Words[0], line.Words[0]);
        var text = load(name) ?? load("../" + name) ?? throw new FormatException($"there is no drawing \"{name}\"");
        if (nested > 20)
            throw new FormatException($"\"{name}\" uses itself");
        nested++;
        Read(name, text);
        nested--;
    }

    void OpenSlot(SolidLine line) => sheet.OpenSlot(line.Words[0], line.Words.Length > 1 ? Project(line.Point(1)) : Vector2.Zero,
        line.Option("skin", "").Split(',', StringSplitOptions.RemoveEmptyEntries), line.Options.GetValueOrDefault("with"));

    /// <summary>
    /// Its options name other colours, or other drawings that it is to use. "scale" changes all lengths, "stretch" only places
    /// and the sizes of boxes: posts and lines keep their width.
    /// </summary>
    void Use(SolidLine line)
    {
        var outside = (origin, sheetOrigin, scale, size, sheet.Swaps, sheet.LineScale);
        sheetOrigin = Project(line.Point(1));
        origin += line.Point(1) * scale;
        size *= line.Number("scale", 1);
        scale *= line.Number("scale", 1);
        if (line.Option("stretch", "").Split(',') is [var x, var y, var z])
            scale *= new Vector3(float.Parse(x), float.Parse(y), float.Parse(z));
        sheet.LineScale *= MathF.Sqrt(line.Number("scale", 1));
        sheet.Swaps = Swapped(line);
        used++;
        ReadOther(line);
        used--;
        (origin, sheetOrigin, scale, size, sheet.Swaps, sheet.LineScale) = outside;
    }

    Dictionary<string, string> Swapped(SolidLine line)
    {
        var swaps = new Dictionary<string, string>(sheet.Swaps);
        foreach (var (key, colour) in line.Options)
            swaps[key] = sheet.Swaps.GetValueOrDefault(colour, colour);
        return swaps;
    }

    /// <summary>A drawing on each tile of so many by so many, in a slot of its own, which tells its place: "F0X3Y7".</summary>
    void Tiles(SolidLine line)
    {
        for (var z = (int)line[1] - 1; z >= 0; z--)
            for (var x = 0; x < line[0]; x++)
            {
                sheet.OpenSlot($"F0X{x}Y{z}", Project(new Vector3(x + 0.5f, 0, z + 0.5f)), [], null);
                Use(new(["use", line.Words[2], $"{x}", "0", $"{z}", .. line.Options.Select(option => $"{option.Key}={option.Value}")]));
            }
    }

    // --- light and place ---

    Ink Tone(SolidLine line) => line.Option("tone", "") switch
    {
        "flat" => SolidSheet.Flat(sheet.Lit(line.Colour, line.Number("light", 0))),
        "veil" => sheet.Fading(line.Colour, 0.45f),
        "left" => sheet.Falling(line.Colour, 0.08f, 0),
        "right" => sheet.Falling(line.Colour, -0.18f, -0.26f),
        "top" or "" => sheet.Falling(line.Colour, 0.24f, 0.14f),
        var tone => throw new FormatException($"there is no tone \"{tone}\""),
    };

    Ink Soft(SolidLine line) => line.Option("tone", "") == "" ? sheet.Round(line.Colour) : Tone(line);

    static string? Edge(SolidLine line) => line.Has("edge") ? null : line.Colour;

    Vector2 Project(Vector3 point)
    {
        var p = origin + point * scale;
        return new Vector2((p.X + p.Z) * Flat, (p.X - p.Z) / 2 - p.Y * Flat) * TileLength;
    }

    Vector2[] Project(Vector3[] points) => [.. points.Select(Project)];

    Vector2 OnSheet(Vector2 point) => sheetOrigin + new Vector2(point.X, -point.Y) * Units(1);

    Vector2[] OnSheet(Vector2[] points) => [.. points.Select(OnSheet)];

    /// <summary>A length that looks the same in all directions, from tiles.</summary>
    float Units(float tiles) => tiles * size * TileLength;
}
