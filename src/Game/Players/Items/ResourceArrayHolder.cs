namespace Pellorin.Players;

/// <summary>Nothing in the game uses it.</summary>
public class ResourceArrayHolder(string[] names) : ResourceHelper
{
    public Resource[] resources { get; } = Array.ConvertAll(names, GetResource);
}
