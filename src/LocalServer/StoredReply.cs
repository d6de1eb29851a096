namespace Pellorin.LocalServer;

/// <summary>
/// The response to a request that may take effect only once. If the client repeats the request, the server sends this response again.
/// </summary>
public partial class StoredReply : Record
{
    /// <summary>The hash of the request, by which the server recognizes a repeated request.</summary>
    [Required(1)] public partial string Question { get; set; }

    /// <summary>The time when the server sent the response, in seconds since 1970.</summary>
    [Required(2)] public partial int Time { get; set; }

    [Required(3)] public partial byte[] Body { get; set; }
}
