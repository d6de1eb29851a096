namespace Pellorin.Protocol;

/// <summary>A list of players, such as those that a search has found, or those who like the player's city.</summary>
public partial class PlayerRecordList : Record
{
    [Required(130)] public partial List<PlayerRecord> Players { get; set; }
}
