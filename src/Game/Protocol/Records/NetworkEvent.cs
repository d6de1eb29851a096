namespace Pellorin.Protocol;

/// <summary>One action of the player, numbered for the server.</summary>
public partial class NetworkEvent : Record
{
    [Required(1)] public partial string Type { get; set; }
    [Required(2)] public partial int Timestamp { get; set; }
    [Required(3)] public partial Dictionary<string, string> Parameters { get; set; }
    [Required(4)] public partial long SequenceNumber { get; set; } // One more than that of the event before.

    /// <summary>The number, time and type make an event; its parameters may still change.</summary>
    public override bool Equals(object? other) =>
        other is NetworkEvent that && SequenceNumber == that.SequenceNumber && Timestamp == that.Timestamp && Type == that.Type;

    public override int GetHashCode() => HashCode.Combine(SequenceNumber, Timestamp, Type);
}
