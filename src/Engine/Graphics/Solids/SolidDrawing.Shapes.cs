using System.Numerics;
using SkiaSharp;
using static Pellorin.Engine.SolidGeometry;

namespace Pellorin.Engine;

partial class SolidDrawing
{
    /// <summary>Draws a box, whose position, size and color are given in a line of the drawing file.</summary>
    /// <remarks>
    /// Option "round" is the radius of its upright edges, "taper" makes the top smaller on each side, and "lid" is the color of the top.
    /// With "lid=none", only the front sides are drawn.
    /// </remarks>
    void Box(SolidLine line)
    {
        var (p, s) = (line.Point(0), line.Point(3));
        var taper = line.Number("taper", 0);
        var round = Math.Min(line.Number("round", 0.05f), Math.Min(s.X, s.Z) / 2);
        var top = Rectangle(p + new Vector3(taper, s.Y, taper), s.X - 2 * taper, s.Z - 2 * taper, Math.Max(round - taper, round / 2));
        Prism(Rectangle(p, s.X, s.Z, round), top, line);
    }

    /// <summary>Draws an upright column, whose position, size and color are given in a line of the drawing file.</summary>
    /// <remarks>
    /// The position is the center of the lower end. Option "top" is another radius for the upper end, which makes a cone or a bowl. Option
    /// "sides" is the number of sides; with few sides, the column looks like a crystal.
    /// </remarks>
    void Column(SolidLine line)
    {
        var (p, r, sides) = (line.Point(0), line[3], (int)line.Number("sides", line[3] * size > 0.5f ? 36 : 20));
        // In a stretched drawing, columns keep their width. The points of the ring are stretched later like all positions, so reverse that
        // here.
        var unstretched = new Vector3(size / scale.X, 1, size / scale.Z);
        Prism(Ring(0, r), Ring(line[4], line.Number("top", r)), line);

        Vector3[] Ring(float y, float radius) =>
            [.. Disc(radius, sides).Select(at => p + new Vector3(at.X, 0, at.Y) * unstretched + new Vector3(0, y, 0))];
    }

    /// <summary>Draws a solid, such as a box or a column, from the outlines of its lower and its upper end.</summary>
    /// <remarks>Both outlines have the same number of points, in counterclockwise order on the ground.</remarks>
    void Prism(Vector3[] bottom, Vector3[] top, SolidLine line)
    {
        Vector2[] low = Project(bottom), high = Project(top);
        if (line.Option("lid", "") == "none")
        {
            Band(bottom, low, high, line);
            return;
        }
        var hull = Hull([.. low, .. high]);
        var wide = Width(low) >= Width(high) ? low : high;
        sheet.Fill(hull, sheet.Across(line.Color, LightAround(bottom, wide)));
        if (Vector2.Distance(high[0], high[high.Length / 2]) > 0.5f)
        {
            sheet.Fill(high, sheet.VerticalGradient(line.Option("lid", line.Color), 0.30f, 0.16f));
            if (!line.Has("edge") && hull.Length > 3)
                sheet.Line(SolidCanvas.Path(high), sheet.Lit(line.Option("lid", line.Color), 0.55f), 1.3f * sheet.LineScale);
        }
        if (!line.Has("edge"))
            sheet.Fill(hull, null, line.Color);

        static float Width(Vector2[] ring) => ring.Max(p => p.X) - ring.Min(p => p.X);
    }

    /// <summary>Draws only the front sides of a solid, without its top, for example as a band around another solid.</summary>
    /// <param name="ring">The lower outline of the solid, in tiles.</param>
    /// <param name="low">The lower outline as it appears in the image.</param>
    /// <param name="high">The upper outline as it appears in the image.</param>
    /// <param name="line">The line of the drawing file that contains the color.</param>
    void Band(Vector3[] ring, Vector2[] low, Vector2[] high, SolidLine line)
    {
        var front = new SortedDictionary<float, int>();
        for (var i = 0; i < ring.Length; i++)
            if (ring[(i + 1) % ring.Length] - ring[i] is var along && along.X + along.Z > 0.001f)
                front[low[i].X] = i;
            else if (ring[i] - ring[(i + ring.Length - 1) % ring.Length] is var before && before.X + before.Z > 0.001f)
                front[low[i].X] = i;
        sheet.Fill([.. front.Values.Select(i => low[i]), .. front.Values.Reverse().Select(i => high[i])],
            sheet.Across(line.Color, LightAround(ring, low)), Edge(line), 0.7f);
    }

