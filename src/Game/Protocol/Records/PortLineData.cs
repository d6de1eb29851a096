namespace Pellorin.Protocol;

/// <summary>A caravan in the caravansary, with the goods that the player must load into its wagons.</summary>
public partial class PortLineData : Record
{
    [Required(470)] public partial long Id { get; set; }
    [Required(471)] public partial int Position { get; set; } // The position of the caravan in the caravansary, from 1.
    // Null if the player has not unlocked this position. The client never sends such a record.
    [Required(472)] public partial List<OrderData> Orders { get; set; }
    [Required(480)] public partial int ArrivalTime { get; set; }
    [Optional(481)] public partial int Deadline { get; set; }
    // The factor by which the caravan's rewards have already been multiplied. Above 1 for a caravan with a boost, which doubles what the
    // caravan brings back.
    [Optional(482)] public partial int Multiplier { get; set; }

    /// <summary>Returns a text that identifies the caravan by its id, its position and the goods that it needs.</summary>
    /// <remarks>The text stays the same if only the caravan's times or its multiplier change.</remarks>
    public string GetIdString()
    {
        var text = $"id:{Id}\nposition:{Position}\n";
        if (Orders is null)
            return text;
        var requirements = Orders.SelectMany(order => order.Requirements).OrderBy(requirement => requirement.Key);
        return text + $"requirements:{string.Join(",", requirements.Select(item => $"{item.Key}->{item.Value}"))}\n";
    }
}
