using Pellorin.Scripting.Syntax;

namespace Pellorin.Scripting;

/// <summary>Keeps the last rules on the device.</summary>
public static class ScriptLocalCache
{
    public static void SaveScript(Script script, string hash)
    {
    }

    public static (string? Hash, Script? Script) GetLatestScript() => default;

    public static string? GetLatestScriptHashIfExists() => null;

    public static void DeleteAllCachedScripts()
    {
    }
}
