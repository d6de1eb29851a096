namespace Pellorin.Hud;

/// <summary>Draws a sky full of twinkling stars, which drift slowly to the right.</summary>
/// <remarks>Large stars move faster than small ones.</remarks>
sealed class Stars : Graphic
{
    /// <summary>The speed at which large stars drift, as a share of the sky's width per second.</summary>
    const float Speed = 0.004f;

    readonly Sprite? star = Kit.Sprite("twinkle");
    readonly (Vector2 Place, float Size, float Phase)[] stars;

    public Stars(int count)
    {
        CatchesTouches = false;
        var random = new Random(7); // The fixed seed creates the same sky at every start.
        stars = [.. Enumerable.Range(0, count).Select(_ =>
            (new Vector2(random.NextSingle(), random.NextSingle()), MathF.Pow(random.NextSingle(), 3), random.NextSingle() * MathF.Tau))];
    }

    protected override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
    {
        if (star == null)
            return;
        var (area, time) = (Box.ActualSize, (float)App.Time);
        foreach (var (place, size, phase) in stars)
        {
            var length = 5 + 26 * size;
            var way = (place.X + time * Speed * (0.2f + size)) % 1;
            var corner = new Vector2(way * (area.X + length) - length, place.Y * (area.Y - length));
            var light = 0.55f + 0.45f * MathF.Sin(phase + time * (0.8f + phase / 3));
            painter.Draw(star, new(length), Matrix3x2.CreateTranslation(corner) * placement, color.WithAlpha(color.A * light));
        }
    }
}
