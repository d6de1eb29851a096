namespace Pellorin.Map;

/// <summary>All things on the map.</summary>
public sealed class MapElementsCollection
{
    readonly List<MapElement> elements = [];

    /// <summary>The first thing of that kind.</summary>
    public T? Get<T>(MapElement.Type type) where T : MapElement => elements.Find(element => element.type == type) as T;
}
