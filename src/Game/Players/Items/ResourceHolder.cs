namespace Pellorin.Players;

/// <summary>Nothing in the game uses it.</summary>
public class ResourceHolder(string? name) : ResourceHelper
{
    public Resource? resource { get; } = string.IsNullOrEmpty(name) ? null : GetResource(name);
}
