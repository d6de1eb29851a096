namespace Pellorin.Protocol;

/// <summary>
/// The server's response when the player collects a ship's reward: the new state of the harbor, and of the caravansary that sends caravans.
/// </summary>
public partial class CargoData : Record
{
    [Required(930)] public partial bool Success { get; set; }
    [Required(931)] public partial List<PortData> Ports { get; set; }
}
