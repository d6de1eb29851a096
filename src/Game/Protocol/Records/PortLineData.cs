namespace Pellorin.Protocol;

/// <summary>A line of the caravansary, with one caravan.</summary>
public partial class PortLineData : Record
{
    [Required(470)] public partial long Id { get; set; }
    [Required(471)] public partial int Position { get; set; } // The position in the caravansary, from 1.
    // Null in the placeholder for a locked line, which the client never sends.
    [Required(472)] public partial List<OrderData> Orders { get; set; }
    [Required(480)] public partial int ArrivalTime { get; set; }
    [Optional(481)] public partial int Deadline { get; set; }
    // The rewards already contain this factor. Above 1 for caravans with double loads.
    [Optional(482)] public partial int Multiplier { get; set; }

    /// <summary>
    /// Returns the requested goods of the caravan as text. The text stays the same if only the caravan's travel time changes.
    /// </summary>
    public string GetIdString()
    {
        var text = $"id:{Id}\nposition:{Position}\n";
        if (Orders is null)
            return text;
        var requirements = Orders.SelectMany(order => order.Requirements).OrderBy(requirement => requirement.Key);
        return text + $"requirements:{string.Join(",", requirements.Select(item => $"{item.Key}->{item.Value}"))}\n";
    }
}
