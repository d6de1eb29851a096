using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Pellorin.Scripting;

/// <summary>Reads the JavaScript program from its source files, and packs it in the form in which a server sends it.</summary>
public static class ScriptProgram
{
    /// <summary>Returns the content of all JavaScript files in a folder as one program, in the order of the file names.</summary>
    public static string Read(string folder) =>
        string.Join('\n', Directory.GetFiles(folder, "*.js").Order(StringComparer.Ordinal).Select(File.ReadAllText));

    /// <summary>Returns a log-in response that contains the given JavaScript program, compressed and encrypted, and its hash.</summary>
    /// <param name="key">The encryption key that the server and the client share.</param>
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
