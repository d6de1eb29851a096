namespace Pellorin.Protocol;

/// <summary>A ship at the harbor that several players load together: the trade ship, or the ship of the player's tribe.</summary>
public partial class HarborShipData : Record
{
    [Required(220)] public partial long Id { get; set; }
    [Required(221)] public partial int Members { get; set; } // The number of players who load the ship.
    [Required(222)] public partial RankingData LeaderBoard { get; set; }
    [Required(223)] public partial int ArrivalTime { get; set; } // The time from which players can load the ship.
    [Required(224)] public partial int Deadline { get; set; } // The time until which players can load the ship.
    [Optional(225)] public partial int DestCityId { get; set; }
    [Required(226)] public partial List<ShipOrderLine> ShipOrderLines { get; set; }
    [Required(227)] public partial int LocalRank { get; set; }
    [Optional(228)] public partial bool IsCancelled { get; set; }
    [Optional(229)] public partial int ShipType { get; set; }
}
