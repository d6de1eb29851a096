namespace Pellorin.Social;

/// <summary>The score of a tribe in the ship race, and the scores at which it earns chests.</summary>
/// <param name="maxScore">The score at the end of the progress bar.</param>
public sealed record CoopRewardProgressbarData(int currentScore, int maxScore, List<int> chestScores);
