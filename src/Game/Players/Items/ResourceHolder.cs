namespace Pellorin.Players;

/// <summary>Holds one item, created from the name of its type, or null if there is no name.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public class ResourceHolder(string? name) : ResourceHelper
{
    public Resource? resource { get; } = string.IsNullOrEmpty(name) ? null : GetResource(name);
}
