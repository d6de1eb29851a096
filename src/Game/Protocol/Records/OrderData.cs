namespace Pellorin.Protocol;

/// <summary>One order of a customer or of a caravan line.</summary>
public partial class OrderData : Record
{
    [Required(400)] public partial int Index { get; set; } // Its place among the customers' orders or in its line.
    [Required(401)] public partial int Money { get; set; }
    [Required(402)] public partial int Xp { get; set; }
    [Required(403)] public partial Dictionary<int, int> Requirements { get; set; } // Resource.Type to count.
    // End of the waiting time; the largest number marks an order that the player deleted.
    [Optional(450)] public partial int FinishTime { get; set; }
    [Optional(451)] public partial Dictionary<int, int>? Reward { get; set; } // Resource.Type to count.
    [Optional(452)] public partial long Id { get; set; }
    [Optional(453)] public partial bool Accomplished { get; set; } // Caravan lines: the order is filled.
}
