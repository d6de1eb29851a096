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
        SceneObject.Active = false;
        _coopManager.OnCoopElementAnimationState += state => SceneObject.Active = state == ShipElement.AnimationState.open;
        return base.OnLoaderKilled();
    }
}
