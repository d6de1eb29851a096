namespace Pellorin.Map;

/// <summary>Displays the tribe ship, which the members of a tribe load together during a ship race.</summary>
/// <remarks>The ship arrives only for players whose level is high enough for the race.</remarks>
public sealed class CoopShipDecorator : ShipDecorator
{
    protected override void ShipElement_StateChangeHandler(ShipElement sender, ShipEvents.ShipElementStateChangeArgs args)
    {
        if (_player.level >= Coop.GetUnlockLevel())
            base.ShipElement_StateChangeHandler(sender, args);
    }
}
