using Pellorin.Scripting;

namespace Pellorin.Social;

/// <summary>One cooperative event.</summary>
public sealed class Coop
{
    /// <summary>The player's level from which on there are such events.</summary>
    public static int GetUnlockLevel() => ScriptEngine.instance!.GetVariable("@unlockLevel", new("harbor")).AsInt;
}
