using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Map;
using Pellorin.Ui;

namespace Pellorin.Social;

/// <summary>The cooperative event of the tribe. There is none yet.</summary>
public sealed class CoopManager : LoadingStateHandler
{
    public enum CoopState
    {
        None,
        NotEnrolled,
        WaitingForStart,
        DuringTheEvent,
        WaitingForCollectReward,
        CollectReward,
        noTribe,
        WaitingForNextCoopEvent,
    }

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

    public event Action<CoopState>? OnCoopStateChange;

    public CoopState coopState
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            OnCoopStateChange.Raise(handler => handler(value));
        }
    }

    /// <summary>An event runs in which the player takes part.</summary>
    public bool AllowedToCooperate() => false;

    public bool InRewardStates() => coopState is CoopState.WaitingForCollectReward or CoopState.CollectReward;

    /// <summary>Finds out anew how things stand.</summary>
    public void SetCoopState() => coopState = !_player.hasTribe ? CoopState.noTribe
        : _player.tribe!.tribeData!.HasEnrolledForCoop == 1 ? CoopState.WaitingForStart : CoopState.NotEnrolled;

    public void OpenProperView() => _navigator.Push(Navigator.ScreenType.coop);

    /// <summary>Begins the event, now that there is a harbor for its ship.</summary>
    public void Initialize()
    {
    }
}
