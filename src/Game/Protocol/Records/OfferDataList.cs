namespace Pellorin.Protocol;

/// <summary>The offers of the trader in the trade center, with the start and the end of their sale.</summary>
public partial class OfferDataList : Record
{
    [Required(818)] public partial List<OfferData> Offers { get; set; }
    [Required(819)] public partial int ArrivalTime { get; set; }
    [Required(820)] public partial int Deadline { get; set; }
}
