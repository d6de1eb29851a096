// Every file imports System.Threading, which also has a class of this name.
global using ExecutionContext = Pellorin.Scripting.ExecutionContext;

namespace Pellorin.Scripting;

/// <summary>
/// Describes what the game rules are evaluated for: an event, a game object, and an instance in the rules (such as a building type).
/// </summary>
/// <remarks>
/// The rules read and write the properties of the game object with "@". The arguments and local variables of an evaluation stay in its
/// context. A check and the event that follows it share one.
/// </remarks>
public class ExecutionContext
{
    Arguments? _arguments;

    public ExecutionContext(string? instance = null, IContext? target = null, string? @event = null,
        params ReadOnlySpan<(string Name, Variant Value)> arguments)
    {
        (Instance, Target, Event) = (instance, target, @event);
        foreach (var (name, value) in arguments)
            Arguments[name] = value;
    }

    public string? Event { get; }

    public string? Instance { get; }

    public IContext? Target { get; }

    /// <summary>The arguments that the caller passes, and the local variables that the rules assign.</summary>
    public Arguments Arguments => _arguments ??= new();
}
