namespace Pellorin.Protocol;

/// <summary>One port building: the caravansary with its lines, or the harbor with its ships.</summary>
public partial class PortData : Record
{
    [Required(210)] public partial BuildingData BaseData { get; set; }
    [Optional(211)] public partial List<PortLineData>? Lines { get; set; } // The caravansary's.
    [Optional(212)] public partial HarborShipData? HarborData { get; set; } // Absent while the player is on no ship.
    [Optional(213)] public partial int NextHarborEnrollAt { get; set; }
    [Optional(214)] public partial HarborShipData? CoopShipData { get; set; } // The tribe's ship.
}
