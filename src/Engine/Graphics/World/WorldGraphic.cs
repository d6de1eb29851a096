using System.Numerics;

namespace Pellorin.Engine;

/// <summary>The layers in which the city is drawn, from back to front.</summary>
public enum SortingLayer { Bottom, Map, Displaced, MapUI }

/// <summary>
/// Base class of components that draw something in the world, such as an image or a text. They are drawn in the order of their layer, then
/// of their <see cref="Order"/>, then of their creation.
/// </summary>
public abstract class WorldGraphic : Component, IFading
{
    static uint created;
    readonly uint age = created++;

    public SortingLayer Layer { get; set; } = SortingLayer.Map;
    public int Order { get; set; }

    /// <summary>Whether this graphic is drawn below all others with the same layer and order, even if it was created after them.</summary>
    public bool IsGround { get; init; }

    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>Whether the graphic is drawn. If false, the component still runs.</summary>
    public bool IsShown { get; set; } = true;

    /// <summary>Whether the camera saw this graphic in the last frame.</summary>
    public bool IsVisible { get; internal set; }

    protected internal override void OnActivated() => App.World.Add(this);

    protected internal override void OnDeactivated() => App.World.Remove(this);

    /// <summary>The greatest distance from the object's position that the graphic covers, in drawing units.</summary>
    protected internal abstract float Reach { get; }

    /// <summary>
    /// Whether the graphic is visible at a point, measured from the object's position in drawing units. Where this is false, a touch goes
    /// through to what lies behind.
    /// </summary>
    protected internal virtual bool Covers(Vector2 point) => false;

    /// <summary>Draws the graphic. The placement converts drawing units, measured from the object's position, to screen pixels.</summary>
    protected internal abstract void Draw(Painter painter, in Matrix3x2 placement);

    /// <summary>Whether this graphic is drawn in front of another one.</summary>
    public bool IsBefore(WorldGraphic other) => Rank > other.Rank;

    /// <summary>The number by which graphics are sorted from back to front.</summary>
    internal ulong Rank => (ulong)Layer << 60 | (ulong)(uint)(Order ^ int.MinValue) << 28 | (IsGround ? 0u : 1u) << 27 | age & 0x7ffffff;

    /// <summary>Returns the transformation from drawing units, measured from the object's position, to screen pixels.</summary>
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
