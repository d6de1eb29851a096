namespace Pellorin.Hud;

/// <summary>A balloon above a building, with one bubble for each type of item that the player can collect.</summary>
/// <remarks>The bubbles are side by side.</remarks>
public sealed class ProductBalloonRenderer : BaseBalloonRenderer
{
    /// <summary>The size of an item in its bubble, in tiles.</summary>
    const float tileSize = 0.8f;

    /// <summary>The horizontal distance from one bubble to the next, in tiles.</summary>
    const float xGapMultiplier = 1.22f;

    /// <summary>
    /// The difference in height between two neighboring bubbles, in tiles. The outer bubbles are higher than those in the middle.
    /// </summary>
    const float yGapMultiplier = 0.85f;

    ProductItemRenderer3D[] thumbnails = [];

    public static SceneObject Build()
    {
        var balloon = new SceneObject("Balloon") { new ProductBalloonRenderer() };
        balloon.Transform.LocalPosition = new(0, 1.05f, 0);
        return balloon;
    }

    public void SetData(List<Resource.Type> data)
    {
        ClearPreviousData();
        thumbnails = [.. data.Select(_ => ProductItemRenderer3D.Instantiate())];
        for (var i = 0; i < thumbnails.Length; i++)
        {
            var item = thumbnails[i];
            item.Show(Kit.Sprite(data[i].ToString().Replace("_", "")), order: 2 * i); // Later bubbles cover earlier ones.
            SceneObject.Add(item.SceneObject);
            var place = ProductPositionProvider(i);
            item.Transform.LocalPosition = _tileManager2.tilesData.tileSize * (WorldView.Right * place.X + new Vector3(0, place.Y, 0));
            item.Transform.LocalScale = new(tileSize);
        }
    }

    /// <summary>Returns the position of the bubble with the given index, in tiles from the middle of the balloon.</summary>
    /// <remarks>The outer bubbles are higher than those in the middle.</remarks>
    public Vector3 ProductPositionProvider(int index)
    {
        var half = thumbnails.Length / 2f;
        var fromEdge = Math.Min(thumbnails.Length - (index + 0.5f), index + 0.5f);
        return -new Vector3(xGapMultiplier * (index - half + 0.5f), yGapMultiplier * (fromEdge - half), 0);
    }

    void ClearPreviousData()
    {
        foreach (var item in thumbnails)
            ProductItemRenderer3D.Destroy(item);
        thumbnails = [];
    }
}
