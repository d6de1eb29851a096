using Pellorin.Engine;
using Pellorin.Messaging;
using Pellorin.Social;

namespace Pellorin.Map;

/// <summary>The tribe's ship. It moves for those whom the event is open to.</summary>
public sealed class CoopShipDecorator : ShipDecorator
{
    /// <summary>A ship listens now, and can be opened. It belongs to no session: whoever listens stops when he goes.</summary>
    public static event Action<CoopShipDecorator>? OwnerListenerAdded;

    protected override string Instance => "coopShip";

    protected override void AddOwnerListeners()
    {
        base.AddOwnerListeners();
        OwnerListenerAdded.Raise(handler => handler(this));
    }

    protected override void ShipElement_StateChangeHandler(ShipElement sender, ShipEvents.ShipElementStateChangeArgs args)
    {
        if (_player.level >= Coop.GetUnlockLevel())
            base.ShipElement_StateChangeHandler(sender, args);
    }
}
