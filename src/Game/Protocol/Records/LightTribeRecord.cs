namespace Pellorin.Protocol;

/// <summary>A tribe that takes part in a tribe race. A complete <see cref="TribeData"/> can also be read as this record.</summary>
public partial class LightTribeRecord : Record
{
    [Required(840)] public partial long Id { get; set; }
    [Required(843)] public partial string Name { get; set; }
    [Required(846)] public partial long Score { get; set; }
}
