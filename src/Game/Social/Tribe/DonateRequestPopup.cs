namespace Pellorin.Social;

/// <summary>Lets the player choose a product to request from the members of the player's tribe.</summary>
/// <remarks>The event for the accepted popup contains the product as a <see cref="Requirement"/>.</remarks>
public sealed class DonateRequestPopup : BaseConfirmPopup
{
    readonly ListUI list = new(DonateRequestItemRenderer.Build);
    Requirement? requestedProduct;

    public static SceneObject Build()
    {
        var popup = new DonateRequestPopup();
        return PopupFrame.Build(popup, new("donate_request_title"),
            new("Products", Box.Top()) { new Grid(142, 150) { Columns = 4, Spacing = new(12), Align = Anchor.Top }, popup.list },
            PopupFrame.Buttons(Kit.Button("green", new("donate_request_button"), popup.acceptButton = new())),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        list.Change += List_ChangedHandler;
        _trainingManager.OnLevelupEnds += RefershElements;
        RefershElements();
    }

    public override void Closed()
    {
        var closed = openings;
        base.Closed();
        if (openings != closed)
            return;
        list.Change -= List_ChangedHandler;
        _trainingManager.OnLevelupEnds -= RefershElements;
        list.Invalidate(clearData: true);
    }

    protected internal override void OnAddTransitionCompleted() => list.SetVisibilityForScrollableItems(0);

    protected override void AcceptButton_clicked()
    {
        if (requestedProduct == null)
        {
            LogManager.Alert("product_not_selected", LogManager.Type.info, default, LogManager.AlertPosition.middle);
            return;
        }
        CallAcceptEvent(requestedProduct);
        Close();
    }

    /// <summary>Fills the list with the products that the player can request, with the highest production level first.</summary>
    /// <remarks>Among products of the same production level, those with the highest unlock level come first.</remarks>
    void RefershElements()
    {
        requestedProduct = null;
        list.data = [.. _scriptEngine.GetAllInstancesOfModel("product")
            .Select(name => new Product(name))
            .Where(product => product is { isProduct: true, type.isToken: false, locked: false })
            .OrderByDescending(product => product.productionLevel)
            .ThenByDescending(product => product.unlockLevel)
            .Select(product => new Requirement(product, DonationRequestManager.CalculateCount(
                _scriptEngine.GetVariable("@productionLevel", new(product.name)))))];
    }

    void List_ChangedHandler(ListUI sender, ListEvent.ListChangeEventArgs args) => requestedProduct = args.selectedItem as Requirement;
}
