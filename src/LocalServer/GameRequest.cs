using System.Net;
using System.Text;

namespace Pellorin.LocalServer;

/// <summary>A request from a client to the server.</summary>
/// <param name="Sender">The account of the client's session, or null before the log-in.</param>
public sealed record GameRequest(Uri Address, byte[] Body, Account? Sender)
{
    /// <summary>Thrown when a request needs a logged-in player, but the client has no session.</summary>
    public sealed class NoSession : Exception;

    /// <summary>The account of the logged-in player who has sent the request.</summary>
    /// <remarks>Without a session, throws <see cref="NoSession"/>, and the server responds with status 403.</remarks>
    public Account Account => Sender ?? throw new NoSession();

    /// <summary>
    /// The last two parts of the request's address, such as "event/fire", which decide which function answers the request.
    /// </summary>
    /// <remarks>A version number before them is ignored.</remarks>
    public string Path { get; } = PathOf(Address);

    /// <summary>
    /// Returns the value of a field in the posted form or, if nothing was posted, in the query of the address. Returns an empty string if
    /// the field is missing.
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
