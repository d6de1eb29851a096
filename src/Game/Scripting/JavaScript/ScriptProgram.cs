using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Pellorin.Scripting;

/// <summary>The script program as its authors keep it: a folder of source files, which a server sends as one text.</summary>
public static class ScriptProgram
{
    public static string Read(string folder) =>
        string.Join('\n', Directory.GetFiles(folder, "*.js").Order(StringComparer.Ordinal).Select(File.ReadAllText));

    /// <summary>The program as a log-in reply carries it, enciphered under the key that server and client share.</summary>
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
