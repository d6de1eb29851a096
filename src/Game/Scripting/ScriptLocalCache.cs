using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>Keeps the last rules script on the device, for a server that sends none because the client has it.</summary>
public static class ScriptLocalCache
{
    static readonly HashedCache cache = new("Script", UserPrefs.prefKey.latest_script_hash, ".script");

    /// <summary>A log-in asks twice, and rules can be some megabytes.</summary>
    static (string? Hash, Script? Script) lastRead;

    static ScriptLocalCache() => App.Starting += () => lastRead = default;

    public static void SaveScript(Script script, string hash)
    {
        lastRead = default;
        Qeltlogger.Log($"Caching script to {hash}.script ...");
        cache.Save(hash, ThriftCodec.ToBytes(script));
    }

    /// <summary>Nothing when no script is recorded; an error when it cannot be read.</summary>
    public static (string? Hash, Script? Script) GetLatestScript()
    {
        if (cache.LatestHash is not { } hash)
            return (null, null);
        if (hash == lastRead.Hash)
            return lastRead;
        Qeltlogger.Log($"Trying to load cached script {hash}.script ...");
        return lastRead = (hash, ThriftCodec.FromBytes<Script>(cache.Read(hash, ".script")));
    }

    /// <summary>What to tell the server at log-in: only a script that can be read counts.</summary>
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
