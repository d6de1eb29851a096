namespace Pellorin.Protocol;

/// <summary>One cargo line of a ship: it wants TotalSlots slots, each filled with ProductCount items of one kind.</summary>
public partial class ShipOrderLine : Record
{
    [Required(230)] public partial long Id { get; set; }
    [Required(231)] public partial string ProductType { get; set; } // The item kind's name.
    [Required(232)] public partial int ProductCount { get; set; }
    [Required(233)] public partial int AvailableSlots { get; set; } // Still open.
    [Required(234)] public partial int TotalSlots { get; set; }
    [Optional(235)] public partial int ShipType { get; set; } // Set by the client: 0 harbor ship, 3 coop ship.
}
