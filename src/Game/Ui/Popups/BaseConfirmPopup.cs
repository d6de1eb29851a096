namespace Pellorin.Ui;

/// <summary>A popup that is accepted or cancelled, once for each opening.</summary>
public class BaseConfirmPopup : BasePopup
{
    public delegate void AcceptHandler(BaseConfirmPopup sender, BasePopupArgs args);

    public delegate void CancelHandler(BaseConfirmPopup sender, BasePopupArgs args);

    /// <param name="data">What was accepted, such as the number of gems paid.</param>
    public sealed record BasePopupArgs(object? data, Dictionary<string, object>? payload)
    {
        /// <summary>The gems that a video paid in the player's place.</summary>
        public int VideoGems => payload?.GetValueOrDefault(videoGemsGained) as int? ?? 0;

        /// <summary>The gems that the player paid.</summary>
        public int Gems => VideoGems > 0 ? 0 : data as int? ?? 0;
    }

    /// <summary>In the payload: the gems that a video paid.</summary>
    const string videoGemsGained = "videoGemsGained";

    bool isAnswered;

    /// <summary>No other popup lies over what is written here.</summary>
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
        foreach (var field in SceneObject.GetAllInChildren<TextInput>(includeInactive: true)) // a dialog may show another one next time
        {
            field.Ended += _ => Delay(FocusOnlyField, 0); // a press beside it loses nothing, and what was refused can be mended at once
            field.Entered += () =>
            {
                if (IsOnTop)
                    acceptButton?.Click();
            };
        }
    }

    public override void Open(object? data)
    {
        // a payload that stays from the last opening must not pay for this one, too
        if (payload?.ContainsKey(videoGemsGained) == true)
            payload = payload.Where(pair => pair.Key != videoGemsGained).ToDictionary();
        base.Open(data);
        cancelButton?.SceneObject.Active = true; // the last question may have had no way out
        isAnswered = false;
        (OnAccept, OnCancel) = (null, null);
        Delay(FocusOnlyField, 0); // once it shows
    }

    /// <summary>Where there is one thing to write, nobody needs to click it first.</summary>
    protected void FocusOnlyField()
    {
        if (IsOnTop && SceneObject.GetAllInChildren<TextInput>().Where(field => field.IsActive).ToArray() is [var only])
            only.Focus();
    }

    protected virtual void AcceptButton_clicked() => AnswerAndClose(() => CallAcceptEvent(null));

    protected virtual void CancelButton_clicked() => AnswerAndClose(CallCancelEvent);

    protected override void OverlayClicked() => AnswerAndClose(CallCancelEvent);

    /// <summary>Does not close the popup.</summary>
    public void CallAcceptEvent(object? data)
    {
        isAnswered = true;
        var (handlers, args) = (OnAccept, new BasePopupArgs(data, payload));
        // first, since a handler may open this popup again and subscribe
        (OnAccept, OnCancel) = (null, null);
        handlers.Raise(handler => handler(this, args));
    }

    /// <summary>Accepts after a video that paid so many gems in the player's place.</summary>
    public void CallTapsellAcceptEvent(object? data)
    {
        (payload ??= [])[videoGemsGained] = data ?? 0;
        CallAcceptEvent(0);
    }

    /// <summary>The last answer did not end the popup: another one may follow.</summary>
    protected void AskAgain() => isAnswered = false;

    public void CallCancelEvent()
    {
        isAnswered = true;
        var (handlers, args) = (OnCancel, new BasePopupArgs(null, payload));
        (OnAccept, OnCancel) = (null, null);
        handlers.Raise(handler => handler(this, args));
    }

    /// <summary>One answer for each opening: a second tap while the popup closes must not pay again.</summary>
    void Answer(Action click)
    {
        if (!isAnswered)
            click();
    }

    /// <param name="data">What was accepted.</param>
    protected void AcceptAndClose(object? data) => AnswerAndClose(() => CallAcceptEvent(data));

    /// <summary>Whoever hears the answer may open the popup again: then it stays.</summary>
    protected void AnswerAndClose(Action answer)
    {
        var answered = openings;
        answer();
        if (openings == answered)
            Close();
    }
}
