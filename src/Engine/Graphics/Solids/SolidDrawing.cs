using System.Numerics;
using SkiaSharp;
using static Pellorin.Engine.SolidGeometry;

namespace Pellorin.Engine;

/// <summary>
/// Reads drawings in the game's own .solid format: text files that list simple solids, such as boxes and columns.
/// </summary>
/// <remarks>
/// Most images of the game are drawn this way. All of them share the same perspective, light and outlines. A drawing looks like this:
/// <code>
/// size 3 3                                    the footprint in tiles; its center becomes the drawing's origin
/// box 0.5 0 0.5  2 1.2 2  cream  round=0.2    corner x y z, size x y z, color
/// window left 0.8 0.3 0.5  0.4 0.6 glass  repeat=3 by=0.6
/// slot flag 1 3 1                             starts a part that can be animated and rotates around this point
/// use tree 2.6 0 0.3  scale=0.8 leaf=rose     includes another drawing, with other colors
/// </code>
/// On the screen, x runs to the lower right, z to the upper right, and y up. One unit is a tile. Each solid shows its top, its left side
/// (towards lower z) and its right side (towards higher x). Solids are drawn in the order of their lines, so start with the rearmost.
/// Animals and people are flat: ovals and curves on a plane that faces the viewer, with u to the right and v up. A drawing that starts
/// with "icon" is a square image for the user interface; "lines=0.7" makes its outlines finer if it is displayed large.
/// </remarks>
sealed partial class SolidDrawing
{
    /// <summary>The length of a tile in drawing units.</summary>
    const float TileLength = 64;

    /// <summary>The factor by which heights appear shorter in the image, because the drawing is seen from above at an angle.</summary>
    /// <remarks>Circles on the ground appear flatter by the same factor.</remarks>
    const float Flat = 0.70710678f;

    /// <summary>The factor by which outlines are wider in icons, because icons are small and need stronger outlines.</summary>
    const float IconLines = 1.7f;

    static readonly Ink shadow = SolidCanvas.Flat(new(27, 20, 64, 23)), shine = SolidCanvas.Flat(new(255, 255, 255, 102));

    readonly Func<string, string?> load;
    readonly SolidCanvas sheet;

    // The position and scale of the drawing that is being read. They change while it includes another drawing with "use".
    Vector3 origin, scale = Vector3.One;
    Vector2 sheetOrigin;
    float size = 1, wholeScale = 1;
    int used, nested;

    SolidDrawing(Func<string, string?> load, SolidCanvas sheet) => (this.load, this.sheet) = (load, sheet);

    /// <summary>Reads a drawing from a .solid file.</summary>
    /// <remarks>Its colors are defined in the nearest palette file.</remarks>
    /// <exception cref="FormatException">A line cannot be read. The message contains the line.</exception>
    public static SolidPicture Read(string path)
    {
        var folder = Path.GetDirectoryName(path)!;
        return Draw(Path.GetFileNameWithoutExtension(path), File.ReadAllText(path), Palette.For(folder), name =>
            Path.Combine(folder, name + ".solid") is var other && File.Exists(other) ? File.ReadAllText(other) : null);
    }

