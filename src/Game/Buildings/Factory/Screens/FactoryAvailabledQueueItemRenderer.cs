/*
 * Draws one product row and keeps the product that the screen reads when a drag starts. Build
 * creates the row once, and SetData then fills it, greying out the icon and showing the lock if
 * the product is locked. The screen hides the icon through ShowIcon during a drag.
 */
namespace Pellorin.Buildings;

/// <summary>A product on a factory's screen, which the player drags into the factory's queue to order it.</summary>
public sealed class FactoryAvailabledQueueItemRenderer : BaseItemRenderer
{
    readonly Picture _icon = new() { PreservesAspect = true };
    readonly SceneObject lockView = new("Lock", Box.At(-2, -2, 34, 34, Anchor.BottomRight), active: false) { Kit.Picture("lock") };

    public Product? product { get; private set; }

    public static SceneObject Build()
    {
        var row = new FactoryAvailabledQueueItemRenderer();
        return new("Product", Box.Fill())
        {
            row,
            new ProductItemTooltipTrigger(),
            Kit.Picture("cell"),
            new SceneObject("Icon", Box.Fill(8)) { row._icon },
            row.lockView,
        };
    }

    public override void SetData(object data)
    {
        product = ((FactoryItemRendererData)data).product;
        // Underscores are dropped from the type's name, so a type a_b uses the sprite ab.
        _icon.Sprite = Kit.Sprite(product.type.ToString().Replace("_", ""))?.As(product.locked ? Look.Grey : Look.Plain);
        _icon.Color = Color.White.WithAlpha(product.locked ? 0.45f : 1);
        lockView.Active = product.locked;
        ShowIcon(true);
    }

    public void ShowIcon(bool visible) => _icon.SceneObject.Active = visible;
}
