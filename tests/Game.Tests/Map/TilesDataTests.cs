/*
 * Reads tile data from XML text, saves it and reads it again, and checks that damaged text is
 * refused. The tests start from one valid sample and vary it by replacing text.
 */
using System.Text;

namespace Pellorin.Map;

public sealed class TilesDataTests
{
    /// <summary>
    /// Semicolons, spaces, tabs and line breaks are mixed on purpose, and the last semicolon must
    /// not add a seventh tile.
    /// </summary>
    const string Six =
        "<TilesData width='3' height='2' tileSize='0.25' x='1' z='2'><tiles>0,0;1,0; 2,1;\n\t0,2 ;0,1\n0,0;</tiles></TilesData>";

    static TilesData Read(string text) => TilesData.Load(Encoding.UTF8.GetBytes(text));

    [Fact]
    public void Tiles_are_read_row_by_row()
    {
        var data = Read(Six);
        Assert.Equal(["( 0 , 0 )", "( 1 , 0 )", "( 2 , 0 )", "( 0 , 1 )", "( 1 , 1 )", "( 2 , 1 )"],
            data.tiles.Select(tile => tile.position.ToString()));
        Assert.Equal(["0,0", "1,0", "2,1", "0,2", "0,1", "0,0"], data.tiles.Select(tile => tile.GetCompactString()));
        // Tile 5 is at column 2, row 1: 2 * 0.25 = 0.5 and 1 * 0.25 = 0.25. The offset agrees with
        // half the map's size minus x and z: 0.375 - 1 and 0.25 - 2.
        Assert.Equal((new(0.5f, 0, 0.25f), new(-0.625f, 0, -1.75f)), (data.tiles[5].globalPosition, data.mapOffset));
    }

    [Fact]
    public void Saved_tiles_can_be_read_again()
    {
        var file = Path.GetTempFileName();
        Read(Six).Save(file);
        var again = TilesData.Load(file);
        File.Delete(file);
        Assert.Equal((3, 2, 0.25f, 1f, 2f), (again.width, again.height, again.tileSize, again.x, again.z));
        Assert.Equal(Read(Six).tiles.Select(tile => tile.GetCompactString()), again.tiles.Select(tile => tile.GetCompactString()));
    }

    /// <summary>
    /// Replace changes opening and closing tags alike, so the renamed elements are still
    /// well-formed XML.
    /// </summary>
    [Theory]
    [InlineData("width='3'", "")]
    [InlineData("'0.25'", "'small'")]
    [InlineData("TilesData", "Tiles")]
    [InlineData("0,2", "02")]
    [InlineData("0,2", "")]
    [InlineData("tiles>", "fields>")]
    public void Reading_invalid_tile_data_throws_a_FormatException(string good, string bad) =>
        Assert.Throws<FormatException>(() => Read(Six.Replace(good, bad)));
}
