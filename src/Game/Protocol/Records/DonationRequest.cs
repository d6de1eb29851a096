namespace Pellorin.Protocol;

/// <summary>
/// A player's request for items from the other members of the tribe, with the number of items that they have donated so far.
/// </summary>
public partial class DonationRequest : Record
{
    [Optional(870)] public partial long Id { get; set; } // Not set in a new request.
    [Required(871)] public partial int Product { get; set; } // A value of Resource.Type.
    [Required(872)] public partial int CurrentValue { get; set; } // The number of donated items.
    [Required(873)] public partial int MaxValue { get; set; } // The number of requested items.
    [Required(874)] public partial int CreatedAt { get; set; }
    [Optional(875)] public partial int CollectedAt { get; set; }
    [Optional(877)] public partial bool IsCollected { get; set; }
    [Required(876)] public partial PlayerRecord Owner { get; set; }
}
