namespace Pellorin.Hud;

/// <summary>Leads to the tribes' ship while its portal is open.</summary>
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
        Show(_coopManager.portalState); // it may be open already
        _coopManager.OnCoopElementAnimationState += Show;
        return base.OnLoaderKilled();
    }

    void Show(ShipElement.AnimationState portal) => SceneObject.Active = portal == ShipElement.AnimationState.open;
}
