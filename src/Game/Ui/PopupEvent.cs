namespace Pellorin.Ui;

/// <summary>Arguments and handlers of the popups' events.</summary>
public static class PopupEvent
{
    public delegate void PopupCloseHandler(BasePopup sender, BasePopupArgs args);

    public sealed record BasePopupArgs(PopupManager.PopupType type);
}
