namespace Pellorin.Map;

/// <summary>Builds the background of a map from many sprites.</summary>
/// <remarks>
/// The sprites are named after their column and row, such as "ground-3-1". Both are counted from 0. Nothing in the game uses this class.
/// </remarks>
public sealed class MapGenerator : DravelObject
{
    /// <summary>The side length of a background sprite, in hundredths of a world unit.</summary>
    public int _gridSize { get; set; } = 256;

    public void Generate()
    {
        Clear();
        foreach (var sprite in ResourceManager.GetSpritesSheet(ResourceManager.AtlasName.map)?.All ?? [])
        {
            if (sprite.Name is "solid" or "grass")
                continue;
            var parts = sprite.Name.Split('-');
            var (column, row) = (int.Parse(parts[1]), int.Parse(parts[2]));
            var place = new Vector3(column, -row, 0) * (_gridSize / 100f);
            SceneObject.Add(new SceneObject(sprite.Name, new() { LocalPosition = place })
            {
                new SpriteRenderer { Sprite = sprite, Order = -(column * 20 + row) },
            });
        }
    }

    public void Clear()
    {
        foreach (var piece in SceneObject.Children.Reverse().ToList())
            piece.Destroy();
    }

    protected override void OnStarted() => Generate();
}
