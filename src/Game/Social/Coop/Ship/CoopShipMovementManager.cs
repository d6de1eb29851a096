namespace Pellorin.Social;

/// <summary>Moves the tribe ship to the harbor, and moves the camera to the ship when the tribe has chosen one.</summary>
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

    /// <summary>Lets the tribe ship arrive, if the portal through which it comes is already open.</summary>
    /// <remarks>The ship could not react to the opening of the portal before its view had subscribed to the ship's events.</remarks>
    void ShipDecorator_OwnerListenerAddedHandler(ShipDecorator sender)
    {
        if (sender.shipElement == CurrentShip && _coopManager.portalState == ShipElement.AnimationState.open)
            CurrentShip.ChangeState(ShipElement.AnimationState.open);
    }

    void CoopEventView_GoToShipButtonClickedHandler(CoopEventView sender) => CameraMoveToCurrentShipPosition();

    void Instance_ShipChooseToastClickedHandler(TribeChatController sender) => CameraMoveToCurrentShipPosition();

    /// <summary>Moves the camera to the ship that the tribe has just chosen.</summary>
    /// <remarks>Does nothing while the player is placing a building or dragging something over the city.</remarks>
    void CoopManager_OnNewShipChoosedHandler()
    {
        if (TileTouchHandler.PREVIEWED_ELEMENT != null || _cameraPan.isPlayerDragging)
            return;
        if (_navigator.Peek() != null)
            _navigator.Pop(quick: false);
        CameraMoveToCurrentShipPosition();
    }
}
