namespace Pellorin.Players;

/// <summary>Items with their counts, created from the names of the item types.</summary>
/// <remarks>Nothing in the game uses this class. Each item is a key of its own, even if two items have the same type.</remarks>
public class ResourceDictionaryHolder(IReadOnlyDictionary<string, int> counts) : ResourceHelper
{
    public Dictionary<Resource, int> resources { get; } = counts.ToDictionary(entry => GetResource(entry.Key), entry => entry.Value);
}
