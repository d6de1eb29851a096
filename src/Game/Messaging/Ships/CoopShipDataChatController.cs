namespace Pellorin.Messaging;

/// <summary>Receives live news of what other members of the player's tribe load into the tribe ship.</summary>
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

    /// <summary>Raised when a member of the player's tribe has loaded something into the tribe ship.</summary>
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
