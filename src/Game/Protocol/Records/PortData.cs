namespace Pellorin.Protocol;

/// <summary>The state of the caravansary, the building that sends caravans, or of the harbor with its ships.</summary>
public partial class PortData : Record
{
    [Required(210)] public partial BuildingData BaseData { get; set; }
    [Optional(211)] public partial List<PortLineData>? Lines { get; set; } // Only for the caravansary.
    // The trade ship. Not set while the player does not take part in loading it.
    [Optional(212)] public partial HarborShipData? HarborData { get; set; }
    [Optional(213)] public partial int NextHarborEnrollAt { get; set; }
    [Optional(214)] public partial HarborShipData? CoopShipData { get; set; } // The tribe ship.
}
