namespace Pellorin.Protocol;

/// <summary>The trade ship or the tribe ship at the harbor, which several players load together.</summary>
public partial class HarborShipData : Record
{
    [Required(220)] public partial long Id { get; set; }
    [Required(221)] public partial int Members { get; set; } // The number of players who load the ship.
    [Required(222)] public partial RankingData LeaderBoard { get; set; }
    [Required(223)] public partial int ArrivalTime { get; set; } // The start of the time for loading.
    [Required(224)] public partial int Deadline { get; set; } // The end of the time for loading.
    [Optional(225)] public partial int DestCityId { get; set; }
    [Required(226)] public partial List<ShipOrderLine> ShipOrderLines { get; set; }
    [Required(227)] public partial int LocalRank { get; set; }
    [Optional(228)] public partial bool IsCancelled { get; set; }
    [Optional(229)] public partial int ShipType { get; set; }
}
