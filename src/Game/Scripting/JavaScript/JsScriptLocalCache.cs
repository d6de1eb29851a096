using System.Text;

namespace Pellorin.Scripting;

/// <summary>Keeps the last program on the device, enciphered, for a server that sends none because the client has it.</summary>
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

    /// <summary>Nothing when no program is recorded; an error when it cannot be read.</summary>
    public static (string? Hash, string? Script) GetLatestScript()
    {
        if (cache.LatestHash is not { } hash)
            return (null, null);
        Qeltlogger.Log($"Trying to load cached js script {hash}.script ...");
        var script = ScriptCipher.Decipher(cache.Read(hash, ".script"), cache.Read(hash, ".iv"), password);
        return (hash, Encoding.UTF8.GetString(script));
    }

    /// <summary>What to tell the server at log-in: only a program that can be read counts.</summary>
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
