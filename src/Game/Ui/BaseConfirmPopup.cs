/*
 * Reports the player's answer to the subscribers of OnAccept or OnCancel, and whichever call comes
 * first clears both events, so callers subscribe again for each opening.
 */
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>A popup that is accepted or cancelled, once for each opening.</summary>
public class BaseConfirmPopup : BasePopup
{
    public delegate void AcceptHandler(BaseConfirmPopup sender, BasePopupArgs args);

    public delegate void CancelHandler(BaseConfirmPopup sender, BasePopupArgs args);

    public sealed record BasePopupArgs(object? data, Dictionary<string, object>? payload);

    public event AcceptHandler? OnAccept;
    public event CancelHandler? OnCancel;

    public SceneObject cancelButton { get; } = new("Cancel");

    public void CallAcceptEvent(object? data)
    {
        // The handlers are copied and cleared before the call, so a handler that triggers a cancel
        // reaches nobody, and subscriptions it adds survive.
        var handlers = OnAccept;
        (OnAccept, OnCancel) = (null, null);
        handlers?.Invoke(this, new(data, payload));
    }

    public void CallCancelEvent()
    {
        var handlers = OnCancel;
        (OnAccept, OnCancel) = (null, null);
        handlers?.Invoke(this, new(null, payload));
    }
}
