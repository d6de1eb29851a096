namespace Pellorin.Protocol;

/// <summary>A temporary discount on an item of the store.</summary>
public partial class ShopReductionData : Record
{
    [Required(720)] public partial string Sku { get; set; }
    [Required(721)] public partial int StartTime { get; set; }
    [Required(722)] public partial int EndTime { get; set; }
    [Required(723)] public partial int Percent { get; set; }
}
