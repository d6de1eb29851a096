namespace Pellorin.Map;

/// <summary>The league's ship, which blows its horn when it comes.</summary>
public sealed class HarborShipDecorator : ShipDecorator
{
    protected override void ShipElement_StateChangeHandler(ShipElement sender, ShipEvents.ShipElementStateChangeArgs args)
    {
        base.ShipElement_StateChangeHandler(sender, args);
        if (args.newState == ShipElement.AnimationState.open)
            _soundManager.Play("ship-horn-high-pitch", ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: true, normalize: true);
    }
}
