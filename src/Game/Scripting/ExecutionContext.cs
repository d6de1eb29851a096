// System.Threading, which every file imports, has a class of this name too.
global using ExecutionContext = Pellorin.Scripting.ExecutionContext;

namespace Pellorin.Scripting;

/// <summary>
/// One question to the rules: which instance is asked, about which event, and the game object that its "@" names read and
/// write. Made for one question, or for a check and the event that follows it.
/// </summary>
public class ExecutionContext(string? instance = null, IContext? target = null, string? @event = null)
{
    public string? Event => @event;

    public string? Instance => instance;

    public IContext? Target => target;

    /// <summary>What the caller passes, and the variables that the rules assign.</summary>
    public Arguments Arguments => field ??= new();
}
