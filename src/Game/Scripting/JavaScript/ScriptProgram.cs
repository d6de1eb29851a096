using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Pellorin.Scripting;

/// <summary>Reads the JavaScript program from its source files, and packs it as a server does.</summary>
public static class ScriptProgram
{
    /// <summary>Returns the content of all JavaScript files in a folder as one program, in the order of the file names.</summary>
    public static string Read(string folder) =>
        string.Join('\n', Directory.GetFiles(folder, "*.js").Order(StringComparer.Ordinal).Select(File.ReadAllText));

    /// <summary>
    /// Returns the JavaScript program in the form of a log-in reply: compressed, encrypted with the key that server and client share, and
    /// with its hash.
    /// </summary>
    public static LoadData Pack(string program, string key)
    {
        var text = Encoding.UTF8.GetBytes(program);
        var (iv, data) = ScriptCipher.Encipher(Compress(text), key);
        return new()
        {
            JsScript = data,
            JsScriptIV = Convert.ToHexString(iv),
            JsScriptHash = Convert.ToHexStringLower(SHA256.HashData(text)),
        };
    }

    static byte[] Compress(byte[] data)
    {
        using var result = new MemoryStream();
        using (var stream = new GZipStream(result, CompressionLevel.SmallestSize))
            stream.Write(data);
        return result.ToArray();
    }
}
