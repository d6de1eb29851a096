using System.Security.Cryptography;
using System.Text;

namespace Pellorin.Scripting;

/// <summary>Encrypts and decrypts the server's JavaScript program with AES-256 in CBC mode.</summary>
/// <remarks>The server uses the same encryption.</remarks>
public static class ScriptCipher
{
    public static (byte[] IV, byte[] Data) Encipher(byte[] data, string key)
    {
        using var aes = Create(key);
        return (aes.IV, aes.EncryptCbc(data, aes.IV));
    }

    /// <summary>Decrypts data with the given initialization vector and key.</summary>
    /// <remarks>
    /// Throws an exception if the initialization vector does not have 16 bytes, and in most cases if the key is wrong. Damaged data usually
    /// causes a wrong result, but no exception.
    /// </remarks>
    public static byte[] Decipher(byte[] data, byte[] iv, string key)
    {
        using var aes = Create(key);
        return aes.DecryptCbc(data, iv);
    }

    static Aes Create(string key)
    {
        if (key == "")
            throw new ArgumentException("A key of the script program is missing: js_script_key or js_script_cache_key in app-data.");
        var bytes = Encoding.UTF8.GetBytes(key);
        Array.Resize(ref bytes, 32);
        var aes = Aes.Create();
        aes.Key = bytes;
        return aes;
    }
}
