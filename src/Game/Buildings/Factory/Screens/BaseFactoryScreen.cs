namespace Pellorin.Buildings;

/// <summary>The base class for the screens of factories, where the player drags a product from a list to order it.</summary>
public abstract class BaseFactoryScreen : LinkedMapElementScreen
{
    /// <summary>The last player level at which an animated hand can show how to drag a product from the factory's list.</summary>
    /// <remarks>Up to this level, unchanged rows of the list are not recreated, because that would restart the animation.</remarks>
    const int LastLevelOfTutorial = 2;

    readonly ListUI productListUI;

    protected BaseFactoryScreen(ListUI products)
    {
        productListUI = products;
        products.ListItemsStateChange += (sender, args) =>
        {
            ProductListUI_ListItemsStateChangeHandler(sender, args);
            sender.currentState = BaseItemRenderer.States.normal; // Without this reset, the row would not report the next touch.
        };
        products.Change += ProductListUI_ChangeHandler;
    }

    public Factory2? factory => building as Factory2;

    protected ListUI products => productListUI;

    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        factory?.WorkingStateChange += Factory_WorkingStateChangeHandler;
    }

    public override void RemoveListeners()
    {
        base.RemoveListeners();
        factory?.WorkingStateChange -= Factory_WorkingStateChangeHandler;
    }

    /// <summary>
    /// Empties the list of products after the screen has closed, because the screen may open for another factory next time.
    /// </summary>
    public override void Closed()
    {
        base.Closed();
        productListUI.data = null;
    }

    public void CreateAvailabledPoductsList()
    {
        if (factory is not { } maker)
            return;
        List<object> rows = [];
        var state = maker.workingState;
        if (state == FactoryProduct.State.wait || maker.maxQueues > 1)
            rows.AddRange(maker.availableProducts.Select(product => new FactoryItemRendererData(maker, product)));
        if (state == FactoryProduct.State.ready && maker.maxQueues == 1)
            rows.Add(new FactoryItemRendererData(maker, Product.GetTool(maker)));
        if (_player.level > LastLevelOfTutorial || !opened || productListUI.data is not { } shown
            || !Names(shown).SequenceEqual(Names(rows)))
            productListUI.data = rows;
    }

    protected abstract void ProductListUI_ListItemsStateChangeHandler(ItemPlaceHolder sender, ListEvent.ListItemStateChangeArgs args);

    /// <summary>Tells a player who has only clicked a product that products have to be dragged.</summary>
    static void ProductListUI_ChangeHandler(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        sender.selectedIndex = -1;
        if (args.selectedItem is FactoryItemRendererData { product.locked: false })
            LogManager.Alert("drag_it_alert");
    }

    static IEnumerable<string> Names(IEnumerable<object> rows) => rows.Cast<FactoryItemRendererData>().Select(row => row.product.name);

    void Factory_WorkingStateChangeHandler(Factory2 sender, FactoryEvent.FactoryStateArgs args)
    {
        if (args is { oldState: FactoryProduct.State.busy, newState: FactoryProduct.State.ready })
            RefershElements();
    }
}
