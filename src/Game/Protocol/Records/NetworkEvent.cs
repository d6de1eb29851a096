namespace Pellorin.Protocol;

/// <summary>An action of the player that the client reports to the server, with a sequence number.</summary>
public partial class NetworkEvent : Record
{
    [Required(1)] public partial string Type { get; set; }
    [Required(2)] public partial int Timestamp { get; set; }
    [Required(3)] public partial Dictionary<string, string> Parameters { get; set; }
    [Required(4)] public partial long SequenceNumber { get; set; } // One more than the number of the previous event.

    /// <summary>Whether both events have the same sequence number, time and type.</summary>
    /// <remarks>The parameters are not compared, because they may still change.</remarks>
    public override bool Equals(object? other) =>
        other is NetworkEvent that && SequenceNumber == that.SequenceNumber && Timestamp == that.Timestamp && Type == that.Type;

    public override int GetHashCode() => HashCode.Combine(SequenceNumber, Timestamp, Type);
}
