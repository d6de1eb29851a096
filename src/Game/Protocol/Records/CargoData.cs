namespace Pellorin.Protocol;

/// <summary>
/// The server's reply when the player collects the reward of a ship, with the new state of the harbor and the caravansary.
/// </summary>
public partial class CargoData : Record
{
    [Required(930)] public partial bool Success { get; set; }
    [Required(931)] public partial List<PortData> Ports { get; set; }
}
