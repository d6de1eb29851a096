namespace Pellorin.Social;

/// <summary>The reward for a phase in the progress of a player who was invited to the game.</summary>
/// <param name="buttonIndex">The number of the phase, from 1.</param>
/// <param name="achived">Whether the invited player has completed the phase.</param>
/// <param name="collected">Whether the current player has collected the reward.</param>
/// <param name="rewardCount">The reward in gems.</param>
public sealed record InviteePlayerButtonData(int buttonIndex, bool achived, bool collected, int rewardCount);
