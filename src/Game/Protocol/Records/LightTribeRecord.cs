namespace Pellorin.Protocol;

/// <summary>A tribe in a coop event. A whole TribeData reads as one, too.</summary>
public partial class LightTribeRecord : Record
{
    [Required(840)] public partial long Id { get; set; }
    [Required(843)] public partial string Name { get; set; }
    [Required(846)] public partial long Score { get; set; }
}
