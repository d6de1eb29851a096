using System.Net;
using System.Text;

namespace Pellorin.LocalServer;

/// <summary>What a client asks.</summary>
/// <param name="Sender">Whose session it is; none before the log-in.</param>
public sealed record GameRequest(Uri Address, byte[] Body, Account? Sender)
{
    /// <summary>The request has no session, and its answer needs one.</summary>
    public sealed class NoSession : Exception;

    /// <summary>Whose session it is. Without one the answer ends here and is 403.</summary>
    public Account Account => Sender ?? throw new NoSession();

    /// <summary>Such as "event/fire". A version may stand before it in the address.</summary>
    public string Path { get; } = PathOf(Address);

    /// <summary>A field of the posted form, or of the address; "" when it is not there.</summary>
    public string this[string field] => Form.GetValueOrDefault(field, "");

    /// <summary>An id in the form; 0 if it is none.</summary>
    public int Number(string field) => int.TryParse(this[field], out var number) ? number : 0;

    Dictionary<string, string> Form => field ??= (Body is [] ? Address.Query.TrimStart('?') : Encoding.UTF8.GetString(Body))
        .Split('&', StringSplitOptions.RemoveEmptyEntries)
        .Select(pair => pair.Split('=', 2))
        .DistinctBy(pair => pair[0])
        .ToDictionary(pair => pair[0], pair => pair.Length == 2 ? WebUtility.UrlDecode(pair[1]) : "");

    public static string PathOf(Uri address) => string.Join('/', address.AbsolutePath.Split('/')[^2..]);

    public T Read<T>() where T : Record, new() => ThriftCodec.FromBytes<T>(Body);
}
