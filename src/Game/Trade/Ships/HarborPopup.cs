/*
 * Turns the state of a harbor's ship into matching texts and buttons. Build creates the popup and
 * its view, and Open takes the harbor from the payload and subscribes to its ship. From then on a
 * state change refreshes everything, while a time change updates only the countdown and the gem
 * price. Answering locks the buttons, and the next refresh unlocks them. Closed ends the
 * subscriptions that Open began.
 */
using ShipEvents = Pellorin.Messaging.ShipEvents;
using State = Pellorin.Trade.Ship.State;

namespace Pellorin.Trade;

/// <summary>A popup that tells the player why the trade ship cannot be loaded: it has not arrived yet, has left, or was canceled.</summary>
public sealed class HarborPopup : BaseConfirmPopup
{
    /// <summary>The minimum height of the popup in design units. Long texts make it higher.</summary>
    const float Height = 300;

    /// <summary>
    /// Replaces Height as the minimum while the state is shipDeadlinePassed.
    /// </summary>
    const float HeightAfterDeparture = 380;

    readonly TextLocalization reachTimeText = new(), reachGemText = new();
    readonly Button finishReachButton = new(), cancelConfirmBtn = new();
    readonly MinimumHeight height = new(Height);
    /// <summary>
    /// Build assigns these, not the constructor, so RefreshElements works only on a popup that
    /// Build has made.
    /// </summary>
    SceneObject finishReach = null!, reachGemIcon = null!, accept = null!, cancel = null!, cancelConfirm = null!, enrollmentText = null!,
        arrivalTimeText = null!, canceledTxtGobj = null!;
    Harbor? harbor;
    /// <summary>
    /// The price from the latest countdown update. Zero or less means that finishing the wait is
    /// free.
    /// </summary>
    int skipTimeGems;

    public static SceneObject Build()
    {
        var popup = new HarborPopup();
        var view = PopupFrame.Build(popup, new("harbor"),
            Kit.Paragraph(popup.reachTimeText),
            popup.enrollmentText = Kit.Paragraph(new("harbor_enrollment_text")),
            popup.arrivalTimeText = Kit.Paragraph(new("harbor_ship_has_left")),
            popup.canceledTxtGobj = Kit.Paragraph(new("harbor_ship_is_canceled")),
            PopupFrame.Buttons(
                popup.cancel = Kit.Button("red", new("no_button"), popup.cancelButton = new()),
                popup.accept = Kit.Button("green", new("yes_button"), popup.acceptButton = new()),
                popup.finishReach = Kit.PriceButton("green", null, popup.reachGemText, popup.finishReachButton, 240),
                popup.cancelConfirm = Kit.Button("green", new("ok_button"), popup.cancelConfirmBtn)));
        // The lookup depends on the name of the icon inside the price button. The icon is kept
        // because it disappears when the price is zero.
        popup.reachGemIcon = popup.finishReach.Find("gem")!;
        popup.content!.Add(popup.height);
        popup.content.Get<Column>()!.Align = Anchor.Center;
        return view;
    }

    public override void Open(object? data)
    {
        base.Open(data);
        harbor = payload?.GetValueOrDefault("harbor") as Harbor;
        // Without a harbor in the payload nothing is subscribed or refreshed, so RefreshElements
        // can rely on the harbor being set.
        if (harbor is not { harborShip: var ship })
            return;
        ship.ShipStateChange += HarborShip_StateChangeHandler;
        ship.TimeChange += HarborShip_TimeChangeHandler;
        RefreshElements();
    }

    public override void Closed()
    {
        // Without this, the ship would go on updating a closed popup, and opening it again for the
        // same ship would run each handler twice.
        harbor?.harborShip.ShipStateChange -= HarborShip_StateChangeHandler;
        harbor?.harborShip.TimeChange -= HarborShip_TimeChangeHandler;
        base.Closed();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        finishReachButton.Clicked += GoingFinishReachButton_ClickHandler;
        cancelConfirmBtn.Clicked += cancelConfirmButton_Clicked;
    }

