using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Calculates the corners, outlines and brightness of the shapes in a <see cref="SolidDrawing"/>.</summary>
static class SolidGeometry
{
    public static Vector2[] Disc(float radius, int sides) =>
        [.. from i in Enumerable.Range(0, sides)
            let at = MathF.SinCos((i + 0.5f) * MathF.Tau / sides)
            select new Vector2(at.Cos, at.Sin) * radius];

    /// <summary>
    /// Returns the corner points of a rectangle on the ground, in counterclockwise order. The corners are rounded with the radius
    /// <paramref name="round"/>.
    /// </summary>
    /// <remarks>The first corner is the one with the highest x and the lowest z. Round corners consist of several points.</remarks>
    /// <param name="p">The corner with the lowest x and z.</param>
    /// <param name="width">The length along x.</param>
    /// <param name="depth">The length along z.</param>
    public static Vector3[] Rectangle(Vector3 p, float width, float depth, float round)
    {
        if (round < 0.01f)
            return [p + new Vector3(width, 0, 0), p + new Vector3(width, 0, depth), p + new Vector3(0, 0, depth), p];
        var steps = round < 0.15f ? 2 : 5;
        (float X, float Z)[] centres = [(width - round, round), (width - round, depth - round), (round, depth - round), (round, round)];
        return [.. from corner in Enumerable.Range(0, 4)
                   from step in Enumerable.Range(0, steps + 1)
                   let at = MathF.SinCos((corner - 1 + (float)step / steps) * MathF.PI / 2)
                   let centre = centres[corner]
                   select p + new Vector3(centre.X + at.Cos * round, 0, centre.Z + at.Sin * round)];
    }

    /// <summary>Returns the convex outline around all of the given points.</summary>
    /// <remarks>The method sorts the given array.</remarks>
    public static Vector2[] Hull(Vector2[] points)
    {
        Array.Sort(points, (a, b) => a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y));
        var hull = new List<Vector2>();
        foreach (var half in new[] { points, [.. points.Reverse()] })
        {
            var start = hull.Count;
            foreach (var p in half)
            {
                while (hull.Count >= start + 2 && Turn(hull[^2], hull[^1], p) <= 0.01f)
                    hull.RemoveAt(hull.Count - 1);
                hull.Add(p);
            }
            hull.RemoveAt(hull.Count - 1);
        }
        return [.. hull];

        static float Turn(Vector2 o, Vector2 a, Vector2 b) => (a.X - o.X) * (b.Y - o.Y) - (a.Y - o.Y) * (b.X - o.X);
    }

    /// <summary>Returns the brightness of a surface that faces in the given direction, with light from the upper left.</summary>
    /// <remarks>Tops are bright, and right sides are dark.</remarks>
    public static float Light(Vector3 normal) => Vector3.Dot(normal, new(-0.22f, 0.20f, -0.04f));

    /// <summary>
    /// Returns the brightness of a solid's visible sides from left to right, as the stops of a gradient. The solid is given by its outline
    /// on the ground (<paramref name="ring"/>) and in the image (<paramref name="seen"/>).
    /// </summary>
    /// <remarks>The position of each stop is a fraction of the solid's width.</remarks>
    public static List<(float At, float Light)> LightAround(Vector3[] ring, Vector2[] seen)
    {
        var (left, width) = (seen.Min(p => p.X), seen.Max(p => p.X) - seen.Min(p => p.X));
        var stops = new List<(float, float)>();
        for (var i = 0; i < ring.Length; i++)
        {
            var next = (i + 1) % ring.Length;
            var along = ring[next] - ring[i];
            if (along.LengthSquared() < 1e-6f)
                continue; // A thin post has only its round corners. Its sides between them have no length, and so no direction.
            var normal = Vector3.Normalize(new(along.Z, 0, -along.X));
            if (normal.X - normal.Z <= 0.01f)
                continue;
            var (a, b, light) = ((seen[i].X - left) / width, (seen[next].X - left) / width, Light(normal));
            if (b - a < 0.17f && ring.Length > 8)
                stops.Add(((a + b) / 2, light));
            else
                stops.AddRange([(a, light), (b, light)]);
        }
        stops.Sort((one, other) => one.Item1.CompareTo(other.Item1));
        return stops;
    }
}
