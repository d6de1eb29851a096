using System.Text;

namespace Pellorin.Scripting;

/// <summary>Stores the server's latest JavaScript program on this device, so that the server need not send it at every log-in.</summary>
/// <remarks>The stored copy is encrypted.</remarks>
public static class JsScriptLocalCache
{
    static readonly HashedCache cache = new("Script2", UserPrefs.prefKey.latest_js_script_hash, ".script", ".iv");

    static string password => AppController.instance!.appConfig.js_script_cache_key;

    public static void SaveScript(string script, string scriptHash)
    {
        Qeltlogger.Log($"Caching js script to {scriptHash}.script ...");
        var (iv, data) = ScriptCipher.Encipher(Encoding.UTF8.GetBytes(script), password);
        cache.Save(scriptHash, data, iv);
    }

    /// <summary>Returns the JavaScript program that is stored on this device, with its hash, or two nulls if none is stored.</summary>
    /// <remarks>Throws an exception if the program cannot be read.</remarks>
    public static (string? Hash, string? Script) GetLatestScript()
    {
        if (cache.LatestHash is not { } hash)
            return (null, null);
        Qeltlogger.Log($"Trying to load cached js script {hash}.script ...");
        var script = ScriptCipher.Decipher(cache.Read(hash, ".script"), cache.Read(hash, ".iv"), password);
        return (hash, Encoding.UTF8.GetString(script));
    }

    /// <summary>
    /// Returns the hash of the JavaScript program that is stored on this device, or null if there is none that can be read.
    /// </summary>
    /// <remarks>The client sends the hash to the server at log-in.</remarks>
    public static string? GetLatestScriptHashIfExists()
    {
        try
        {
            return GetLatestScript().Hash;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("Cached js script is broken. Will ignore. ({0})", error);
            return null;
        }
    }

    public static void DeleteAllCachedScripts()
    {
        try
        {
            cache.Clear();
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("JsScriptLocalCache.DeleteAllCachedScripts failed: {0}", error);
        }
    }
}
