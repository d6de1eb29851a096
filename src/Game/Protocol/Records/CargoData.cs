namespace Pellorin.Protocol;

/// <summary>The ports after the reward of a ship was collected.</summary>
public partial class CargoData : Record
{
    [Required(930)] public partial bool Success { get; set; }
    [Required(931)] public partial List<PortData> Ports { get; set; }
}
