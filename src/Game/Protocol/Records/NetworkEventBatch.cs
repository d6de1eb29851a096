namespace Pellorin.Protocol;

/// <summary>A list of the player's actions, which the client sends to the server in one request.</summary>
public partial class NetworkEventBatch : Record
{
    [Required(5)] public partial List<NetworkEvent> Events { get; set; }
    [Optional(6)] public partial PlayerState? PlayerCurrentState { get; set; }
}
