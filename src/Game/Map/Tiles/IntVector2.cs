namespace Pellorin.Map;

/// <summary>A tile of the city, or a footprint in tiles.</summary>
public readonly record struct IntVector2(int x, int z)
{
    public static IntVector2 operator +(IntVector2 a, IntVector2 b) => new(a.x + b.x, a.z + b.z);

    public static IntVector2 operator -(IntVector2 a, IntVector2 b) => new(a.x - b.x, a.z - b.z);

    /// <summary>From a block's corner to its centre tile.</summary>
    public IntVector2 Half => new(x / 2, z / 2);

    /// <summary>In steps along the tiles' sides.</summary>
    public int DistanceTo(IntVector2 other) => Math.Abs(x - other.x) + Math.Abs(z - other.z);

    public override string ToString() => $"( {x} , {z} )";
}
