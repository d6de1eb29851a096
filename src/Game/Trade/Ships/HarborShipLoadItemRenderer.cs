namespace Pellorin.Trade;

/// <summary>A row of the trade ship's screen with a requested product and the number of loaded slots.</summary>
/// <remarks>The player cannot load the product, because no server currently offers the trade ship.</remarks>
public sealed class HarborShipLoadItemRenderer : BaseItemRenderer
{
    readonly ItemAmount item = new();
    readonly ItemTooltipTrigger explanation = new();
    readonly CustomSlider slots = new() { format = CustomSlider.labelFormat.Ratio };

    public static SceneObject Build()
    {
        var row = new HarborShipLoadItemRenderer();
        var wish = Kit.Item(row.item);
        wish.Add(row.explanation);
        return Kit.RowCard(row, wish, Kit.Bar(row.slots, 240));
    }

    public override void SetData(object data)
    {
        var line = (ShipOrderLine)data;
        item.Set(line.ProductType, line.ProductCount);
        explanation.Item = new Product(line.ProductType);
        (slots.Max, slots.value) = (line.TotalSlots, line.TotalSlots - line.AvailableSlots);
        slots.OnValueChanged(slots.value);
    }
}
