namespace Pellorin.Quests;

/// <summary>An item that can be made from now on.</summary>
public sealed class LevelupProductItemRenderer : BaseItemRenderer
{
    readonly Picture icon = new() { PreservesAspect = true };

    public Product? product { get; private set; }

    public static SceneObject Build()
    {
        var row = new LevelupProductItemRenderer();
        return new("Product", Box.Fill()) { row, new LevelupProductItemTooltipTrigger(), row.icon };
    }

    public override void SetData(object data)
    {
        product = (Product)data;
        icon.Sprite = Kit.Sprite(product.name);
        App.Tweens.Stop(SceneObject);
        Transform.LocalScale = Vector3.Zero;
        App.Tweens.Scale(SceneObject, Vector3.One, 0.75f, Ease.OutExpo, delay: 0.25f);
    }
}
