namespace Pellorin.Ui;

/// <summary>
/// An invisible replacement for a type of popup that has no template. It cancels itself at once, so that callers do not wait forever for an
/// answer.
/// </summary>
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
