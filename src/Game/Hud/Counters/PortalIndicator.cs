namespace Pellorin.Hud;

/// <summary>
/// The button that opens the tribe ship, which the members of a tribe load together. Visible only while the ship's portal is open.
/// </summary>
public sealed class PortalIndicator : LoadingStateHandler
{
    public SceneObject Build() => new(nameof(PortalIndicator), new Box(72, 72), active: true)
    {
        this,
        Kit.Picture("portal"),
        new Button(() => CoopShipMovementManager.instance?.CurrentShip?.Select(false)),
    };

    protected override Task OnLoaderKilled()
    {
        Show(_coopManager.portalState); // The portal may already be open, and no event follows in that case.
        _coopManager.OnCoopElementAnimationState += Show;
        return base.OnLoaderKilled();
    }

    void Show(ShipElement.AnimationState portal) => SceneObject.Active = portal == ShipElement.AnimationState.open;
}
