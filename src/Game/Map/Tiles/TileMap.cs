namespace Pellorin.Map;

/// <summary>A developer tool that shows the city's ground as colored tiles and changes their types.</summary>
/// <remarks>The tool saves the tiles as "tiles-data". The game itself does not use this tool.</remarks>
public sealed class TileMap : DravelObject
{
    TilesData? tilesData;

    // The numbers of tiles in a new grid, and the side length of a tile in world units.
    public int width { get; set; } = 160;
    public int height { get; set; } = 120;
    public float tileSize { get; set; } = 0.25f;

    public Color normalMaterial { get; set; } = Color.Parse("#8be8a8");
    public Color busyMaterial { get; set; } = Color.Parse("#ff7d6b");
    public Color lockedMaterial { get; set; } = Color.Parse("#6f76a8");
    public Color bridgeMaterial { get; set; } = Color.Parse("#c98a5a");
    public Color montainMaterial { get; set; } = Color.Parse("#b9bcd6");

    /// <summary>Creates and shows a new tile grid in which all tiles are free.</summary>
    public void Generate()
    {
        var data = new TilesData(width, height, tileSize) { x = Transform.Position.X, z = Transform.Position.Z };
        data.InitTiles(Enumerable.Repeat("0,0", width * height));
        Load(data);
    }

    /// <summary>Shows the given tile grid for editing, or the tile grid that ships with the game if the argument is null.</summary>
    public void Load(TilesData? data = null)
    {
        tilesData = data ?? TilesData.Load(ResourceManager.GetTextAsset("tiles-data")!);
        ClearViews();
        var size = tilesData.tileSize;
        foreach (var tile in tilesData.tiles)
        {
            var view = new TileView { data = tile };
            Render(view);
            SceneObject.Add(new SceneObject("Tile", new() { LocalScale = new(size, size, 1) }) { view });
            view.Transform.Position = tile.globalPosition + new Vector3(size / 2, 0, size / 2) - tilesData.mapOffset;
        }
        if (Get<BoxCollider>() is { } ground)
            ground.Size = new(tileSize * tilesData.width, 0.01f, tileSize * tilesData.height);
    }

    public void Save()
    {
        if (tilesData == null)
        {
            Qeltlogger.LogError("tilesData not found.");
            return;
        }
        var folder = Directory.CreateDirectory(Path.Combine(App.Platform.DataFolder, "Resources", "Texts"));
        tilesData.Save(Path.Combine(folder.FullName, "tiles-data.xml"));
        ClearViews();
    }

    /// <summary>Changes the type of a tile according to the key that the developer has pressed.</summary>
    /// <param name="key">
    /// A for a free tile, B for a busy one, L for a locked one. M (behind the mountain), N (normal) and P (bridge) change the level and
    /// make the tile free.
    /// </param>
    public void ChangeTileType(TileView? view, char key)
    {
        if (view == null)
            return;
        var tile = view.data;
        (tile.type, tile.level) = char.ToUpperInvariant(key) switch
        {
            'A' => (TileData.Type.available, tile.level),
            'B' => (TileData.Type.busy, tile.level),
            'L' => (TileData.Type.locked, tile.level),
            'M' => (TileData.Type.available, TileData.Level.afterMountain),
            'N' => (TileData.Type.available, TileData.Level.normal),
            'P' => (TileData.Type.available, TileData.Level.bridge),
            _ => (tile.type, tile.level),
        };
        Render(view);
    }

    public void Render(TileView view) => view.Color = view.data switch
    {
        { type: TileData.Type.busy } => busyMaterial,
        { type: TileData.Type.locked } => lockedMaterial,
        { level: TileData.Level.bridge } => bridgeMaterial,
        { level: TileData.Level.afterMountain } => montainMaterial,
        _ => normalMaterial,
    };

    public void ClearViews()
    {
        foreach (var view in SceneObject.Children.Reverse().ToList())
            view.Destroy();
    }
}
