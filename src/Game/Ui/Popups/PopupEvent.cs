namespace Pellorin.Ui;

/// <summary>The delegates and arguments of the events about popups.</summary>
public static class PopupEvent
{
    public delegate void PopupEventHandler(PopupManager sender, Args args);

    public delegate void PopupCloseHandler(BasePopup sender, BasePopupArgs args);

    public sealed record Args(PopupManager.PopupType type, BasePopup popup);

    public sealed record BasePopupArgs(PopupManager.PopupType type);
}
