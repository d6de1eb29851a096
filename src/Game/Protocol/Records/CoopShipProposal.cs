namespace Pellorin.Protocol;

/// <summary>A ship that the members of a tribe can choose to load in a ship race between tribes.</summary>
public partial class CoopShipProposal : Record
{
    [Required(871)] public partial long Id { get; set; }
    // Maps the Resource.Type of each product to load to its amount.
    [Required(872)] public partial Dictionary<int, int> Products { get; set; }
    [Required(873)] public partial long FinishScore { get; set; } // The score for a fully loaded ship.
    [Optional(874)] public partial int AssignedToTribeId { get; set; }
    [Optional(875)] public partial long GainedScore { get; set; } // The score that the tribe has earned with the ship so far.
}
