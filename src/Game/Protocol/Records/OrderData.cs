namespace Pellorin.Protocol;

/// <summary>The items that a customer orders, or that the player must load into a wagon of a caravan.</summary>
public partial class OrderData : Record
{
    // The customer's position at the order station, from 0, or -1 in the queue behind it. In a caravan: the number of the wagon, from 1.
    [Required(400)] public partial int Index { get; set; }
    [Required(401)] public partial int Money { get; set; }
    [Required(402)] public partial int Xp { get; set; }
    [Required(403)] public partial Dictionary<int, int> Requirements { get; set; } // Maps each Resource.Type to its amount.
    // The time from which the customer can be served, or Order.WaitsForServer until the server has sent the time of a new customer.
    [Optional(450)] public partial int FinishTime { get; set; }
    [Optional(451)] public partial Dictionary<int, int>? Reward { get; set; } // Maps each Resource.Type to its amount.
    [Optional(452)] public partial long Id { get; set; }
    [Optional(453)] public partial bool Accomplished { get; set; } // For caravans: whether the wagon is loaded.
}
