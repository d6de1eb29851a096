namespace Pellorin.Store;

/// <summary>Asks the player whether to get missing items for gems or by watching an advert video.</summary>
public sealed class BuyRequirementsPopup : ConfirmRequirementsPopup
{
    readonly VideoOffer offer;
    int requiredGems;

    // All listed amounts are missing, and must be red even if the player has more money than the missing amount.
    BuyRequirementsPopup() : base(GUIUtils.GetColor(GUIUtils.Colors.unavailbledOrange)) =>
        offer = new(this, messageText) { Watched = OnAdResultListener };

    public new static SceneObject Build()
    {
        var popup = new BuyRequirementsPopup();
        return PopupFrame.Build(popup, popup.titleText, popup.Message(), popup.Costs(), popup.Time(),
            PopupFrame.Buttons(
                popup.offer.BuildButton(),
                Kit.Button("green", popup.acceptButtonText, popup.acceptButton = new() { IsCostly = true }, 300)),
            PopupFrame.CloseButton(popup.cancelButton = new()),
            popup.offer.BuildOverlay());
    }

    public override void Open(object? data)
    {
        base.Open(data);
        List<Requirement> needs = [.. requirements.Where(need => !need.enough)];
        requirements = [.. needs.Select(need => need.missing)];
        // The list shows how many items the player has and how many are needed. For money it shows only the missing amount.
        list.data = [.. needs.Zip(requirements, (need, missing) => need.product.type == Resource.Type.money ? missing : need)];
        requiredGems = GetRequieredGems();
        // Without the sentence, the time could look like the length of the video, or like waiting time that the gems also pay for.
        timeText.SetText(true, "gem_use_time_info", Toolbox.ConvertToTimeFormat(seconds));
        offer.Offer(requiredGems);
        acceptButtonText.SetText(true, buttonString, Kit.Number(requiredGems));
    }

    public int GetRequieredGems() => requirements.Sum(requirement => requirement.ToGems());

    protected override void AcceptButton_clicked()
    {
        if (!_purchaseManager.TryToConsumeGem(requiredGems, Player.ResourceUpdateEvent.BuyRequirements, ""))
            // The player has too few gems, so the call above has opened the store.
            return;
        Give("");
        AcceptAndClose(requiredGems);
    }

    void OnAdResultListener()
    {
        Give("ad");
        AnswerAndClose(() => CallTapsellAcceptEvent(requiredGems));
        _player.UpdateMoneyGUI(true);
        _player.UpdateResourceGUI(true);
    }

    void Give(string reasonId)
    {
        foreach (var requirement in requirements)
            _player.AddResourceGainedWithGem(requirement, Player.ResourceUpdateEvent.BuyRequirements, reasonId);
    }
}
