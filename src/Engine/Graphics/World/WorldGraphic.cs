using System.Numerics;

namespace Pellorin.Engine;

/// <summary>The layers in which the city is drawn, from back to front.</summary>
public enum SortingLayer { Bottom, Map, Displaced, MapUI }

/// <summary>The base class of components that display something in the game world, such as an image or a text.</summary>
/// <remarks>Graphics are drawn in the order of their layer, then of their <see cref="Order"/>, then of their creation.</remarks>
public abstract class WorldGraphic : Component, IFading
{
    static uint created;
    readonly uint age = created++;

    public SortingLayer Layer { get; set; } = SortingLayer.Map;
    public int Order { get; set; }

    /// <summary>Whether this graphic is drawn behind all others with the same layer and order, even if it was created after them.</summary>
    public bool IsGround { get; init; }

    public Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>Whether the graphic may be drawn. If false, it is invisible, but its component continues to run.</summary>
    public bool IsShown { get; set; } = true;

    /// <summary>Whether the graphic was within the camera's view in the last frame.</summary>
    public bool IsVisible { get; internal set; }

    protected internal override void OnActivated() => App.World.Add(this);

    protected internal override void OnDeactivated() => App.World.Remove(this);

    /// <summary>The greatest distance between the object's position and any point of the graphic, in drawing units.</summary>
    protected internal abstract float Reach { get; }

    /// <summary>Whether the graphic is visible at the given point, which is measured in drawing units from the object's position.</summary>
    /// <remarks>Where the graphic is not visible, a touch reaches the objects behind it.</remarks>
    protected internal virtual bool Covers(Vector2 point) => false;

    /// <summary>
    /// Draws the graphic. The placement converts positions from drawing units, measured from the object's position, to screen pixels.
    /// </summary>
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
