namespace Pellorin.Social;

/// <summary>Handlers of what the tribe's chat tells of the cooperative event.</summary>
public static class TribeEvents
{
    public delegate void ShipChooseToastClickedHandler(TribeChatController sender);

    public delegate void OnCoopEventStartedNotificationReceivedHandler(TribeChatController sender);

    public delegate void OnCoopEventEndedNotificationReceivedHandler(TribeChatController sender);

    public delegate void OnCoopEventClosingNotificationReceivedHandler(TribeChatController sender);
}
