namespace Pellorin.Protocol;

/// <summary>An offer of the trader, who sells items in the trade center, as the client saves it on this device.</summary>
public partial class OfferData : Record
{
    [Required(810)] public partial long Id { get; set; }
    [Optional(811)] public partial long OwnerId { get; set; } // A value of StorePack.Type.
    [Required(812)] public partial Dictionary<int, int> Products { get; set; } // Maps each Resource.Type to its amount.
    [Required(813)] public partial KeyValue Cost { get; set; }
    [Required(814)] public partial int StartTime { get; set; }
    [Required(815)] public partial bool Accepted { get; set; }
    [Required(816)] public partial bool Collected { get; set; }
    [Optional(817)] public partial string? Acceptor { get; set; } // The key of the store pack that the offer contains.
}
