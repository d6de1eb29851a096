namespace Pellorin.Map;

/// <summary>A tile as a coloured square that lies on the ground, for <see cref="TileMap"/>.</summary>
public sealed class TileView : WorldGraphic
{
    /// <summary>From a picture to one that lies on the ground.</summary>
    static readonly Matrix3x2 lying = new(WorldView.Right.X, WorldView.Up.X, WorldView.Right.Z, WorldView.Up.Z, 0, 0);

    public required TileData data { get; init; }

    protected override float Reach => WorldView.DrawingUnits;

    protected override void Draw(Painter painter, in Matrix3x2 placement)
    {
        const float Side = 0.94f * WorldView.DrawingUnits; // a gap shows where one ends
        painter.DrawRectangle(new(Side), Matrix3x2.CreateTranslation(-Side / 2, -Side / 2) * lying * placement, Color);
    }
}
