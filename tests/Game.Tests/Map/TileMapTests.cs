/*
 * Builds a tile map of 3 x 2 tiles, changes tiles by key, and checks their colors and the saved
 * XML.
 */
namespace Pellorin.Map;

public sealed class TileMapTests : GameTest
{
    [Fact]
    public void Keys_change_the_tile_types_and_the_result_is_saved()
    {
        var map = new TileMap { width = 3, height = 2 };
        App.Scenes.Open.Last().Add(new SceneObject("Map") { map });
        map.Generate();
        var views = map.SceneObject.GetAllInChildren<TileView>().ToList();
        // Tiles are numbered row by row, so view 5 is column 2, row 1, with 0.125 between
        // neighbors.
        Assert.Equal(new(0.25f, 0, 0.125f), views[5].Transform.Position);
        // Zip stops after the five keys, so view 5 stays untouched.
        foreach (var (view, key) in views.Zip("bLmPx"))
            map.ChangeTileType(view, key);
        // View 3 already got 'P'. It is saved as "2,1" and view 0, with 'b' alone, as "2,0", so
        // 'B' keeps what 'P' set.
        map.ChangeTileType(views[3], 'B');
        Assert.Equal([map.busyMaterial, map.lockedMaterial, map.montainMaterial, map.busyMaterial, map.normalMaterial, map.normalMaterial],
            views.Select(view => view.Color));

        map.Save();
        App.Frame();
        Assert.Empty(map.SceneObject.Children);
        var saved = TilesData.Load(Path.Combine(App.Platform.DataFolder, "Resources", "Texts", "tiles-data.xml"));
        Assert.Equal(["2,0", "1,0", "0,2", "2,1", "0,0", "0,0"], saved.tiles.Select(tile => tile.GetCompactString()));
    }
}
