namespace Pellorin.Protocol;

/// <summary>The players that a search has found.</summary>
public partial class PlayerRecordList : Record
{
    [Required(130)] public partial List<PlayerRecord> Players { get; set; }
}
