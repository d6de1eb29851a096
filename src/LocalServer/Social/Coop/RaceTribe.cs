namespace Pellorin.LocalServer;

/// <summary>A tribe in the race.</summary>
public partial class RaceTribe : Record
{
    [Required(1)] public partial int Id { get; set; }

    /// <summary>Who was in it at the start. Whoever comes later has no part in it.</summary>
    [Required(2)] public partial List<int> Members { get; set; }

    /// <summary>The one that it loads now.</summary>
    [Optional(3)] public partial HarborShipData? Ship { get; set; }

    [Optional(4)] public partial int LastShoutTime { get; set; }
}
