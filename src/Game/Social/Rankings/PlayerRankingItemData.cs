namespace Pellorin.Social;

/// <summary>A row of a board.</summary>
public sealed class PlayerRankingItemData(PlayerRecord baseData, RankingTab.Types type)
{
    /// <summary>Of the board that is filled now: how many take part, and how many of them win and lose.</summary>
    public static int ALL_OPPONENTS_COUNT { get; set; }

    public static int BORDER_OPPONENTS_COUNT { get; set; }

    public PlayerRecord baseData { get; } = baseData;
    public RankingTab.Types type { get; } = type;
    public bool isWinner { get; } = BORDER_OPPONENTS_COUNT >= baseData.Rank;
    public bool isLoser { get; } = ALL_OPPONENTS_COUNT - BORDER_OPPONENTS_COUNT < baseData.Rank && ALL_OPPONENTS_COUNT >= baseData.Rank;

    /// <summary>Between the best and those around the player.</summary>
    public bool IsGap => baseData is { Id: 0, Name: "" };
}
