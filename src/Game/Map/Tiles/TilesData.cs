using System.Text;
using System.Xml.Linq;

namespace Pellorin.Map;

/// <summary>The tiles of the city's ground.</summary>
/// <remarks>
/// The tile at (x, z) has the index x + z * width. The game loads the tiles from the text asset "tiles-data", which contains the type and
/// the level of each tile.
/// </remarks>
public sealed class TilesData
{
    static readonly char[] between = [';', ' ', '\t', '\r', '\n'];

    public TilesData(int width, int height, float tileSize)
    {
        (this.width, this.height, this.tileSize) = (width, height, tileSize);
        tiles = new TileData[width * height];
    }

    public TileData[] tiles { get; private set; }
    public int width { get; }
    public int height { get; }

    /// <summary>The side length of a tile, in world units.</summary>
    public float tileSize { get; }

    // The position at which the developer tool shows the tile grid.
    public float x { get; init; }
    public float z { get; init; }
    public Vector3 mapOffset => new(tileSize * width * 0.5f - x, 0, tileSize * height * 0.5f - z);

    /// <summary>Reads the tiles of the city from a text asset, and throws an exception if a tile or an attribute is missing.</summary>
    public static TilesData Load(byte[] asset) => Read(Encoding.UTF8.GetString(asset), isStrict: true);

    /// <summary>Reads the tiles of the city from a file, so that a developer can edit them.</summary>
    /// <remarks>Missing or unreadable numbers in the file's attributes count as 0.</remarks>
    public static TilesData Load(string path) => Read(File.ReadAllText(path), isStrict: false);

    public void Save(string path)
    {
        var rows = tiles.Chunk(width).Select(row => string.Join("; ", row.Select(tile => tile.GetCompactString())));
        new XElement(nameof(TilesData),
            new XAttribute(nameof(width), width), new XAttribute(nameof(height), height), new XAttribute(nameof(tileSize), tileSize),
            new XAttribute(nameof(x), x), new XAttribute(nameof(z), z),
            new XElement(nameof(tiles), string.Join(";\n", rows))).Save(path);
    }

    /// <summary>Creates the tiles from their saved texts, such as "0,2" for a tile of type 0 at level 2.</summary>
    /// <remarks>The texts are in the order of the tiles' indexes.</remarks>
    public void InitTiles(IEnumerable<string> tilesString) => tiles = [.. tilesString.Select((entry, i) => new TileData(entry)
    {
        x = i % width, z = i / width, globalPosition = new(tileSize * (i % width), 0, tileSize * (i / width)),
    })];

    static TilesData Read(string text, bool isStrict)
    {
        var root = XElement.Parse(text.TrimStart('\uFEFF'));
        if (isStrict && root.Name != nameof(TilesData))
            throw new FormatException($"tiles-data is no {nameof(TilesData)} but {root.Name}.");

        float Number(string name) => float.TryParse((string?)root.Attribute(name), out var number) ? number :
            isStrict ? throw new FormatException($"tiles-data has no readable {name}.") : 0;

        var data = new TilesData((int)Number(nameof(width)), (int)Number(nameof(height)), Number(nameof(tileSize)))
        {
            x = Number(nameof(x)), z = Number(nameof(z)),
        };
        var list = root.Element(nameof(tiles)) ?? (isStrict ? throw new FormatException("tiles-data has no tiles.") : new("none"));
        data.InitTiles(list.Value.Split(between, StringSplitOptions.RemoveEmptyEntries));
        return data.tiles.Length == data.width * data.height || !isStrict ? data :
            throw new FormatException($"tiles-data has {data.tiles.Length} tiles for {data.width} x {data.height}.");
    }
}
