namespace Pellorin.Ui;

/// <summary>An invisible popup that opens in place of a popup without a template, and cancels itself at once.</summary>
/// <remarks>Otherwise callers would wait forever for an answer.</remarks>
sealed class MissingPopup : BaseConfirmPopup
{
    public override void Open(object? data)
    {
        base.Open(data);
        // Close in the next frame, because the caller subscribes to the events only after this method.
        Delay(Close, 0);
    }

    public override void Closed()
    {
        CallCancelEvent();
        base.Closed();
    }
}
