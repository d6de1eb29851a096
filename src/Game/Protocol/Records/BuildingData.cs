namespace Pellorin.Protocol;

/// <summary>One element on the tile map.</summary>
public partial class BuildingData : Record
{
    [Required(100)] public partial int Id { get; set; } // Negative while the server does not know the element.
    [Required(101)] public partial int Type { get; set; } // MapElement.Type
    [Required(102)] public partial int Status { get; set; } // Building.State
    [Required(103)] public partial int X { get; set; }
    [Required(104)] public partial int Y { get; set; }
    [Optional(150)] public partial int Level { get; set; }
    [Optional(151)] public partial int Variant { get; set; }
    [Optional(152)] public partial int FinishTime { get; set; } // Of the running construction or upgrade.
    [Optional(153)] public partial int InteractCount { get; set; } // Counts towards the interaction checkpoints.
    [Optional(154)] public partial int StartTime { get; set; }
}
