namespace Pellorin.Social;

/// <summary>Declares the delegates for the events with which the tribe's chat reports news of the ship race.</summary>
public static class TribeEvents
{
    public delegate void ShipChooseToastClickedHandler(TribeChatController sender);

    public delegate void OnCoopEventStartedNotificationReceivedHandler(TribeChatController sender);

    public delegate void OnCoopEventEndedNotificationReceivedHandler(TribeChatController sender);

    public delegate void OnCoopEventClosingNotificationReceivedHandler(TribeChatController sender);
}
