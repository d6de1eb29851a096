namespace Pellorin.Social;

/// <param name="currentScore">Of the tribe.</param>
/// <param name="maxScore">At the bar's end.</param>
/// <param name="chestScores">From which score on there is each chest.</param>
public sealed record CoopRewardProgressbarData(int currentScore, int maxScore, List<int> chestScores);