    /// <summary>Draws a roof over a rectangle, whose position, size and color are given in a line of the drawing file.</summary>
    /// <remarks>
    /// Option "ridge" is the direction of its ridge: "x" (one slope faces the viewer's left), "z", or "none" for a roof with a point.
    /// Option "hip" is the distance by which its ends lean inwards, "wall" the color of upright gables, and "rows" the number of rows of
    /// tiles.
    /// </remarks>
    void Roof(SolidLine line)
    {
        var ridge = line.Option("ridge", "none");
        var (a, b) = (line.Point(0), line.Point(0) + line.Point(3));
        var middle = (a + b) / 2;
        var hip = line.Number("hip", 0);
        var (from, to) = ridge switch
        {
            "x" => (new Vector3(a.X + hip, b.Y, middle.Z), new Vector3(b.X - hip, b.Y, middle.Z)),
            "z" => (new(middle.X, b.Y, a.Z + hip), new(middle.X, b.Y, b.Z - hip)),
            "none" => (new(middle.X, b.Y, middle.Z), new Vector3(middle.X, b.Y, middle.Z)),
            _ => throw new FormatException("a ridge runs along x, z or none"),
        };
        Vector3 left = new(a.X, a.Y, a.Z), near = new(b.X, a.Y, a.Z), right = new(b.X, a.Y, b.Z), far = new(a.X, a.Y, b.Z);
        Vector3[][] faces = ridge == "z" ? [[far, left, from, to], [right, far, to, to], [left, near, from, from], [near, right, to, from]]
            : [[far, left, from, from], [right, far, from, to], [left, near, to, from], [near, right, to, to]];
        foreach (var face in faces)
        {
            var normal = Vector3.Normalize(Vector3.Cross(face[2] - face[0], face[1] - face[0]));
            if (normal.X - normal.Z + normal.Y * 1.4142f <= 0.01f)
                continue;
            var isGable = ridge != "none" && hip == 0 && face[2] == face[3];
            var color = isGable ? line.Option("wall", line.Color) : line.Color;
            var light = Light(normal);
            sheet.Fill(Project(face), sheet.VerticalGradient(color, light + 0.05f, light - 0.06f), line.Has("edge") ? null : color, 0.7f);
            var rows = isGable ? 0 : (int)line.Number("rows", 0);
            for (var row = 1; row < rows; row++)
            {
                Vector3[] ends = [Vector3.Lerp(face[0], face[3], (float)row / rows), Vector3.Lerp(face[1], face[2], (float)row / rows)];
                sheet.Line(SolidCanvas.Path(Project(ends), closed: false), sheet.Lit(color, -0.4f), 1.1f * sheet.LineScale, 0.35f);
            }
        }
        sheet.Fill(Hull([.. faces.SelectMany(Project)]), null, line.Color);
    }

    void Ball(SolidLine line)
    {
        var (c, r) = (Project(line.Point(0)), Units(line[3]));
        sheet.Oval(c, new(r, r * line.Number("tall", 1)), Soft(line), Edge(line));
        if (r > 6)
            sheet.Oval(c - new Vector2(r * 0.34f, r * line.Number("tall", 1) * 0.42f), new(r * 0.2f, r * 0.13f), shine, turn: 30);
    }

    void Dome(SolidLine line)
    {
        var (p, r, h) = (line.Point(0), line[3], line[4]);
        var rise = MathF.Sqrt(r * r * Flat * Flat + h * h * Flat * Flat);
        var (c, unit) = (Project(p), Units(1));
        // The lower half of the outline is the ring on the ground, the upper half the dome itself.
        var points = Disc(1, 32).Select(at => c + new Vector2(at.X * r, -at.Y * (at.Y > 0 ? rise : r * Flat)) * unit);
        sheet.Fill([.. points], sheet.Round(line.Color), Edge(line));
        sheet.Oval(c - new Vector2(r * 0.36f, rise * 0.55f) * unit, new Vector2(r * 0.2f, r * 0.12f) * unit, shine, turn: 35);
    }

    /// <summary>Draws several balls as one shape, such as a treetop, smoke or a bush.</summary>
    /// <remarks>The line contains each ball as x,y,z,radius.</remarks>
    void Cloud(SolidLine line)
    {
        var balls = line.Lists.Select(ball => (Centre: Project(new Vector3(ball[0], ball[1], ball[2])), Radius: Units(ball[3]))).ToList();
        if (!line.Has("edge"))
            foreach (var (centre, radius) in balls)
                sheet.Oval(centre, new(radius), null, line.Color);
        foreach (var (centre, radius) in balls)
            sheet.Oval(centre, new(radius), sheet.Round(line.Color));
    }

    // --- Shapes on the sides of solids ---

