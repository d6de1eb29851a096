namespace Pellorin.Map;

/// <summary>Displays the trade ship, which sounds its horn when it sets off for the harbor.</summary>
public sealed class HarborShipDecorator : ShipDecorator
{
    protected override void ShipElement_StateChangeHandler(ShipElement sender, ShipEvents.ShipElementStateChangeArgs args)
    {
        base.ShipElement_StateChangeHandler(sender, args);
        if (args.newState == ShipElement.AnimationState.open)
            _soundManager.Play("ship-horn-high-pitch", ResourceManager.AudioType.mapElements, 0.8f, stopOtherSounds: true, normalize: true);
    }
}
