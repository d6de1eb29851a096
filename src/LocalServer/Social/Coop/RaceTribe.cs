namespace Pellorin.LocalServer;

/// <summary>A tribe that takes part in the current ship race.</summary>
public partial class RaceTribe : Record
{
    [Required(1)] public partial int Id { get; set; }

    /// <summary>The ids of the players who were in the tribe when the race started. Players who join later do not take part.</summary>
    [Required(2)] public partial List<int> Members { get; set; }

    /// <summary>The ship that the tribe is currently loading, or null.</summary>
    [Optional(3)] public partial HarborShipData? Ship { get; set; }

    [Optional(4)] public partial int LastShoutTime { get; set; }
}
