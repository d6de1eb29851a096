using System.Numerics;

namespace Pellorin.Engine;

/// <summary>Something painted in a box.</summary>
public abstract class Graphic : Widget, IFading
{
    public float Alpha { get; set; } = 1;

    /// <summary>Whether touches end here, or go through to what lies below.</summary>
    public bool CatchesTouches { get; set; } = true;

    internal bool Catches(Vector2 point) => CatchesTouches && IsActive && Box.Contains(point);
}
