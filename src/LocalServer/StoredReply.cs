namespace Pellorin.LocalServer;

/// <summary>A stored reply to a one-time request of a player. If the client repeats the request, it gets this reply again.</summary>
public partial class StoredReply : Record
{
    /// <summary>The hash of the request.</summary>
    [Required(1)] public partial string Question { get; set; }

    /// <summary>The time of the reply, in seconds.</summary>
    [Required(2)] public partial int Time { get; set; }

    [Required(3)] public partial byte[] Body { get; set; }
}
