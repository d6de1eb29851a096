namespace Pellorin.Social;

/// <summary>An entry in a ranking: a player or a tribe.</summary>
public sealed class PlayerRankingItemData(PlayerRecord baseData, RankingTab.Types type)
{
    /// <summary>
    /// The number of players in the current ranking. Must be set before the ranking's entries are created, because it determines who loses.
    /// </summary>
    public static int ALL_OPPONENTS_COUNT { get; set; }

    /// <summary>
    /// The number of players at each end of the current ranking who win or lose. Must be set before the ranking's entries are created.
    /// </summary>
    public static int BORDER_OPPONENTS_COUNT { get; set; }

    public PlayerRecord baseData { get; } = baseData;
    public RankingTab.Types type { get; } = type;
    public bool isWinner { get; } = BORDER_OPPONENTS_COUNT >= baseData.Rank;
    public bool isLoser { get; } = ALL_OPPONENTS_COUNT - BORDER_OPPONENTS_COUNT < baseData.Rank && ALL_OPPONENTS_COUNT >= baseData.Rank;

    /// <summary>
    /// Whether this entry stands for the players who are left out between the best ones and those around the current player.
    /// </summary>
    public bool IsGap => baseData is { Id: 0, Name: "" };
}
