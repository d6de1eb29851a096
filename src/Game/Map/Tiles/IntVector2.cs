namespace Pellorin.Map;

/// <summary>The position of a tile on the map, or a width and depth in tiles.</summary>
public readonly record struct IntVector2(int x, int z)
{
    public static IntVector2 operator +(IntVector2 a, IntVector2 b) => new(a.x + b.x, a.z + b.z);

    public static IntVector2 operator -(IntVector2 a, IntVector2 b) => new(a.x - b.x, a.z - b.z);

    /// <summary>Half of the width and depth, rounded down.</summary>
    /// <remarks>This is the offset from the corner tile of an area to its center tile.</remarks>
    public IntVector2 Half => new(x / 2, z / 2);

    /// <summary>Returns the number of steps from this tile to another tile, without diagonal steps.</summary>
    public int DistanceTo(IntVector2 other) => Math.Abs(x - other.x) + Math.Abs(z - other.z);

    public override string ToString() => $"( {x} , {z} )";
}
