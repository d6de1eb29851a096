namespace Pellorin.Map;

/// <summary>
/// Displays the tribe ship, which tribes load together in a race. The ship arrives only for players whose level is high enough for the
/// race.
/// </summary>
public sealed class CoopShipDecorator : ShipDecorator
{
    protected override void ShipElement_StateChangeHandler(ShipElement sender, ShipEvents.ShipElementStateChangeArgs args)
    {
        if (_player.level >= Coop.GetUnlockLevel())
            base.ShipElement_StateChangeHandler(sender, args);
    }
}
