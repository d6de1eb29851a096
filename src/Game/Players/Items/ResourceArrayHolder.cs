namespace Pellorin.Players;

public class ResourceArrayHolder(string[] names) : ResourceHelper
{
    public Resource[] resources { get; } = Array.ConvertAll(names, GetResource);
}
