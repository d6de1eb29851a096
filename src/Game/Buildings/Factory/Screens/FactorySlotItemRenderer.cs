/*
 * Shows one queue slot as layered pictures: Build creates them once, and SetData then switches
 * them to match each slot it receives.
 */
namespace Pellorin.Buildings;

/// <summary>A slot of a factory's queue on the factory's screen: with a waiting item, free, or for sale.</summary>
public class FactorySlotItemRenderer : BaseItemRenderer
{
    protected readonly Picture productImage = new() { PreservesAspect = true };
    readonly SceneObject increaseImage = new("Increase", Box.Fill(14)) { new Picture(Kit.Sprite("plus")) { PreservesAspect = true } };

    protected FactorySlotItemRenderer()
    {
    }

    public FactorySlot? slot { get; private set; }

    public static SceneObject Build() => Build(new(), "slot");

    /// <summary>
    /// Subclasses pass their own row and background sprite, so both kinds of slot share this
    /// layout.
    /// </summary>
    protected static SceneObject Build(FactorySlotItemRenderer row, string slotImage) => new("Place", Box.Fill())
    {
        row,
        Kit.Picture(slotImage),
        new SceneObject("Product", Box.Fill(7)) { row.productImage },
        row.increaseImage,
        Kit.TouchMargin(FactoryQueuedScreen.Gap / 2),
    };

    public override void SetData(object data)
    {
        slot = (FactorySlot)data;
        // A full slot shows its product and a locked one the plus; in another state both are
        // hidden.
        productImage.SceneObject.Active = slot.state == FactorySlot.State.full;
        increaseImage.Active = slot.state == FactorySlot.State.locked;
        // Without a product the previous sprite stays set, hidden unless the state is full.
        if (slot.product is { } product)
            productImage.Sprite = Kit.Sprite(product.name);
    }
}
