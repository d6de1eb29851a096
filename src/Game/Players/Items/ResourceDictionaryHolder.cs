namespace Pellorin.Players;

/// <summary>Items with their counts. Each item is a key of its own, also when two are of one kind. Nothing in the game uses it.</summary>
public class ResourceDictionaryHolder(IReadOnlyDictionary<string, int> counts) : ResourceHelper
{
    public Dictionary<Resource, int> resources { get; } = counts.ToDictionary(entry => GetResource(entry.Key), entry => entry.Value);
}
