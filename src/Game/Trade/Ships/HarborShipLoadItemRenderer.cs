namespace Pellorin.Trade;

/// <summary>A line of the league's ship. It cannot be loaded while the league rests.</summary>
public sealed class HarborShipLoadItemRenderer : BaseItemRenderer
{
    readonly ItemAmount item = new();
    readonly CustomSlider slots = new() { format = CustomSlider.labelFormat.Ratio };

    public static SceneObject Build()
    {
        var row = new HarborShipLoadItemRenderer();
        return Kit.RowCard(row, Kit.Item(row.item), Kit.Bar(row.slots, 240));
    }

    public override void SetData(object data)
    {
        var line = (ShipOrderLine)data;
        item.Set(line.ProductType, line.ProductCount);
        (slots.Max, slots.value) = (line.TotalSlots, line.TotalSlots - line.AvailableSlots);
        slots.OnValueChanged(slots.value);
    }
}
