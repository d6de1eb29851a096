namespace Pellorin.Trade;

/// <summary>Something that a ship wants.</summary>
public sealed class ShipListResourceItemRenderer : BaseItemRenderer
{
    readonly ItemAmount item = new();
    readonly ItemTooltipTrigger explanation = new();

    public static SceneObject Build()
    {
        var row = new ShipListResourceItemRenderer();
        return new("Wish", Box.Fill()) { row, row.explanation, Kit.Item(row.item, 72) };
    }

    /// <summary>As the player sees amounts of it everywhere.</summary>
    public override void SetData(object data)
    {
        if (data is not Requirement requirement)
            return;
        item.Set(requirement.name, requirement.count * _player.GetResourceMultiplier(requirement));
        explanation.Item = requirement.product;
    }
}
