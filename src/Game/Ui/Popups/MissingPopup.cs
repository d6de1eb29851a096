namespace Pellorin.Ui;

/// <summary>
/// An invisible substitute for popups that the game cannot build. It cancels itself at once, so that the caller does not wait forever for
/// an answer.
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
