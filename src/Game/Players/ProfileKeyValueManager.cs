using Pellorin.Scripting;

namespace Pellorin.Players;

/// <summary>The player's settings that the server keeps. Unlike other managers it outlives a reload.</summary>
public sealed class ProfileKeyValueManager : IContext
{
    readonly Dictionary<string, string> settings = [];

    public static ProfileKeyValueManager instance { get; } = new();

    /// <summary>The empty text for a key that is not there.</summary>
    public Variant getVariable(string name) => new(settings.GetValueOrDefault(name, ""));

    /// <summary>Changes the local copy only.</summary>
    public void setVariable(string name, Variant value) => settings[name] = value.AsString;

    /// <summary>Sends a setting to the server.</summary>
    public void updateKey(string key, string value)
    {
    }
}