    /// <summary>Disables the popup's buttons when the player wants to take part in loading the trade ship.</summary>
    /// <remarks>The player is not enrolled, because no server currently offers the trade ship.</remarks>
    protected override void AcceptButton_clicked() => EnableButtons(false);

    protected override void CancelButton_clicked()
    {
        base.CancelButton_clicked();
        harbor?.DeSelect();
    }

    protected override void OverlayClicked()
    {
        base.OverlayClicked();
        harbor?.DeSelect();
    }

    /// <summary>
    /// While noShipWaiting, the countdown, the price button and the cancel button appear. Both
    /// noShipCanEnroll and shipDeadlinePassed show their own text with accept and cancel, and
    /// shipIsCanceled shows its text with a single confirming button. Any other state hides all of
    /// these.
    /// </summary>
    void RefreshElements()
    {
        EnableButtons(true);
        var state = harbor!.harborShip.state;
        reachTimeText.SceneObject.Active = finishReach.Active = state == State.noShipWaiting;
        enrollmentText.Active = state == State.noShipCanEnroll;
        accept.Active = state is State.noShipCanEnroll or State.shipDeadlinePassed;
        cancel.Active = accept.Active || state == State.noShipWaiting;
        arrivalTimeText.Active = state == State.shipDeadlinePassed;
        canceledTxtGobj.Active = cancelConfirm.Active = state == State.shipIsCanceled;
        height.Height = state == State.shipDeadlinePassed ? HeightAfterDeparture : Height;
        // Fills in the time and price at once instead of leaving them empty or outdated until the
        // next time event.
        if (state == State.noShipWaiting)
            GoingTimeChanged(harbor.harborShip.countdown_remaining);
    }

    void GoingTimeChanged(int remaining)
    {
        reachTimeText.SetText(true, "harbor_reach_time", Toolbox.ConvertToTimeFormat(remaining));
        skipTimeGems = _scriptEngine.EvaluateFormula("time_to_gems", ("t", remaining)).AsInt;
        reachGemIcon.Active = skipTimeGems > 0;
        // The first argument tells whether the text is a key to translate. At 0 gems the key
        // "free" is passed with true and the icon is hidden; at 5 gems the formatted number is
        // passed with false.
        reachGemText.SetText(skipTimeGems < 1, skipTimeGems < 1 ? "free" : Kit.Times(skipTimeGems));
    }

    void EnableButtons(bool value)
    {
        foreach (var button in (Button[])[acceptButton!, cancelButton!, finishReachButton, cancelConfirmBtn])
            button.Interactable = value;
        // Unlocking never makes the overlay clickable in a popup that was opened with
        // overlayEnabled off.
        overlay!.Interactable = value && overlayEnabled;
    }

    void GoingFinishReachButton_ClickHandler()
    {
        if (skipTimeGems <= 0)
        {
            EnableButtons(false);
            return;
        }
        // The amount is fixed at the click. The countdown may go on changing the price on the
        // button behind, but not the one in this question.
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.consumeGem, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["gemCount"] = skipTimeGems,
            ["title"] = "harbor_call_message",
        });
        // Locks the buttons of the harbor popup, not of the new one, and only on acceptance, so a
        // player who declines can still choose.
        popup.OnAccept += (_, _) => EnableButtons(false);
    }

    void cancelConfirmButton_Clicked()
    {
        // Locking first keeps a second click from sending the confirmation twice.
        EnableButtons(false);
        _networkManager.Tell("OnHarborCancelConfirmed", [("buildingId", harbor?.id ?? 0)], instant: true);
    }

    void HarborShip_StateChangeHandler(Ship sender, ShipEvents.ShipStateChangeArgs args) => RefreshElements();

    void HarborShip_TimeChangeHandler(Ship sender, ShipEvents.ShipTimeChangeArgs args)
    {
        // In other states the countdown and the price are hidden, so their time events are
        // ignored.
        if (args.state == State.noShipWaiting)
            GoingTimeChanged(args.countdownRemaining);
    }
}
