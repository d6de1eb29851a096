namespace Pellorin.Social;

/// <summary>Brings the tribe's ship to the pier, and shows it to the player when it has been chosen.</summary>
public sealed class CoopShipMovementManager() : ShipMovementManager("CoopShipPrefab")
{
    public static CoopShipMovementManager? instance => Single<CoopShipMovementManager>.Instance;

    public void CameraMoveToCurrentShipPosition()
    {
        if (CurrentShip?.SceneObject.Get<ShipDecorator>() is { } ship)
            _cameraPan.Moveto(ship.Berth, Vector2.Zero);
    }

    protected override void AddListeners()
    {
        ShipDecorator.OwnerListenerAdded += ShipDecorator_OwnerListenerAddedHandler;
        CoopEventView.GoToShipButtonClicked += CoopEventView_GoToShipButtonClickedHandler;
        _coopManager.OnNewShipChoosed += CoopManager_OnNewShipChoosedHandler;
        _tribeChatController.ShipChooseToastClicked += Instance_ShipChooseToastClickedHandler;
    }

    protected override void OnDestroyed()
    {
        ShipDecorator.OwnerListenerAdded -= ShipDecorator_OwnerListenerAddedHandler;
        CoopEventView.GoToShipButtonClicked -= CoopEventView_GoToShipButtonClickedHandler;
    }

    /// <summary>Only now can it sail. It may have been called before that.</summary>
    void ShipDecorator_OwnerListenerAddedHandler(ShipDecorator sender)
    {
        if (sender.shipElement == CurrentShip && _coopManager.portalState == ShipElement.AnimationState.open)
            CurrentShip.ChangeState(ShipElement.AnimationState.open);
    }

    void CoopEventView_GoToShipButtonClickedHandler(CoopEventView sender) => CameraMoveToCurrentShipPosition();

    void Instance_ShipChooseToastClickedHandler(TribeChatController sender) => CameraMoveToCurrentShipPosition();

    /// <summary>Whoever is just placing a building is left alone.</summary>
    void CoopManager_OnNewShipChoosedHandler()
    {
        if (TileTouchHandler.PREVIEWED_ELEMENT != null)
            return;
        if (_navigator.Peek() != null)
            _navigator.Pop(quick: false);
        CameraMoveToCurrentShipPosition();
    }
}
