using AnimationState = Pellorin.Map.ShipElement.AnimationState;

namespace Pellorin.Trade;

/// <summary>Shows the trade ship on the map from its arrival to its departure.</summary>
/// <remarks>No server currently offers the trade ship, so the ship on the map stays hidden.</remarks>
public sealed class HarborShipMovementManager() : ShipMovementManager("HarborShipPrefab")
{
    static HarborShip? Ship => ShipScreen.harbor?.harborShip;

    protected override void AddListeners()
    {
        ShipDecorator.OwnerListenerAdded += ShipDecorator_OwnerListenerAddedHandler;
        Ship?.TimeChange += HarborShip_TimeChangeHandler;
    }

    protected override void OnDestroyed()
    {
        ShipDecorator.OwnerListenerAdded -= ShipDecorator_OwnerListenerAddedHandler;
        Ship?.TimeChange -= HarborShip_TimeChangeHandler;
    }

    /// <summary>Shows the trade ship in the harbor if it had already arrived when the game started.</summary>
    void ShipDecorator_OwnerListenerAddedHandler(ShipDecorator sender)
    {
        if (sender.shipElement != CurrentShip)
            return;
        ShipDecorator.OwnerListenerAdded -= ShipDecorator_OwnerListenerAddedHandler;
        if (Ship is { shipData: not null } ship && ship.GetCurrentState() == Trade.Ship.State.haveShipLoading)
            CurrentShip.ChangeState(AnimationState.open);
    }

    void HarborShip_TimeChangeHandler(Ship sender, ShipEvents.ShipTimeChangeArgs args)
    {
        if (args.countdownRemaining > 0)
            return;
        if (args.state == Trade.Ship.State.haveShipLoading)
            CurrentShip?.ChangeState(AnimationState.open);
        else if (CurrentShip is { state: AnimationState.open } ship)
            ship.ChangeState(AnimationState.closing);
    }
}
