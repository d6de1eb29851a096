namespace Pellorin.Protocol;

/// <summary>Game events on their way to the server.</summary>
public partial class NetworkEventBatch : Record
{
    [Required(5)] public partial List<NetworkEvent> Events { get; set; }
    [Optional(6)] public partial PlayerState? PlayerCurrentState { get; set; }
}