    /// <summary>Draws doors, windows or signs on the side of a solid, as a line of the drawing file describes them.</summary>
    /// <remarks>
    /// Windows have a frame and a reflection. Options "repeat" and "by" are the number of rectangles in a row and their distance, "rows"
    /// and "rise" the number of rows and their distance. Option "arch" makes the tops round.
    /// </remarks>
    void Panes(SolidLine line)
    {
        var (w, h) = (line[4], line[5]);
        Vector2[] glare = [new(w * 0.1f, 0), new(w * 0.4f, 0), new(w * 0.9f, h * 0.7f), new(w * 0.6f, h * 0.7f)];
        for (var row = 0; row < line.Number("rows", 1); row++)
            for (var i = 0; i < line.Number("repeat", 1); i++)
            {
                var at = new Vector2(i * line.Number("by", 0), row * line.Number("rise", 0));
                if (line.Verb == "window")
                    Side(line, Pane(at, grow: 0.06f), line.Option("frame", "white"));
                Side(line, Pane(at, grow: 0), line.Color, edge: line.Verb == "pane" && !line.Has("edge"));
                if (line.Verb == "window")
                    Side(line, [.. glare.Select(p => p + at)], fill: shine);
            }

        Vector2[] Pane(Vector2 at, float grow)
        {
            IEnumerable<Vector2> top = line.Has("arch")
                ? Disc(w / 2 + grow, 16).Where(p => p.Y >= 0).Select(p => p + new Vector2(w / 2, h - w / 2))
                : [new(w + grow, h + grow), new(-grow, h + grow)];
            return [at + new Vector2(-grow, -grow), at + new Vector2(w + grow, -grow), .. top.Select(p => p + at)];
        }
    }

    /// <summary>Draws a flat shape, such as a door, on the left or right side of a solid.</summary>
    /// <param name="line">The line of the drawing file that contains the side and the position.</param>
    /// <param name="shape">
    /// The corners of the shape. Each has its distance along the ground and its height, measured from the position in the line.
    /// </param>
    void Side(SolidLine line, Vector2[] shape, string color = "", bool edge = true, Ink? fill = null)
    {
        var along = line.IsLeft ? Vector3.UnitX : Vector3.UnitZ;
        var light = Light(line.IsLeft ? -Vector3.UnitZ : Vector3.UnitX);
        var points = Project([.. shape.Select(p => line.Point(1) + along * p.X + Vector3.UnitY * p.Y)]);
        sheet.Fill(points, fill ?? sheet.VerticalGradient(color, light + 0.08f, light - 0.04f),
            edge && fill == null ? color : null, 0.75f);
    }

    // --- Shadows, floors, lines and flat shapes ---

    /// <summary>Draws the shadow of a solid on the ground.</summary>
    /// <remarks>
    /// The shadow is a rectangle or, if the line contains only one radius, an oval. An oval is shifted to the right, away from the light.
    /// </remarks>
    void Shade(SolidLine line)
    {
        var p = line.Point(0);
        for (var grow = -0.05f; grow < 0.06f; grow += 0.05f)
            if (line.Words.Length == 4)
                sheet.Oval(Project(p + new Vector3(0.06f, 0, 0)), new Vector2(1, Flat) * Units(line[3] + grow), shadow);
            else
            {
                var corner = p - new Vector3(grow, 0, grow);
                sheet.Fill(Project(Rectangle(corner, line[3] + 2 * grow, line[4] + 2 * grow, 0.15f + grow)), shadow);
            }
    }

    /// <summary>Draws a horizontal rectangle, on the ground or above it.</summary>
    void Plate(SolidLine line) =>
        sheet.Fill(Project(Rectangle(line.Point(0), line[3], line[4], line.Number("round", 0))), Tone(line), Edge(line));

    /// <summary>Draws a round glow that becomes transparent towards its edge.</summary>
    void Glow(SolidLine line) =>
        sheet.Oval(Project(line.Point(0)), new(Units(line[3])), sheet.Fading(line.Color, line.Number("alpha", 0.7f)));

    /// <summary>Draws every second tile of a checkered floor.</summary>
    void Checks(SolidLine line)
    {
        var tiles = from x in Enumerable.Range(0, (int)line[3])
                    from z in Enumerable.Range(0, (int)line[4])
                    where (x + z) % 2 == 0
                    select Project(Rectangle(line.Point(0) + new Vector3(x, 0, z), 1, 1, 0));
        sheet.Shape(SolidCanvas.Path(tiles), SolidCanvas.Flat(sheet.Lit(line.Color, 0.1f)));
    }

    /// <summary>Draws a smooth line through the given points.</summary>
    /// <remarks>It has an outline only with the option "ink".</remarks>
    void Stroke(Vector2[] points, SolidLine line)
    {
        var width = Units(line.Number("width", 0.04f));
        if (line.Has("ink"))
        {
            var outline = 2 * SolidCanvas.OutlineWidth * sheet.LineScale;
            sheet.Line(SolidCanvas.Curve(points, closed: false), sheet.Lit(line.Color, SolidCanvas.Outline), width + outline);
        }
        sheet.Line(SolidCanvas.Curve(points, closed: false), sheet.Hue(line.Color), width, line.Number("alpha", 1));
    }

    void Oval(SolidLine line) =>
        sheet.Oval(OnSheet(line.FlatPoint), new(Units(line[2]), Units(line[3])), Soft(line), Edge(line), line.Number("turn", 0));

    void Eye(Vector2 centre, float radius)
    {
        sheet.Oval(centre, new(radius, radius * 1.15f), SolidCanvas.Flat(new(43, 35, 80)));
        sheet.Oval(centre - new Vector2(radius, radius) * 0.32f, new(radius * 0.36f), SolidCanvas.Flat(SKColors.White));
    }
}
