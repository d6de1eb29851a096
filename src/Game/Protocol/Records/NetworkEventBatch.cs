namespace Pellorin.Protocol;

/// <summary>A list of game events that the client sends to the server together.</summary>
public partial class NetworkEventBatch : Record
{
    [Required(5)] public partial List<NetworkEvent> Events { get; set; }
    [Optional(6)] public partial PlayerState? PlayerCurrentState { get; set; }
}
