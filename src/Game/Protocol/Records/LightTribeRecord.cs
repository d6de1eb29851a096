namespace Pellorin.Protocol;

/// <summary>The name and score of a tribe that takes part in a ship race between tribes.</summary>
/// <remarks>The data of a complete <see cref="TribeData"/> can also be read as this record.</remarks>
public partial class LightTribeRecord : Record
{
    [Required(840)] public partial long Id { get; set; }
    [Required(843)] public partial string Name { get; set; }
    [Required(846)] public partial long Score { get; set; }
}
