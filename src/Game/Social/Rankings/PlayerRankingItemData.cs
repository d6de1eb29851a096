namespace Pellorin.Social;

/// <summary>An entry in a ranking: a player or a tribe.</summary>
public sealed class PlayerRankingItemData(PlayerRecord baseData, RankingTab.Types type)
{
    /// <summary>The number of players in the ranking of a trade ship. Other rankings do not use the value.</summary>
    /// <remarks>Must be set before the ranking's entries are created, because it determines which of the players lose.</remarks>
    public static int ALL_OPPONENTS_COUNT { get; set; }

    /// <summary>The number of winners at the top of a trade ship's ranking, which is also the number of losers at its end.</summary>
    /// <remarks>Must be set before the ranking's entries are created.</remarks>
    public static int BORDER_OPPONENTS_COUNT { get; set; }

    public PlayerRecord baseData { get; } = baseData;
    public RankingTab.Types type { get; } = type;
    public bool isWinner { get; } = BORDER_OPPONENTS_COUNT >= baseData.Rank;
    public bool isLoser { get; } = ALL_OPPONENTS_COUNT - BORDER_OPPONENTS_COUNT < baseData.Rank && ALL_OPPONENTS_COUNT >= baseData.Rank;

    /// <summary>Whether this entry marks the gap between the best players and the players around the current player.</summary>
    public bool IsGap => baseData is { Id: 0, Name: "" };
}
