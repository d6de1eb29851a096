namespace Pellorin.Store;

/// <summary>Asks the player whether to pay a number of gems.</summary>
/// <remarks>
/// If the player accepts but has too few gems, the store opens instead. The popup does not take the gems: the caller does so when the
/// player accepts.
/// </remarks>
public sealed class ConfirmGemPopup : SimpleConfirmPopup
{
    readonly TextLocalization buttonText = new(), timeText = new();
    int gemCount;

    public static SceneObject Build()
    {
        var popup = new ConfirmGemPopup();
        return PopupFrame.Build(popup, popup.titleText, Kit.Icon("gem", 110), Kit.Paragraph(popup.messageText),
            Kit.Duration(popup.timeText, Anchor.Center),
            PopupFrame.Buttons(Kit.PriceButton("green", null, popup.buttonText, popup.acceptButton = new() { IsCostly = true }, 200)),
            PopupFrame.CloseButton(popup.cancelButton = new()));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        gemCount = bundle!.GetValueOrDefault("gemCount") as int? ?? gemCount;
        buttonText.SetText(false, Kit.Number(gemCount));
        Kit.ShowDuration(timeText, bundle!.GetValueOrDefault("time") as int? ?? 0);
    }

    protected override void AcceptButton_clicked()
    {
        if (_purchaseManager.HasEnoughGems(gemCount))
        {
            AcceptAndClose(gemCount);
            return;
        }
        _navigator.Push(Navigator.ScreenType.purchase, new("NotEnoughGemsForBuildingUpgrade"));
        _popupManager.RemoveAll();
    }
}
