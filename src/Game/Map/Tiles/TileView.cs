namespace Pellorin.Map;

/// <summary>Shows a tile as a colored square on the ground, in the developer tool <see cref="TileMap"/>.</summary>
public sealed class TileView : WorldGraphic
{
    /// <summary>The transformation that lays an upright image flat on the ground.</summary>
    static readonly Matrix3x2 lying = new(WorldView.Right.X, WorldView.Up.X, WorldView.Right.Z, WorldView.Up.Z, 0, 0);

    public required TileData data { get; init; }

    protected override float Reach => WorldView.DrawingUnits;

    protected override void Draw(Painter painter, in Matrix3x2 placement)
    {
        // The square is smaller than the tile, so that a gap separates it from the next one.
        const float Side = 0.94f * WorldView.DrawingUnits;
        painter.DrawRectangle(new(Side), Matrix3x2.CreateTranslation(-Side / 2, -Side / 2) * lying * placement, Color);
    }
}
