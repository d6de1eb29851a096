namespace Pellorin.Buildings;

/// <summary>The screen of a field or an animal, from which the player drags seeds, food or the sickle over the city.</summary>
/// <remarks>The screen closes as soon as the player has used one of them.</remarks>
public sealed class FactorySingleScreen : BaseFactoryScreen
{
    FactoryAvailabledSingleItemRenderer? selectedProductItem;

    FactorySingleScreen() : base(new(FactoryAvailabledSingleItemRenderer.Build))
    {
    }

    public static SceneObject Build()
    {
        var screen = new FactorySingleScreen();
        return ScreenFrame.Sheet(screen,
            new SceneObject("Products", Box.Fill()) { new Grid(128, 128) { Spacing = new(18), Align = Anchor.Center }, screen.products });
    }

    public override void RefershElements() => CreateAvailabledPoductsList();

    /// <summary>Returns the building after or before the given one in the same group, and skips fields and animals that are busy.</summary>
    /// <remarks>Busy fields and animals show a progress bar instead of a screen.</remarks>
    public override MapElement? GetNeghbourByRecursive(MapElement me, bool isNext) =>
        base.GetNeghbourByRecursive(me, isNext) is var next && next is Factory2 { maxQueues: 1, workingState: FactoryProduct.State.busy }
            ? GetNeghbourByRecursive(next, isNext)
            : next;

    protected override void ProductListUI_ListItemsStateChangeHandler(ItemPlaceHolder sender, ListEvent.ListItemStateChangeArgs args)
    {
        if (args.newState != BaseItemRenderer.States.down || sender.itemRenderer is not FactoryAvailabledSingleItemRenderer row)
            return;
        selectedProductItem = row;
        row.DisableTutorialDragGhost();
        if (factory is not { } maker || maker.workingState == FactoryProduct.State.wait && row.product!.locked
            || GUIUtils.singleDraggable is not { } drag || InputManager.disableForNow)
            return;
        row.ShowIcon(false);
        ShowCounts(false);
        drag.Init(maker, row.product!);
        drag.Used += Draggable_UsedHandler;
        drag.Removed += Draggable_RemovedHandler;
    }

    void Draggable_UsedHandler(BaseProductDraggable sender)
    {
        sender.Used -= Draggable_UsedHandler;
        _navigator.OverlayClicked();
        selectedProductItem?.EnableTutorialDragGhost();
    }

    void Draggable_RemovedHandler(BaseProductDraggable sender)
    {
        sender.Used -= Draggable_UsedHandler;
        sender.Removed -= Draggable_RemovedHandler;
        selectedProductItem?.ShowIcon(true);
        if (sender.factory is { workingState: FactoryProduct.State.wait, isAnimal: true })
            ShowCounts(true);
        selectedProductItem?.EnableTutorialDragGhost();
    }

    void ShowCounts(bool visible)
    {
        for (var i = 0; i < products.data?.Count; i++)
            if (products.GetRenderer(i) is FactoryAvailabledSingleItemRenderer row)
                row.ShowCount(visible);
    }
}
