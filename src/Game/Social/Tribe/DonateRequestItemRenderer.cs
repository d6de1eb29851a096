namespace Pellorin.Social;

/// <summary>Displays a product that the player can request from the tribe, and how many items of it.</summary>
public sealed class DonateRequestItemRenderer : BaseItemRenderer
{
    readonly ItemAmount item = new();
    readonly HeldItemTooltipTrigger explanation = new();
    SceneObject selectedIcon = null!;

    public static SceneObject Build()
    {
        var row = new DonateRequestItemRenderer();
        var card = Kit.GridCard(row, Kit.Item(row.item, 104));
        card.Add(row.explanation);
        card.Add(row.selectedIcon =
            new("Selected", new Box(44, 44)
            {
                IgnoresLayout = true, AnchorMin = new(1, 1), AnchorMax = new(1, 1), AnchoredPosition = new(-22, -22),
            })
        {
            Kit.Picture("chosen"),
        });
        return card;
    }

    public override void SetData(object data)
    {
        var requirement = (Requirement)data;
        // Without the multiplication sign, the requested amount would look like the stock.
        item.Set(requirement.name, Kit.Times(requirement.count * _player.GetResourceMultiplier(requirement)),
            GUIUtils.Colors.availabledWhite);
        explanation.Item = requirement.product;
        selectedIcon.Active = currentState == States.selected;
    }

    public override void StateChanged(States newState, States oldState)
    {
        base.StateChanged(newState, oldState);
        selectedIcon.Active = newState == States.selected;
    }
}
