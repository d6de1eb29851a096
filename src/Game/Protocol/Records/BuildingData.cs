namespace Pellorin.Protocol;

/// <summary>A building or another element on the city's map.</summary>
public partial class BuildingData : Record
{
    [Required(100)] public partial int Id { get; set; } // Negative if the client has assigned it, and not the server.
    [Required(101)] public partial int Type { get; set; } // A value of MapElement.Type.
    [Required(102)] public partial int Status { get; set; } // A value of Building.State.
    [Required(103)] public partial int X { get; set; }
    [Required(104)] public partial int Y { get; set; }
    [Optional(150)] public partial int Level { get; set; }
    [Optional(151)] public partial int Variant { get; set; }
    [Optional(152)] public partial int FinishTime { get; set; } // The end of the current construction or upgrade.
    // For animals: how often the player has collected something from them, which determines their level.
    [Optional(153)] public partial int InteractCount { get; set; }
    [Optional(154)] public partial int StartTime { get; set; }
}
