namespace Pellorin.Protocol;

/// <summary>A leaderboard. A player named "-" is an empty place.</summary>
public partial class RankingData : Record
{
    [Required(500)] public partial List<PlayerRecord> TopPlayers { get; set; }
    [Required(501)] public partial List<PlayerRecord> NearPlayers { get; set; } // Around the player's own place.
}
