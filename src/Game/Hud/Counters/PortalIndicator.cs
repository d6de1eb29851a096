namespace Pellorin.Hud;

/// <summary>
/// The button that opens the screen of the tribe ship, which arrives through a portal and is loaded by the members of a tribe.
/// </summary>
/// <remarks>The button is visible only while the ship's portal is open.</remarks>
public sealed class PortalIndicator : LoadingStateHandler
{
    public SceneObject Build() => new(nameof(PortalIndicator), new Box(72, 72), active: true)
    {
        this,
        Kit.Picture("portal"),
        // Without the ship, players would mistake the portal for a wheel of fortune.
        new SceneObject("Ship", Box.Fill(8)) { new Picture(Kit.Sprite("ship-icon")) { PreservesAspect = true, CatchesTouches = false } },
        new Button(() => CoopShipMovementManager.instance?.CurrentShip?.Select(false)),
    };

    protected override Task OnLoaderKilled()
    {
        Show(_coopManager.portalState); // The ship's portal may already be open. In that case, no event follows that would show the button.
        _coopManager.OnCoopElementAnimationState += Show;
        return base.OnLoaderKilled();
    }

    void Show(ShipElement.AnimationState portal) => SceneObject.Active = portal == ShipElement.AnimationState.open;
}
