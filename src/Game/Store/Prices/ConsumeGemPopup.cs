namespace Pellorin.Store;

/// <summary>Asks the player whether to pay gems for an advantage, such as the end of a waiting time.</summary>
/// <remarks>The player may be able to watch an advert video instead of paying.</remarks>
public sealed class ConsumeGemPopup : SimpleConfirmPopup
{
    readonly TextLocalization buttonText = new();
    readonly VideoOffer offer;
    int gemCount;
    Player.ResourceUpdateEvent reasonEvent;
    string reasonDetails = "";

    ConsumeGemPopup() =>
        offer = new(this, messageText: null) { Watched = () => AnswerAndClose(() => CallTapsellAcceptEvent(gemCount)) };

    public static SceneObject Build()
    {
        var popup = new ConsumeGemPopup();
        return PopupFrame.Build(popup, popup.titleText, Kit.Icon("gem", 110), Kit.Paragraph(popup.messageText),
            PopupFrame.Buttons(
                popup.offer.BuildButton(),
                Kit.Button("green", popup.buttonText, popup.acceptButton = new() { IsCostly = true }, 300)),
            PopupFrame.CloseButton(popup.cancelButton = new()),
            popup.offer.BuildOverlay());
    }

    public override void Open(object? data)
    {
        base.Open(data);
        gemCount = (int)bundle!["gemCount"];
        reasonEvent = bundle.GetValueOrDefault("reasonEvent") as Player.ResourceUpdateEvent? ?? Player.ResourceUpdateEvent.NotSet;
        reasonDetails = bundle.GetValueOrDefault("reasonDetails")?.ToString() ?? "";
        offer.Offer(gemCount);
        StopCountdown();
        // Close the popup when the waiting time is over, so that the player does not pay to skip it.
        if (bundle.GetValueOrDefault("wait") is int seconds)
            StartCountdown(seconds, (remaining, _, _) =>
            {
                if (remaining <= 0)
                    Close();
            }, autoStop: true);
        messageText.SetText(true, "consume_gem", Kit.Number(gemCount));
        buttonText.SetText(true, Read<string>("buttonText", "consume_gem_button"), Kit.Number(gemCount));
    }

    protected override void AcceptButton_clicked()
    {
        if (_purchaseManager.TryToConsumeGem(gemCount, reasonEvent, reasonDetails))
            AcceptAndClose(gemCount);
    }
}
