namespace Pellorin.Protocol;

/// <summary>The offers of the trader, who sells items in the trade center, with the times at which the sale starts and ends.</summary>
public partial class OfferDataList : Record
{
    [Required(818)] public partial List<OfferData> Offers { get; set; }
    [Required(819)] public partial int ArrivalTime { get; set; }
    [Required(820)] public partial int Deadline { get; set; }
}
