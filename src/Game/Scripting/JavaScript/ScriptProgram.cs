using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Pellorin.Protocol;

namespace Pellorin.Scripting;

/// <summary>The script program as its authors keep it: a folder of source files, which a server sends as one text.</summary>
public static class ScriptProgram
{
    public static string Read(string folder) =>
        string.Join('\n', Directory.GetFiles(folder, "*.js").Order(StringComparer.Ordinal).Select(File.ReadAllText));

    /// <summary>Puts the program into a log-in reply, enciphered under the key that server and client share.</summary>
    public static void Pack(string program, string key, LoadData reply)
    {
        var text = Encoding.UTF8.GetBytes(program);
        var (iv, data) = ScriptCipher.Encipher(Compress(text), key);
        reply.JsScript = data;
        reply.JsScriptIV = Convert.ToHexString(iv);
        reply.JsScriptHash = Convert.ToHexStringLower(SHA256.HashData(text));
    }

    static byte[] Compress(byte[] data)
    {
        using var result = new MemoryStream();
        using (var stream = new GZipStream(result, CompressionLevel.SmallestSize))
            stream.Write(data);
        return result.ToArray();
    }
}
