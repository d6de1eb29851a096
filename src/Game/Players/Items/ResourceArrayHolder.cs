namespace Pellorin.Players;

/// <summary>A list of items, created from the names of their types. Nothing in the game uses this class.</summary>
public class ResourceArrayHolder(string[] names) : ResourceHelper
{
    public Resource[] resources { get; } = Array.ConvertAll(names, GetResource);
}
