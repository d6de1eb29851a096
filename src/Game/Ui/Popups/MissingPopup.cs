namespace Pellorin.Ui;

/// <summary>Stands in for a kind of popup that has no template: nothing shows, and whoever waits for its answer or its end goes on.</summary>
sealed class MissingPopup : BaseConfirmPopup
{
    public override void Open(object? data)
    {
        base.Open(data);
        Delay(Close, 0); // the caller subscribes first
    }

    public override void Closed()
    {
        CallCancelEvent();
        base.Closed();
    }
}
