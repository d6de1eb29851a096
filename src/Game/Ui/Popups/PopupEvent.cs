namespace Pellorin.Ui;

/// <summary>Arguments and handlers of the popups' events.</summary>
public static class PopupEvent
{
    public delegate void PopupEventHandler(PopupManager sender, Args args);

    public delegate void PopupCloseHandler(BasePopup sender, BasePopupArgs args);

    public sealed record Args(PopupManager.PopupType type, BasePopup popup);

    public sealed record BasePopupArgs(PopupManager.PopupType type);
}
