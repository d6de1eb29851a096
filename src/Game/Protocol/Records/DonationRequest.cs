namespace Pellorin.Protocol;

/// <summary>A tribe member's request for items, and its progress.</summary>
public partial class DonationRequest : Record
{
    [Optional(870)] public partial long Id { get; set; } // Absent in a new request.
    [Required(871)] public partial int Product { get; set; } // Resource.Type
    [Required(872)] public partial int CurrentValue { get; set; } // Donated so far.
    [Required(873)] public partial int MaxValue { get; set; } // Asked for.
    [Required(874)] public partial int CreatedAt { get; set; }
    [Optional(875)] public partial int CollectedAt { get; set; }
    [Optional(877)] public partial bool IsCollected { get; set; }
    [Required(876)] public partial PlayerRecord Owner { get; set; }
}
