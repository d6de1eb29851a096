using Pellorin.Engine;

namespace Pellorin.Scripting;

/// <summary>Runs the server's rules.</summary>
public sealed class ScriptEngine : Component
{
    public static ScriptEngine? instance => Single<ScriptEngine>.Instance;
}
