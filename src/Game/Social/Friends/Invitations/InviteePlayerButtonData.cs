namespace Pellorin.Social;

/// <summary>The reward of a phase.</summary>
/// <param name="buttonIndex">The phase, from 1.</param>
/// <param name="achived">The invited player is that far.</param>
/// <param name="collected">The player has it.</param>
/// <param name="rewardCount">In gems.</param>
public sealed record InviteePlayerButtonData(int buttonIndex, bool achived, bool collected, int rewardCount);
