namespace Pellorin.Protocol;

/// <summary>A price reduction of one store item.</summary>
public partial class ShopReductionData : Record
{
    [Required(720)] public partial string Sku { get; set; }
    [Required(721)] public partial int StartTime { get; set; }
    [Required(722)] public partial int EndTime { get; set; }
    [Required(723)] public partial int Percent { get; set; }
}
