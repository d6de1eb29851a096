namespace Pellorin.Protocol;

/// <summary>A ship that a tribe can choose to load in the tribe race.</summary>
public partial class CoopShipProposal : Record
{
    [Required(871)] public partial long Id { get; set; }
    [Required(872)] public partial Dictionary<int, int> Products { get; set; } // The products to load: Resource.Type to amount.
    [Required(873)] public partial long FinishScore { get; set; } // The score for a fully loaded ship.
    [Optional(874)] public partial int AssignedToTribeId { get; set; }
    [Optional(875)] public partial long GainedScore { get; set; } // The score that the tribe has earned with the ship so far.
}
