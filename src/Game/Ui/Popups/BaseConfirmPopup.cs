namespace Pellorin.Ui;

/// <summary>The base class of popups that the player accepts or cancels.</summary>
/// <remarks>Each time such a popup opens, it takes only one answer.</remarks>
public class BaseConfirmPopup : BasePopup
{
    public delegate void AcceptHandler(BaseConfirmPopup sender, BasePopupArgs args);

    public delegate void CancelHandler(BaseConfirmPopup sender, BasePopupArgs args);

    /// <summary>The arguments of the events that a popup raises when the player accepts or cancels it.</summary>
    /// <param name="data">What the player accepted, such as the number of gems paid.</param>
    /// <param name="payload">The data that the caller attached to the popup.</param>
    public sealed record BasePopupArgs(object? data, Dictionary<string, object>? payload)
    {
        /// <summary>The number of gems that an advert video paid for the player, or 0 if the player watched no video.</summary>
        public int VideoGems => payload?.GetValueOrDefault(videoGemsGained) as int? ?? 0;

        /// <summary>The number of gems that the player paid, or 0 if the player watched an advert video instead.</summary>
        public int Gems => VideoGems > 0 ? 0 : data as int? ?? 0;
    }

    /// <summary>The payload key for the number of gems that an advert video paid for the player.</summary>
    const string videoGemsGained = "videoGemsGained";

    bool isAnswered;

    /// <summary>Whether this popup is in front of all other open popups.</summary>
    /// <remarks>Popups that are playing their closing animation are ignored.</remarks>
    bool IsOnTop => _popupManager.openPopups.FindLast(static popup => !popup.isClosing) == this;

    public event AcceptHandler? OnAccept;
    public event CancelHandler? OnCancel;

    public Button? acceptButton { get; set; }
    public Button? cancelButton { get; set; }

    protected override void OnStarted()
    {
        if (acceptButton != null)
        {
            acceptButton.Clicked += () => Answer(AcceptButton_clicked);
            GUIUtils.buttonInteractionSetter.SetTaggedButtonsUnlockable(true);
        }
        if (cancelButton != null)
            cancelButton.Clicked += () => Answer(CancelButton_clicked);
        // Hidden text fields are included, because the popup may show them the next time it opens.
        foreach (var field in SceneObject.GetAllInChildren<TextInput>(includeInactive: true))
        {
            // A click beside the popup's only text field ends the input. The field then gets the focus back, so that the player can
            // continue typing or correct a rejected text.
            field.Ended += _ => Delay(FocusOnlyField, 0);
            field.Entered += () =>
            {
                if (IsOnTop)
                    acceptButton?.Click();
            };
        }
    }

    public override void Open(object? data)
    {
        // If the player paid by watching a video the last time, the gems of that video must not pay for this popup as well.
        if (payload?.ContainsKey(videoGemsGained) == true)
            payload = payload.Where(pair => pair.Key != videoGemsGained).ToDictionary();
        base.Open(data);
        // The previous caller may have hidden the cancel button for a question that could not be canceled.
        cancelButton?.SceneObject.Active = true;
        isAnswered = false;
        (OnAccept, OnCancel) = (null, null);
        // The text field can take the focus only after the popup has become visible.
        Delay(FocusOnlyField, 0);
    }

    /// <summary>Gives the keyboard focus to the popup's text field if the popup has exactly one.</summary>
    /// <remarks>The player can then type without clicking the field first.</remarks>
    protected void FocusOnlyField()
    {
        if (IsOnTop && SceneObject.GetAllInChildren<TextInput>().Where(field => field.IsActive).ToArray() is [var only])
            only.Focus();
    }

    protected virtual void AcceptButton_clicked() => AnswerAndClose(() => CallAcceptEvent(null));

    protected virtual void CancelButton_clicked() => AnswerAndClose(CallCancelEvent);

    protected override void OverlayClicked() => AnswerAndClose(CallCancelEvent);

    /// <summary>Raises the accept event with the given data, but does not close the popup.</summary>
    public void CallAcceptEvent(object? data)
    {
        isAnswered = true;
        var (handlers, args) = (OnAccept, new BasePopupArgs(data, payload));
        // Clear the handlers first, because a handler may open this popup again and subscribe to its events.
        (OnAccept, OnCancel) = (null, null);
        handlers.Raise(handler => handler(this, args));
    }

    /// <summary>
    /// Accepts the popup after the player has watched an advert video, from any advert network, instead of paying the price in gems.
    /// </summary>
    /// <param name="data">The number of gems that the video paid.</param>
    public void CallTapsellAcceptEvent(object? data)
    {
        (payload ??= [])[videoGemsGained] = data ?? 0;
        CallAcceptEvent(0);
    }

    /// <summary>Lets the player answer again after an answer that did not close the popup, such as a wrong password.</summary>
    protected void AllowAnotherAnswer() => isAnswered = false;

    public void CallCancelEvent()
    {
        isAnswered = true;
        var (handlers, args) = (OnCancel, new BasePopupArgs(null, payload));
        (OnAccept, OnCancel) = (null, null);
        handlers.Raise(handler => handler(this, args));
    }

    /// <summary>Runs the given click handler unless the player has already answered the popup.</summary>
    /// <remarks>Otherwise a second click while the popup closes would pay twice.</remarks>
    void Answer(Action click)
    {
        if (!isAnswered)
            click();
    }

    /// <summary>Accepts the popup and closes it.</summary>
    /// <param name="data">What the player accepted, such as the number of gems paid.</param>
    protected void AcceptAndClose(object? data) => AnswerAndClose(() => CallAcceptEvent(data));

    /// <summary>Runs the action that reports the player's answer, and then closes the popup.</summary>
    /// <remarks>The popup stays open if a handler of the answer has opened it again.</remarks>
    protected void AnswerAndClose(Action answer)
    {
        var answered = openings;
        answer();
        if (openings == answered)
            Close();
    }
}
