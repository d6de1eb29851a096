namespace Pellorin.Protocol;

/// <summary>One caravan line of the caravansary.</summary>
public partial class PortLineData : Record
{
    [Required(470)] public partial long Id { get; set; }
    [Required(471)] public partial int Position { get; set; } // Counted from 1.
    // Null in the placeholder of a locked line, which never travels.
    [Required(472)] public partial List<OrderData> Orders { get; set; }
    [Required(480)] public partial int ArrivalTime { get; set; }
    [Optional(481)] public partial int Deadline { get; set; }
    [Optional(482)] public partial int Multiplier { get; set; } // Boosts the orders' rewards when above 1.

    /// <summary>The line's content as a text: a line whose caravan only moved in time keeps it.</summary>
    public string GetIdString()
    {
        var text = $"id:{Id}\nposition:{Position}\n";
        if (Orders is null)
            return text;
        var requirements = Orders.SelectMany(order => order.Requirements).OrderBy(requirement => requirement.Key);
        return text + $"requirements:{string.Join(",", requirements.Select(item => $"{item.Key}->{item.Value}"))}\n";
    }
}
