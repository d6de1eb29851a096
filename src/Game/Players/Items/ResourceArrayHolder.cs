namespace Pellorin.Players;

/// <summary>A list of items, created from the names of their types.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public class ResourceArrayHolder(string[] names) : ResourceHelper
{
    public Resource[] resources { get; } = Array.ConvertAll(names, GetResource);
}
