namespace Pellorin.Messaging;

/// <summary>Receives the current load of the tribe ship whenever a member of the player's tribe has loaded something.</summary>
public sealed class CoopShipDataChatController : ShipDataChatController, IChatWatchdogProvider
{
    readonly CoopShip ship;

    public CoopShipDataChatController(CoopShip ship)
    {
        this.ship = ship;
        chatType = ChatWatchdogHandler.SubChannelType.ShipData;
        Subscribe();
        ship.DataUpdate += _ => UpdateChatState();
        Player.instance!.tribe!.DataChanged += _ => UpdateChatState();
        UpdateChatState();
    }

    /// <summary>
    /// Raised when the server has sent the current load of the tribe ship, for example after a tribe member has loaded something.
    /// </summary>
    /// <remarks>The event is static, so each subscriber must unsubscribe when its session ends.</remarks>
    public static event EventHandler<ChatEvent.ShipDataArgs>? OnShipPortDataReceived;

    public bool HaveCoopShip() => Player.instance!.hasTribe && ship.shipData is { Id: not 0 };

    public void OnShipDataReceived(ChatEvent.ShipDataArgs args)
    {
        if (HaveCoopShip() && args.portdata.CoopShipData?.Id == ship.shipData!.Id)
            OnShipPortDataReceived.Raise(handler => handler(this, args));
    }

    void UpdateChatState() => SwitchTopic(HaveCoopShip() ? ship.shipData!.Id : 0).LogFailure(this);
}
