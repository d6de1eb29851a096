namespace Pellorin.Social;

/// <summary>The money in the three chests.</summary>
public sealed class CoopChestTooltipData
{
    /// <param name="money">From the smallest chest on.</param>
    public CoopChestTooltipData(List<int> money)
    {
        if (money is [var bronze, var silver, var golden])
            (bronzeScore, silverScore, goldenScore) = (bronze, silver, golden);
        else
            Qeltlogger.LogWarning("Chest scores is null or it's count != 3");
    }

    public int bronzeScore { get; }
    public int silverScore { get; }
    public int goldenScore { get; }
}