    /// <summary>Creates a drawing from text in the .solid format, which lists simple solids such as boxes and columns.</summary>
    /// <param name="name">The name of the drawing, for error messages.</param>
    /// <param name="load">
    /// Returns the text of another drawing by its name, or null if it does not exist. The lines "use", "like" and "tiles" need it.
    /// </param>
    public static SolidPicture Draw(string name, string text, IReadOnlyDictionary<string, SKColor> palette, Func<string, string?> load)
    {
        using var sheet = new SolidCanvas(palette);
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
            case "disc": Side(line, Disc(line[4], 20), line.Color); break;
            case "plate": Plate(line); break;
            case "poly": sheet.Fill(Project(line.Points), Tone(line), Edge(line)); break;
            case "patch": sheet.Shape(SolidCanvas.Curve(Project(line.Points), closed: true), Tone(line), Edge(line)); break;
            case "rope": Stroke(Project(line.Points), line); break;
            case "checks": Checks(line); break;
            case "shade" when sheet.IsSquare: break; // Icons have no ground on which a shadow could fall.
            case "shade": Shade(line); break;
            case "glow": Glow(line); break;

            case "oval": Oval(line); break;
            case "curve": sheet.Shape(SolidCanvas.Curve(OnSheet(line.FlatPoints), closed: true), Soft(line), Edge(line)); break;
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

    /// <summary>
    /// Includes another drawing with all its movable parts, as a "like" line of a .solid file requests. The line contains the name of that
    /// drawing, and may contain a scale.
    /// </summary>
    /// <remarks>The options of the line replace colors and included drawings, as for "use".</remarks>
    void TakeOver(SolidLine line)
    {
        var outside = sheet.Replacements;
        wholeScale *= line.Number("scale", 1);
        sheet.Replacements = Swapped(line);
        ReadOther(line);
        sheet.Replacements = outside;
    }

    /// <summary>Draws the content of another drawing, whose name is given in a line of the current one.</summary>
    /// <remarks>The other drawing is in the same folder, or in the folder above it, which contains the shared drawings.</remarks>
    void ReadOther(SolidLine line)
    {
        var name = sheet.Replacements.GetValueOrDefault(line.Words[0], line.Words[0]);
        var text = load(name) ?? load("../" + name) ?? throw new FormatException($"there is no drawing \"{name}\"");
        if (nested > 20)
            throw new FormatException($"\"{name}\" uses itself");
        nested++;
        Read(name, text);
        nested--;
    }

    void OpenSlot(SolidLine line) => sheet.OpenSlot(line.Words[0], line.Words.Length > 1 ? Project(line.Point(1)) : Vector2.Zero,
        line.Option("skin", "").Split(',', StringSplitOptions.RemoveEmptyEntries), line.Options.GetValueOrDefault("with"));

    /// <summary>Includes another drawing, such as a tree, at the position that the given line contains.</summary>
    /// <remarks>
    /// Option "scale" changes all lengths. Option "stretch" changes only positions and the sizes of boxes, so that posts and lines keep
    /// their width. All other options replace colors or included drawings.
    /// </remarks>
    void Use(SolidLine line)
    {
        var outside = (origin, sheetOrigin, scale, size, sheet.Replacements, sheet.LineScale);
        sheetOrigin = Project(line.Point(1));
        origin += line.Point(1) * scale;
        size *= line.Number("scale", 1);
        scale *= line.Number("scale", 1);
        if (line.Option("stretch", "").Split(',') is [var x, var y, var z])
            scale *= new Vector3(float.Parse(x), float.Parse(y), float.Parse(z));
        sheet.LineScale *= MathF.Sqrt(line.Number("scale", 1));
        sheet.Replacements = Swapped(line);
        used++;
        ReadOther(line);
        used--;
        (origin, sheetOrigin, scale, size, sheet.Replacements, sheet.LineScale) = outside;
    }

    /// <summary>
    /// Returns the names of colors and drawings that must be replaced, including those in the options of the given line.
    /// </summary>
    Dictionary<string, string> Swapped(SolidLine line)
    {
        var swaps = new Dictionary<string, string>(sheet.Replacements);
        foreach (var (key, color) in line.Options)
            swaps[key] = sheet.Replacements.GetValueOrDefault(color, color);
        return swaps;
    }

    /// <summary>Draws a floor by repeating another drawing on each of its tiles.</summary>
    /// <remarks>Each tile has its own slot, whose name contains the position, such as "F0X3Y7".</remarks>
    void Tiles(SolidLine line)
    {
        for (var z = (int)line[1] - 1; z >= 0; z--)
            for (var x = 0; x < line[0]; x++)
            {
                sheet.OpenSlot($"F0X{x}Y{z}", Project(new Vector3(x + 0.5f, 0, z + 0.5f)), [], null);
                Use(new(["use", line.Words[2], $"{x}", "0", $"{z}", .. line.Options.Select(option => $"{option.Key}={option.Value}")]));
            }
    }

    // --- Light and positions ---

    /// <summary>Returns the fill of a flat shape, shaded as the option "tone" in the given line of the drawing file specifies.</summary>
    Ink Tone(SolidLine line) => line.Option("tone", "") switch
    {
        "flat" => SolidCanvas.Flat(sheet.Lit(line.Color, line.Number("light", 0))),
        "veil" => sheet.Fading(line.Color, 0.45f),
        "left" => sheet.VerticalGradient(line.Color, 0.08f, 0),
        "right" => sheet.VerticalGradient(line.Color, -0.18f, -0.26f),
        "top" or "" => sheet.VerticalGradient(line.Color, 0.24f, 0.14f),
        var tone => throw new FormatException($"there is no tone \"{tone}\""),
    };

    /// <summary>
    /// Returns the fill of a rounded shape, which is shaded like a ball unless the given line of the drawing file has the option "tone".
    /// </summary>
    Ink Soft(SolidLine line) => line.Option("tone", "") == "" ? sheet.Round(line.Color) : Tone(line);

    /// <summary>Returns the name of the color from which a shape's outline is derived, or null if the shape has no outline.</summary>
    /// <remarks>The option "edge" removes the outline.</remarks>
    static string? Edge(SolidLine line) => line.Has("edge") ? null : line.Color;

    /// <summary>Converts a three-dimensional position in tiles to a position in the image, with y downwards.</summary>
    Vector2 Project(Vector3 point)
    {
        var p = origin + point * scale;
        return new Vector2((p.X + p.Z) * Flat, (p.X - p.Z) / 2 - p.Y * Flat) * TileLength;
    }

    Vector2[] Project(Vector3[] points) => [.. points.Select(Project)];

    /// <summary>Converts a position in a flat drawing, such as an animal, to a position in the image, with y downwards.</summary>
    Vector2 OnSheet(Vector2 point) => sheetOrigin + new Vector2(point.X, -point.Y) * Units(1);

    Vector2[] OnSheet(Vector2[] points) => [.. points.Select(OnSheet)];

    /// <summary>Converts a length in tiles to drawing units.</summary>
    /// <remarks>It is for lengths that are equal in all directions, such as a radius.</remarks>
    float Units(float tiles) => tiles * size * TileLength;
}
