using System.Net;
using System.Text;

namespace Pellorin.LocalServer;

/// <summary>A request from a client to the server.</summary>
/// <param name="Sender">The account of the client's session, or null before the log-in.</param>
public sealed record GameRequest(Uri Address, byte[] Body, Account? Sender)
{
    /// <summary>The exception for a request that needs a session but has none.</summary>
    public sealed class NoSession : Exception;

    /// <summary>
    /// The account of the client's session. Without a session, throws an exception, and the server replies with status 403.
    /// </summary>
    public Account Account => Sender ?? throw new NoSession();

    /// <summary>
    /// The path that decides which function answers the request, such as "event/fire". A version number before it is ignored.
    /// </summary>
    public string Path { get; } = PathOf(Address);

    /// <summary>
    /// Returns a field of the posted form, or of the address if nothing was posted. Returns an empty string if the field is missing.
    /// </summary>
    public string this[string field] => Form.GetValueOrDefault(field, "");

    /// <summary>Returns a numeric field of the request, such as an id. Returns 0 if the field is missing or not a number.</summary>
    public int Number(string field) => int.TryParse(this[field], out var number) ? number : 0;

    Dictionary<string, string> Form => field ??= (Body is [] ? Address.Query.TrimStart('?') : Encoding.UTF8.GetString(Body))
        .Split('&', StringSplitOptions.RemoveEmptyEntries)
        .Select(pair => pair.Split('=', 2))
        .DistinctBy(pair => pair[0])
        .ToDictionary(pair => pair[0], pair => pair.Length == 2 ? WebUtility.UrlDecode(pair[1]) : "");

    public static string PathOf(Uri address) => string.Join('/', address.AbsolutePath.Split('/')[^2..]);

    public T Read<T>() where T : Record, new() => ThriftCodec.FromBytes<T>(Body);
}
