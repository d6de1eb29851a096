namespace Pellorin.Map;

/// <summary>One tile of the city's ground, and what stands on it.</summary>
public sealed class TileData
{
    public enum Type { available, locked, busy }

    public enum Level { normal, bridge, afterMountain }

    public TileData()
    {
    }

    /// <param name="compact">The type and the level, as "0,2".</param>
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

    /// <summary>What stands here. Only the grid changes it.</summary>
    public MapElement? mapElement { get; set; }

    /// <summary>The corner with the smallest x and z, from the corner of the grid.</summary>
    public Vector3 globalPosition { get; init; }

    public IntVector2 position => new(x, z);

    public string GetCompactString() => $"{(int)type},{(int)level}";

    /// <summary>In steps along the tiles' sides.</summary>
    public float GetDistance(TileData other) => position.DistanceTo(other.position);

    // there are some twenty thousand of them, and the game waits
    static int IntFastParse(ReadOnlySpan<char> digits)
    {
        var value = 0;
        foreach (var digit in digits)
            value = value * 10 + (digit - '0');
        return value;
    }
}
