using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>Stores the server's latest game rules on this device, so that the server need not send them at every log-in.</summary>
public static class ScriptLocalCache
{
    static readonly HashedCache cache = new("Script", UserPrefs.prefKey.latest_script_hash, ".script");

    /// <summary>The game rules that were last read from the device, with their hash, so that a log-in need not read them twice.</summary>
    /// <remarks>Reading takes time, because the rules can have several megabytes.</remarks>
    static (string? Hash, Script? Script) lastRead;

    static ScriptLocalCache() => App.Starting += () => lastRead = default;

    public static void SaveScript(Script script, string hash)
    {
        lastRead = default;
        Qeltlogger.Log($"Caching script to {hash}.script ...");
        cache.Save(hash, ThriftCodec.ToBytes(script));
    }

    /// <summary>Returns the game rules that are stored on this device, with their hash, or two nulls if none are stored.</summary>
    /// <remarks>Throws an exception if the rules cannot be read.</remarks>
    public static (string? Hash, Script? Script) GetLatestScript()
    {
        if (cache.LatestHash is not { } hash)
            return (null, null);
        if (hash == lastRead.Hash)
            return lastRead;
        Qeltlogger.Log($"Trying to load cached script {hash}.script ...");
        return lastRead = (hash, ThriftCodec.FromBytes<Script>(cache.Read(hash, ".script")));
    }

    /// <summary>Returns the hash of the game rules that are stored on this device, or null if there are none that can be read.</summary>
    /// <remarks>The client sends the hash to the server at log-in.</remarks>
    public static string? GetLatestScriptHashIfExists()
    {
        try
        {
            return GetLatestScript().Hash;
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("Cached script is broken. Will ignore. ({0})", error);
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
            Qeltlogger.LogErrorFormat("ScriptLocalCache.DeleteAllCachedScripts failed: {0}", error);
        }
    }
}
