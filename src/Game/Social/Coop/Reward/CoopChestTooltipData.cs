namespace Pellorin.Social;

/// <summary>The amounts of money in the three chests that a tribe can earn in the ship race.</summary>
public sealed class CoopChestTooltipData
{
    /// <summary>Creates the tooltip's data from the amounts of money in the bronze, silver and golden chest.</summary>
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
