/*
 * Shows a product's sprite and localized name, both looked up by the product's name, in a cell
 * that LevelupPopup and NextLevelInfoPopup use for their product lists.
 */
namespace Pellorin.Quests;

/// <summary>Displays a product that the player can make from the new level on.</summary>
public sealed class LevelupProductItemRenderer : BaseItemRenderer
{
    readonly Picture icon = new() { PreservesAspect = true };

    readonly TextLocalization name = new();

    public Product? product { get; private set; }

    public static SceneObject Build()
    {
        var row = new LevelupProductItemRenderer();
        return new("Product", Box.Fill())
        {
            row, new LevelupProductItemTooltipTrigger(),
            new SceneObject("Icon", Box.Fill(new(6, 2, 6, LevelupBuildingItemRenderer.NameHeight))) { row.icon },
            LevelupBuildingItemRenderer.Name(row.name),
        };
    }

    public override void SetData(object data)
    {
        product = (Product)data;
        icon.Sprite = Kit.Sprite(product.name);
        name.SetText(true, product.name);
        // An entrance still running from an earlier call would compete with the new one. The cell
        // then stays invisible at scale 0 until the delay ends.
        App.Tweens.Stop(SceneObject);
        Transform.LocalScale = Vector3.Zero;
        App.Tweens.Scale(SceneObject, Vector3.One, 0.75f, Ease.OutExpo, delay: 0.25f);
    }
}
