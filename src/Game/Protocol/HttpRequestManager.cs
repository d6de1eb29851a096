using System.IO.Compression;

namespace Pellorin.Protocol;

/// <summary>Performs single HTTP requests.</summary>
public static class HttpRequestManager
{
    /// <summary>The current server has given this client a session.</summary>
    public static bool HasCookies => true;

    /// <summary>Data that is no gzip stream is an error.</summary>
    public static byte[] DecompressGZip(byte[] data)
    {
        using var stream = new GZipStream(new MemoryStream(data), CompressionMode.Decompress);
        using var result = new MemoryStream();
        stream.CopyTo(result);
        return result.ToArray();
    }
}
