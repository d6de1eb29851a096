namespace Pellorin.Protocol;

/// <summary>A game event with what only the client keeps of it.</summary>
public sealed class ObservableNetworkEvent : NetworkEvent
{
}
