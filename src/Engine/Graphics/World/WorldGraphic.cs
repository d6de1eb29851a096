using System.Numerics;

namespace Pellorin.Engine;

/// <summary>The layers of the city's picture, from back to front.</summary>
public enum SortingLayer { Bottom, Map, Displaced, MapUI }

/// <summary>Something painted in the world. Its place in the picture goes by layer, then order, then age.</summary>
public abstract class WorldGraphic : Component, IFading
{
    static uint created;
    readonly uint age = created++;

    public SortingLayer Layer { get; set; } = SortingLayer.Map;
    public int Order { get; set; }

    /// <summary>It lies below all others of its order, however old they are.</summary>
    public bool IsGround { get; init; }

    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>Switches the picture off without stopping the component.</summary>
    public bool IsShown { get; set; } = true;

    /// <summary>Whether the camera saw it in the last frame.</summary>
    public bool IsVisible { get; internal set; }

    protected internal override void OnActivated() => App.World.Add(this);

    protected internal override void OnDeactivated() => App.World.Remove(this);

    /// <summary>The farthest that the picture reaches from the object's position, in drawing units.</summary>
    protected internal abstract float Reach { get; }

    /// <summary>Whether one sees it at a point around 0, 0, in drawing units. By default a touch goes through.</summary>
    protected internal virtual bool Covers(Vector2 point) => false;

    /// <summary>Draws around 0, 0, which the placement puts at the object's position, in drawing units.</summary>
    protected internal abstract void Draw(Painter painter, in Matrix3x2 placement);

    /// <summary>It is drawn later.</summary>
    public bool IsBefore(WorldGraphic other) => Rank > other.Rank;

    /// <summary>Pictures sort by this number.</summary>
    internal ulong Rank => (ulong)Layer << 60 | (ulong)(uint)(Order ^ int.MinValue) << 28 | (IsGround ? 0u : 1u) << 27 | age & 0x7ffffff;

    /// <summary>From drawing units around the object to pixels.</summary>
    internal Matrix3x2 PlacementIn(in WorldView view)
    {
        var scale = view.Scale / WorldView.DrawingUnits;
        var size = Transform.Scale;
        var at = view.ToScreen(Transform.Position);
        var placement = Matrix3x2.CreateScale(size.X * scale, size.Y * scale);
        if (Transform.Rotation is var degrees && degrees != 0)
            placement *= Matrix3x2.CreateRotation(degrees * MathF.PI / 180);
        (placement.M31, placement.M32) = (at.X, at.Y);
        return placement;
    }
}
