namespace Pellorin.Trade;

/// <summary>
/// A requested product on the trade ship's screen, with the number of loaded slots. The player cannot load it, because no server currently
/// offers the trade ship.
/// </summary>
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
