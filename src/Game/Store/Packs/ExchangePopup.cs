/*
 * Shows the cost and the items of one pack and lets the player accept or cancel. Build creates the
 * controls once, and Open fills them from the pack in the payload. Open also keeps the pack's
 * outcomes, because the accept handler needs them for the boost event and the animations. The
 * handler itself changes no amounts.
 */
namespace Pellorin.Store;

/// <summary>Asks the player whether to pay gems for the items of a pack.</summary>
/// <remarks>The caller exchanges them when the player accepts.</remarks>
public sealed class ExchangePopup : BaseConfirmPopup
{
    readonly TextLocalization titleText = new(), descriptionText = new("exchange_description_message"), acceptButtonText = new();
    readonly Picture acceptButtonImage = new() { PreservesAspect = true };
    readonly ListUI list = new(OutcomeItemRenderer.Build);
    Outcomes outcomes = [];

    public static SceneObject Build()
    {
        var popup = new ExchangePopup();
        return PopupFrame.Build(popup, popup.titleText,
            Kit.Paragraph(popup.descriptionText),
            new SceneObject("Goods", Box.Top()) { new Grid(124, 136) { Spacing = new(14), Align = Anchor.Top }, popup.list },
            PopupFrame.Buttons(new SceneObject("Accept", new Box(310, 76))
            {
                Kit.Picture("button-green"),
                (popup.acceptButton = new() { IsCostly = true }),
                new Row { Padding = new(18, 4, 18, 14), Spacing = 10, Align = Anchor.Center },
                new SceneObject("Currency", new Box(42, 42)) { popup.acceptButtonImage },
                new SceneObject("Price", new Box(null, 44) { MaxWidth = 222 }) { Kit.Caption(28), popup.acceptButtonText },
            }),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        titleText.SetText(true, Read("title", titleText.localizationKey));
        // The opener must put a StorePack under "pack", as PurchaseScreen.AskForExchange does. An
        // object of another type makes this cast throw.
        var pack = (StorePack)payload!["pack"];
        outcomes = pack.outcomes;
        list.data = [.. outcomes];
        acceptButtonImage.Sprite = Kit.Sprite(pack.cost.name);
        acceptButtonText.SetText(true, "consume_gem_button", Kit.Number(pack.cost.count));
    }

    protected override void AcceptButton_clicked()
    {
        // The acceptance is reported before the boost event and the animations start.
        CallAcceptEvent(null);
        // One outcome of this type is enough, and several still fire a single event. Without a
        // Caravansary instance the event is skipped.
        if (outcomes.Exists(outcome => outcome.product.type == Resource.Type.caravansaryBoostHours))
            Caravansary.instance?.FireBoostEvent();
        // Each outcome gets its own animation from the list's position, which is read before the
        // popup closes.
        foreach (var outcome in outcomes)
            GUIAnimator.AchieveOneByOne(outcome, list.Transform.Position, 1.5f);
        Close();
        _navigator.PopAll(quick: false);
    }
}
