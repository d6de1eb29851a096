namespace Pellorin.Protocol;

/// <summary>A ranking of players. A player named "-" stands for an empty rank.</summary>
public partial class RankingData : Record
{
    [Required(500)] public partial List<PlayerRecord> TopPlayers { get; set; }
    [Required(501)] public partial List<PlayerRecord> NearPlayers { get; set; } // The players with ranks close to the player's own.
}
