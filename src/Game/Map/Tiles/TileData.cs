namespace Pellorin.Map;

/// <summary>A tile of the city's ground, and the map element that covers it.</summary>
public sealed class TileData
{
    public enum Type { available, locked, busy }

    public enum Level { normal, bridge, afterMountain }

    public TileData()
    {
    }

    /// <summary>Creates a tile from its saved text, such as "0,2" for a tile of type 0 at level 2.</summary>
    public TileData(ReadOnlySpan<char> compact)
    {
        var comma = compact.IndexOf(',');
        if (comma < 0)
            throw new FormatException($"The tile \"{compact}\" has no level.");
        type = (Type)IntFastParse(compact[..comma]);
        level = (Level)IntFastParse(compact[(comma + 1)..]);
    }

    public Type type { get; set; }
    public Level level { get; set; }
    public int x { get; init; }
    public int z { get; init; }

    /// <summary>The map element that covers the tile, or null if there is none.</summary>
    /// <remarks>Only <see cref="TileManager2"/> may set the element.</remarks>
    public MapElement? mapElement { get; set; }

    /// <summary>The corner of the tile with the smallest x and z, in world units from the corner of the tile grid.</summary>
    public Vector3 globalPosition { get; init; }

    public IntVector2 position => new(x, z);

    public string GetCompactString() => $"{(int)type},{(int)level}";

    /// <summary>Returns the number of steps from this tile to another tile, without diagonal steps.</summary>
    public float GetDistance(TileData other) => position.DistanceTo(other.position);

    // The map has about 20,000 tiles, and the loading page waits for them, so this must be faster than int.Parse.
    static int IntFastParse(ReadOnlySpan<char> digits)
    {
        var value = 0;
        foreach (var digit in digits)
            value = value * 10 + (digit - '0');
        return value;
    }
}
