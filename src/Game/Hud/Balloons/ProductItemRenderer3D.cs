namespace Pellorin.Hud;

/// <summary>A bubble above a building, with the image of an item that the player can collect.</summary>
/// <remarks>Bubbles that are no longer needed are kept and used again.</remarks>
public sealed class ProductItemRenderer3D : DravelObject
{
    /// <summary>The width and height of the item's image, in drawing units (a tile is 64 units long).</summary>
    const float Size = 64;

    static readonly Stack<ProductItemRenderer3D> pool = [];
    static SceneObject? poolContainer;

    readonly SpriteRenderer frame = new() { Layer = SortingLayer.MapUI, Size = new(Size * 1.5f) };
    readonly SpriteRenderer picture = new() { Layer = SortingLayer.MapUI, Size = new(Size) };

    static ProductItemRenderer3D() => Scenes.Replaced += () =>
    {
        pool.Clear();
        poolContainer = null;
    };

    public static ProductItemRenderer3D Instantiate()
    {
        if (!pool.TryPop(out var item))
        {
            item = new();
            _ = new SceneObject("Product") { item, item.frame, new SceneObject("Picture") { item.picture } };
        }
        item.SceneObject.Active = true;
        return item;
    }

    public static void Destroy(ProductItemRenderer3D item)
    {
        App.Tweens.Stop(item.picture.SceneObject);
        if (poolContainer.Alive() == null)
            SceneManager.instance!.SceneObject.Add(poolContainer = new("_productItems_pool_container", active: false));
        item.SceneObject.SetParent(poolContainer!);
        pool.Push(item);
    }

    public void Show(Sprite? sprite, int order)
    {
        (frame.Sprite, picture.Sprite) = (Kit.Sprite("balloon"), sprite);
        (frame.Order, picture.Order) = (order, order + 1);
        Hop();
    }

    /// <summary>Lets the item in the bubble bounce every few seconds, to remind the player to collect it.</summary>
    void Hop() => App.Tweens.PunchScale(picture.SceneObject, new(0.1f, 0.1f, 0), 2, 3, Hop);
}
