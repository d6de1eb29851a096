using static Pellorin.Social.CoopManager;

namespace Pellorin.Social;

/// <summary>The data that determines the player's state in the ship race, such as whether the player's tribe has signed up.</summary>
/// <param name="HasReward">Whether the player has not collected the reward for an earlier race yet.</param>
/// <param name="IsClosing">Whether the race is over and the server has not sent the reward yet.</param>
/// <param name="CoopId">The id of the current race, or 0 if there is none.</param>
/// <param name="HasSwitched">Whether the player has joined the tribe during the race, and so does not take part.</param>
/// <param name="Enrolled">1 if the tribe has signed up for the next race, otherwise 0.</param>
/// <param name="EndTime">The end of the race, in seconds since 1970.</param>
/// <param name="NextStart">The time at which tribes can no longer sign up and the next race starts, in seconds since 1970.</param>
public readonly record struct CoopFacts(
    bool HasReward, bool HasTribe, bool IsClosing, int CoopId, bool HasSwitched, int Enrolled, int EndTime, int NextStart)
{
    /// <summary>The player's state in the ship race, or null if the previous state stays valid.</summary>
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

    /// <summary>
    /// Returns the number of seconds until the ship race ends or, in all states except DuringTheEvent, until the next race starts.
    /// </summary>
    /// <remarks>The number is negative if the end has passed, and 0 if the player has no tribe.</remarks>
    /// <param name="now">The current time, in seconds since 1970.</param>
    public int GetTimeLeft(CoopState state, int now) =>
        state == CoopState.DuringTheEvent && CoopId != 0 ? EndTime - now
        : state == CoopState.noTribe || !HasTribe ? 0
        : NextStart - now;
}
