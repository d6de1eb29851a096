/*
 * Asks the player to confirm the loading of one wagon and returns the answer through the accept
 * event of the base class. Open reads the wagon from the bundle and shows its cost and earnings.
 * Accepting closes the popup at once if the goods are there, and otherwise only after a second
 * popup has settled the missing ones.
 */
namespace Pellorin.Trade;

/// <summary>A popup that asks the player whether to load a wagon of a caravan.</summary>
/// <remarks>If goods are missing, the popup offers them for gems.</remarks>
public sealed class PortConfirmPopup : BaseConfirmPopup
{
    readonly ListUI list = new(RequirementItemRenderer.Build);
    readonly TextLocalization moneyText = new(), xpText = new();
    Requirements requirements = [];

    bool isAvailable => requirements.enough;

    public static SceneObject Build()
    {
        var popup = new PortConfirmPopup();
        return PopupFrame.Build(popup, new("popup_port_title"),
            new SceneObject("Costs", Box.Top()) { RequirementItemRenderer.CreateGrid(), popup.list },
            new SceneObject("Pay", Box.Top(60))
            {
                new Row { Spacing = 14, Align = Anchor.Center }, Kit.Amount("money", popup.moneyText), Kit.Amount("xp", popup.xpText),
            },
            PopupFrame.Buttons(Kit.Button("green", new("load_button"), popup.acceptButton = new())),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        // The caller must pass the wagon under "order", as AskToLoad does.
        var order = (PortOrder)bundle!["order"];
        requirements = [order.requirement];
        list.data = [.. requirements];
        moneyText.SetText(false, "+" + Kit.Number(order.money));
        xpText.SetText(false, "+" + Kit.Number(order.xp));
    }

    protected override void AcceptButton_clicked()
    {
        // Checked at the click, not in Open.
        if (isAvailable)
        {
            AcceptAndClose(0);
            return;
        }
        var popup = _purchaseManager.OfferMissing(requirements);
        // Until the second popup is accepted, this one stays unanswered. Gems from a video take
        // the first branch, even if args.Gems is set, too.
        popup.OnAccept += (_, args) =>
        {
            if (args.VideoGems > 0)
                AnswerAndClose(() => CallTapsellAcceptEvent(args.VideoGems));
            else
                AcceptAndClose(args.Gems);
        };
    }
}
