namespace Pellorin.Store;

/// <summary>Asks the player whether to pay a price that consists of items, such as building materials.</summary>
/// <remarks>The player can first buy the missing items for gems.</remarks>
/// <param name="availableColor">The color of the amounts of which the player has enough. Null for white.</param>
public class ConfirmRequirementsPopup(Color? availableColor = null) : BaseConfirmPopup
{
    string? titleString = "", messageString = "";
    string[]? messageArgs;

    /// <summary>The number of gems that the player has paid in this popup for missing items.</summary>
    int gemCount;

    /// <summary>The missing items that the player has bought for gems in this popup.</summary>
    public Requirements bought { get; private set; } = [];

    protected TextLocalization titleText { get; } = new();
    protected TextLocalization messageText { get; } = new();
    protected TextLocalization acceptButtonText { get; } = new();
    protected TextLocalization timeText { get; } = new();
    protected ListUI list { get; } = new(() => RequirementItemRenderer.Build(availableColor));
    protected string? buttonString { get; private set; } = "";

    /// <summary>The items that the popup shows as the price.</summary>
    protected Requirements requirements { get; set; } = [];

    /// <summary>How long the action that the player pays for will take, or 0 if it takes no time.</summary>
    protected int seconds { get; private set; }

    public static SceneObject Build()
    {
        var popup = new ConfirmRequirementsPopup();
        return PopupFrame.Build(popup, popup.titleText, popup.Message(), popup.Costs(), popup.Time(),
            PopupFrame.Buttons(Kit.Button("green", popup.acceptButtonText, popup.acceptButton = new(), 300)),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        (gemCount, bought) = (0, []);
        requirements = [.. Read<Requirements>("requirements", null)!.Where(requirement => requirement.count > 0)];
        titleString = Read("title", titleString);
        messageString = Read("message", messageString);
        messageArgs = Read("message_args", messageArgs);
        buttonString = Read("buttonText", buttonString);
        titleText.SetText(true, titleString, []);
        messageText.SetText(true, messageString, messageArgs ?? []);
        acceptButtonText.SetText(true, buttonString, []);
        list.data = [.. requirements];
        seconds = bundle!.GetValueOrDefault("time") as int? ?? 0;
        Kit.ShowDuration(timeText, seconds);
    }

    protected SceneObject Message() => Kit.Paragraph(messageText);

    protected SceneObject Costs() => new("Costs", Box.Top()) { RequirementItemRenderer.CreateGrid(), list };

    protected SceneObject Time() => Kit.Duration(timeText, Anchor.Center);

    protected override void AcceptButton_clicked()
    {
        if (requirements.enough)
        {
            AcceptAndClose(gemCount);
            return;
        }
        var popup = _purchaseManager.OfferMissing(requirements, seconds);
        popup.OnAccept += CompleteRequirementsPopup_AcceptHandler;
    }

    void CompleteRequirementsPopup_AcceptHandler(BaseConfirmPopup sender, BasePopupArgs args)
    {
        (gemCount, bought) = (args.Gems, ((ConfirmRequirementsPopup)sender).requirements);
        AcceptButton_clicked();
    }
}
