namespace Pellorin.Map;

/// <summary>The tribe's ship. It moves for those whom the event is open to.</summary>
public sealed class CoopShipDecorator : ShipDecorator
{
    protected override void ShipElement_StateChangeHandler(ShipElement sender, ShipEvents.ShipElementStateChangeArgs args)
    {
        if (_player.level >= Coop.GetUnlockLevel())
            base.ShipElement_StateChangeHandler(sender, args);
    }
}
