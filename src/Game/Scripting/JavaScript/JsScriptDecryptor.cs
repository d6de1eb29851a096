using System.Text;

namespace Pellorin.Scripting;

/// <summary>Decrypts the JavaScript program that the server sends at log-in.</summary>
public static class JsScriptDecryptor
{
    /// <summary>The key with which the server encrypts its JavaScript program, from the game's configuration.</summary>
    /// <remarks>Also available while no session is running.</remarks>
    public static string key => (AppController.instance?.appConfig ?? AppConfig.Load()).js_script_key;

    /// <summary>Decrypts the server's JavaScript program and returns its source code, or null if the server has sent none.</summary>
    /// <param name="scriptData">The compressed and encrypted program.</param>
    /// <param name="ivHex">The initialization vector of the encryption, as hexadecimal digits.</param>
    public static string? Decrypt(byte[]? scriptData, string? ivHex) =>
        scriptData is not { Length: > 0 } || string.IsNullOrEmpty(ivHex) ? null : Decrypt(scriptData, StringToByteArray(ivHex));

    public static string? Decrypt(byte[]? scriptData, byte[]? iv) => scriptData is not { Length: > 0 } || iv is not { Length: > 0 }
        ? null
        : Encoding.UTF8.GetString(HttpRequestManager.DecompressGZip(ScriptCipher.Decipher(scriptData, iv, key)));

    public static byte[] StringToByteArray(string hex) => Convert.FromHexString(hex);
}
