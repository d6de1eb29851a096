using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Map;

namespace Pellorin.Social;

/// <summary>The cooperative event of the tribe.</summary>
public sealed class CoopManager : LoadingStateHandler
{
    public static CoopManager? instance => Single<CoopManager>.Instance;

    /// <summary>The portal of the tribes' ship opens or closes.</summary>
    public event Action<ShipElement.AnimationState>? OnCoopElementAnimationState;

    public ShipElement.AnimationState portalState
    {
        get;
        set
        {
            field = value;
            OnCoopElementAnimationState.Raise(handler => handler(value));
        }
    } = ShipElement.AnimationState.none;
}
