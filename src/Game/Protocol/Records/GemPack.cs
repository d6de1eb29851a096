namespace Pellorin.Protocol;

public partial class GemPack : Record
{
    [Required(710)] public partial string Name { get; set; }
    [Required(712)] public partial string Sku { get; set; } // The app store's id of the pack.
    [Required(713)] public partial int Quantity { get; set; } // The number of gems.
    [Required(714)] public partial int Price { get; set; }
}
