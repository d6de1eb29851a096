namespace Pellorin.Players;

public class ResourceHolder(string? name) : ResourceHelper
{
    public Resource? resource { get; } = string.IsNullOrEmpty(name) ? null : GetResource(name);
}
