namespace Pellorin.Players;

/// <summary>The base of what holds items that are known by their names.</summary>
public abstract class ResourceHelper
{
    protected static Resource GetResource(string name) => new(name);
}
