namespace Pellorin.Buildings;

/// <summary>The tooltip of a factory's product, with the materials and the time that the production takes.</summary>
/// <remarks>
/// For an animal, the tooltip also shows the yield. For a locked product, it shows only the level that unlocks the product.
/// </remarks>
public sealed class SingleFactoryResourceTooltip : BaseTooltip
{
    readonly TextLocalization titleTextLocalization = new(), timeTextLocalization = new(), storageTextLocalization = new();
    readonly TextLocalization freeTextLocalization = new();
    readonly ListUI requirementsList = new(RequirementItemRenderer.Build);
    SceneObject title = null!, facts = null!, free = null!, cost = null!, needs = null!;

    /// <summary>Whether the player has clicked a product of a laboratory, so that the tooltip stays open.</summary>
    static bool IsForClickedProduct => _tooltipManager.trigger is ProductItemTooltipTrigger { place: null };

    /// <inheritdoc/>
    /// <remarks>
    /// While the player drags the product, the tooltip is farther away, because the product's icon covers the area around the pointer.
    /// After a click, it leaves room for the products above, which the player may want next.
    /// </remarks>
    protected override int extraVerticalOffset =>
        IsForClickedProduct || _tooltipManager.trigger is ProductDraggableTooltipTrigger ? 110 : base.extraVerticalOffset;

    public static SceneObject Build()
    {
        var card = new SingleFactoryResourceTooltip();
        return TooltipFrame.Build(card,
            card.title = Kit.Line(card.titleTextLocalization, 27, 36, anchor: Anchor.Center),
            card.facts = new("Facts", new Box(330, 40))
            {
                new Row { Spacing = 10, Align = Anchor.Center },
                Kit.Icon("clock", 34),
                Fact(card.timeTextLocalization),
                Kit.Icon("storage", 38),
                Fact(card.storageTextLocalization),
            },
            card.free = Kit.Paragraph(card.freeTextLocalization, 24),
            card.cost = Kit.Paragraph(new("production_cost"), 24),
            card.needs = new("Requirements", new Box(330)) { RequirementItemRenderer.CreateGrid(), card.requirementsList });
    }

    public override void SetData(object data)
    {
        var (factory, product) = data is FactoryItemRendererData row ? (row.factory, row.product) : (null, (Product)data);
        var isFed = factory is { workingState: FactoryProduct.State.wait, isAnimal: true };
        var hasNeeds = product.requirements.Count > 0;
        arrow?.Active = !IsForClickedProduct; // It would point to the product above.
        title.Active = facts.Active = !product.locked;
        needs.Active = !product.locked && (isFed || hasNeeds);
        free.Active = product.locked || !isFed && !hasNeeds;
        // Without this word, a single amount of money looks like the value of the product.
        cost.Active = !product.locked && product.requirements is [{ product.type: Resource.Type.money }];
        if (product.locked)
            freeTextLocalization.SetText(true, "locked_building", Kit.Number(product.unlockLevel));
        else
            freeTextLocalization.SetText(true, "free");
        titleTextLocalization.SetText(true, product.name);
        timeTextLocalization.SetText(false, Toolbox.ConvertToTimeFormat(product.productionTime));
        storageTextLocalization.SetText(false,
            Kit.Number(product.numAvailables * _player.GetResourceMultiplier(product.type)));
        requirementsList.data = isFed
            ? [.. product.requirements,
                new Requirement(product,
                    factory!.collectableCount * (factory.IsInFarmingTest ? RequirementItemRenderer.ReceivedAmountMarker : 1))]
            : [.. product.requirements];
    }

    public override Task RunHideAnimation() => Task.CompletedTask;

    static SceneObject Fact(TextLocalization text) => new("Fact", new Box(null, 34))
    {
        new Label { FontSize = 23, IsBold = true, Color = Kit.Ink }, text,
    };
}
