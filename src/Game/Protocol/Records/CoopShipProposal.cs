namespace Pellorin.Protocol;

/// <summary>A ship that a tribe can choose in a coop event.</summary>
public partial class CoopShipProposal : Record
{
    [Required(871)] public partial long Id { get; set; }
    [Required(872)] public partial Dictionary<int, int> Products { get; set; } // What it wants: Resource.Type to count.
    [Required(873)] public partial long FinishScore { get; set; } // What the ship is worth.
    [Optional(874)] public partial int AssignedToTribeId { get; set; }
    [Optional(875)] public partial long GainedScore { get; set; } // So far.
}
