using static Pellorin.Social.CoopManager;

namespace Pellorin.Social;

/// <summary>What the player's state in the race follows from.</summary>
/// <param name="HasReward">One that he has not collected.</param>
/// <param name="HasTribe">He is in one.</param>
/// <param name="IsClosing">The race is over, and its reward has not come yet.</param>
/// <param name="CoopId">0: no race.</param>
/// <param name="HasSwitched">He came into his tribe during the race.</param>
/// <param name="Enrolled">1 or 0, as the tribe's record says.</param>
/// <param name="EndTime">Of the race.</param>
/// <param name="NextStart">The moment at which enrolment ends and the next race begins.</param>
public readonly record struct CoopFacts(
    bool HasReward, bool HasTribe, bool IsClosing, int CoopId, bool HasSwitched, int Enrolled, int EndTime, int NextStart)
{
    /// <summary>Null: as it was.</summary>
    public CoopState? State => this switch
    {
        { HasReward: true } => CoopState.CollectReward,
        { HasTribe: false } => CoopState.noTribe,
        { IsClosing: true } => CoopState.WaitingForCollectReward,
        { CoopId: not 0, HasSwitched: true } => CoopState.WaitingForNextCoopEvent,
        { CoopId: not 0 } => CoopState.DuringTheEvent,
        { Enrolled: 1 } => CoopState.WaitingForStart,
        { Enrolled: 0 } => CoopState.NotEnrolled,
        _ => null,
    };

    /// <summary>Seconds until the state ends by itself; negative once that moment has passed.</summary>
    public int GetTimeLeft(CoopState state, int now) =>
        state == CoopState.DuringTheEvent && CoopId != 0 ? EndTime - now
        : state == CoopState.noTribe || !HasTribe ? 0
        : NextStart - now;
}
