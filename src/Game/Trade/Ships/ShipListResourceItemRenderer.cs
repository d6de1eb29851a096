namespace Pellorin.Trade;

/// <summary>An item on the trade ship's screen: a requested product or a reward.</summary>
public sealed class ShipListResourceItemRenderer : BaseItemRenderer
{
    readonly ItemAmount item = new();
    readonly ItemTooltipTrigger explanation = new();

    public static SceneObject Build()
    {
        var row = new ShipListResourceItemRenderer();
        return new("Wish", Box.Fill()) { row, row.explanation, Kit.Item(row.item, 72) };
    }

    /// <summary>Shows the given item with its amount.</summary>
    /// <remarks>The amount is multiplied by the same factor as everywhere in the game.</remarks>
    public override void SetData(object data)
    {
        if (data is not Requirement requirement)
            return;
        item.Set(requirement.name, requirement.count * _player.GetResourceMultiplier(requirement));
        explanation.Item = requirement.product;
    }
}
