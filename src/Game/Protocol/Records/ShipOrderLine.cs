namespace Pellorin.Protocol;

/// <summary>A product that players load into a ship at the harbor, with its number of slots on the ship.</summary>
/// <remarks>Each slot takes the same number of items.</remarks>
public partial class ShipOrderLine : Record
{
    [Required(230)] public partial long Id { get; set; }
    [Required(231)] public partial string ProductType { get; set; } // The name of the product.
    // The number of items in each slot.
    [Required(232)] public partial int ProductCount { get; set; }
    [Required(233)] public partial int AvailableSlots { get; set; } // The number of slots that are not loaded yet.
    [Required(234)] public partial int TotalSlots { get; set; }
    [Optional(235)] public partial int ShipType { get; set; } // Set by the client: 0 for the trade ship, 3 for the tribe ship.
}
