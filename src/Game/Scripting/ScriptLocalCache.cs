using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>
/// Stores the server's latest game rules on this device. The server does not send the rules again while the stored copy is current.
/// </summary>
public static class ScriptLocalCache
{
    static readonly HashedCache cache = new("Script", UserPrefs.prefKey.latest_script_hash, ".script");

    /// <summary>
    /// The game rules that were read last, with their hash. A log-in needs them twice, and reading them again would take time, because they
    /// can have several megabytes.
    /// </summary>
    static (string? Hash, Script? Script) lastRead;

    static ScriptLocalCache() => App.Starting += () => lastRead = default;

    public static void SaveScript(Script script, string hash)
    {
        lastRead = default;
        Qeltlogger.Log($"Caching script to {hash}.script ...");
        cache.Save(hash, ThriftCodec.ToBytes(script));
    }

    /// <summary>
    /// Returns the stored game rules with their hash, or two nulls if none are stored. Throws an exception if the rules cannot be read.
    /// </summary>
    public static (string? Hash, Script? Script) GetLatestScript()
    {
        if (cache.LatestHash is not { } hash)
            return (null, null);
        if (hash == lastRead.Hash)
            return lastRead;
        Qeltlogger.Log($"Trying to load cached script {hash}.script ...");
        return lastRead = (hash, ThriftCodec.FromBytes<Script>(cache.Read(hash, ".script")));
    }

    /// <summary>
    /// Returns the hash of the stored game rules, which the client sends to the server at log-in. Null if no rules are stored or the stored
    /// ones cannot be read.
    /// </summary>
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
