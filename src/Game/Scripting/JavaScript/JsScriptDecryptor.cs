using System.Text;

namespace Pellorin.Scripting;

/// <summary>Turns the program of a log-in reply back into its text.</summary>
public static class JsScriptDecryptor
{
    /// <summary>The configured key, which is the server's; known also where no session runs.</summary>
    public static string key => (AppController.instance?.appConfig ?? AppConfig.Load()).js_script_key;

    /// <summary>None when the server sent no program.</summary>
    /// <param name="ivHex">Two hexadecimal digits a byte.</param>
    public static string? Decrypt(byte[]? scriptData, string? ivHex) =>
        string.IsNullOrEmpty(ivHex) ? null : Decrypt(scriptData, StringToByteArray(ivHex));

    public static string? Decrypt(byte[]? scriptData, byte[]? iv) => scriptData is not { Length: > 0 } || iv is not { Length: > 0 }
        ? null
        : Encoding.UTF8.GetString(HttpRequestManager.DecompressGZip(ScriptCipher.Decipher(scriptData, iv, key)));

    public static byte[] StringToByteArray(string hex) => Convert.FromHexString(hex);
}
