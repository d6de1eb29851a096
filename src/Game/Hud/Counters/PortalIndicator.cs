using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Map;
using Pellorin.Ui;

namespace Pellorin.Hud;

/// <summary>Leads to the tribes' ship while its portal is open.</summary>
public sealed class PortalIndicator : LoadingStateHandler
{
    CoopShipElement? ship;

    public SceneObject Build() => new(nameof(PortalIndicator), new Box(72, 72), active: true)
    {
        this,
        Kit.Picture("portal"),
        new Button(() => ship.Alive()?.Select(false)),
    };

    protected override Task OnLoaderKilled()
    {
        SceneObject.Active = false;
        _coopManager.OnCoopElementAnimationState += state => SceneObject.Active = state == ShipElement.AnimationState.open;
        ship = _sceneManager.mapElements.Get<Buildings.Harbor>(MapElement.Type.harbor)?.SceneObject
            .GetInChildren<CoopShipElement>(includeInactive: true);
        return base.OnLoaderKilled();
    }
}
