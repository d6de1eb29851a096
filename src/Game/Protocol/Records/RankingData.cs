namespace Pellorin.Protocol;

/// <summary>A ranking of players, with the best players and those whose ranks are close to the user's rank.</summary>
/// <remarks>A player named "-" stands for an empty rank. In the ranking of tribes, each record describes a tribe instead.</remarks>
public partial class RankingData : Record
{
    [Required(500)] public partial List<PlayerRecord> TopPlayers { get; set; }
    [Required(501)] public partial List<PlayerRecord> NearPlayers { get; set; } // The players whose ranks are close to the user's rank.
}
