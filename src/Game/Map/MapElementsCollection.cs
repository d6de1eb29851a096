using System.Collections.ObjectModel;

namespace Pellorin.Map;

/// <summary>The buildings, the land and the creatures on the city's map.</summary>
/// <remarks>
/// Ships, meteors and the lighthouse do not belong to the collection. The collection also knows which of its elements is selected.
/// </remarks>
public sealed partial class MapElementsCollection : Collection<MapElement>
{
    BuildingEvent.MapElementSelectHandler? onMapElementSelect;

    /// <summary>Whether <see cref="GetNext"/> has sorted the elements by their position since the last one was added or removed.</summary>
    bool sorted;

    /// <summary>Raised when the player selects an element on the map.</summary>
    public event BuildingEvent.MapElementSelectHandler? OnMapElementSelect
    {
        add => Subscribers.AddOnce(ref onMapElementSelect, value);
        remove => Subscribers.Remove(ref onMapElementSelect, value);
    }

    /// <summary>The map element that was selected last, or null if an element was deselected after that.</summary>
    public MapElement? selectedMapElement { get; private set; }

    /// <summary>Returns the first map element of the given type, or null if there is none.</summary>
    /// <remarks>The class of the element must be exactly T, not a class derived from it.</remarks>
    public T? Get<T>(MapElement.Type type) where T : MapElement =>
        this.FirstOrDefault(element => element.type == type) is { } found ? As<T>(found) : null;

    public List<MapElement> GetAll(MapElement.Type type) => [.. this.Where(element => element.type == type)];

    public List<T> GetAll<T>(MapElement.Type type) where T : MapElement => [.. GetAll(type).Select(As<T>).OfType<T>()];

    public int GetHighestLevelByType(MapElement.Type type) =>
        GetAll(type).OfType<Building>().Select(building => building.level).DefaultIfEmpty().Max();

    /// <summary>Returns the next or previous map element of the same type or group, or the given element if there is no other.</summary>
    /// <remarks>
    /// The elements are in the order of their positions on the map. An element that was moved keeps its place in this order until another
    /// one is added or removed.
    /// </remarks>
    public MapElement GetNext(MapElement mapElement, bool isNext)
    {
        if (!sorted)
        {
            ((List<MapElement>)Items).Sort((one, other) => ComparePositions(one, other));
            sorted = true;
        }
        var index = IndexOf(mapElement);
        for (var step = 0; step < Count; step++)
        {
            index += isNext ? 1 : -1;
            if (index >= Count)
                index = 0;
            if (index < 0)
                index = Count - 1;
            if (this[index].type == mapElement.type || IsSameGroup(this[index], mapElement))
                return this[index];
        }
        return mapElement;
    }

    protected override void InsertItem(int index, MapElement item)
    {
        sorted = false;
        base.InsertItem(index, item);
        item.Selected += MapElement_SelectedHandler;
    }

    protected override void RemoveItem(int index)
    {
        sorted = false;
        this[index].Selected -= MapElement_SelectedHandler;
        base.RemoveItem(index);
    }

    void MapElement_SelectedHandler(MapElement sender, BuildingEvent.SelectEventArgs args)
    {
        selectedMapElement = args.isSelected ? sender : null;
        if (args.isSelected)
            onMapElementSelect.Raise(handler => handler(this, new(args, sender)));
    }

    static int ComparePositions(MapElement one, MapElement other)
    {
        var (a, b) = (one.Transform.Position, other.Transform.Position);
        return a.X != b.X ? a.X.CompareTo(b.X) : a.Z.CompareTo(b.Z);
    }

    static bool IsSameGroup(MapElement one, MapElement other) =>
        one.assetRules is { tabGroup: var group } && other.assetRules?.tabGroup == group;

    static T? As<T>(MapElement element) where T : MapElement
    {
        if (element.GetType() == typeof(T))
            return (T)element;
        Qeltlogger.LogError($"A {element.GetType().Name} is no {typeof(T).Name}.  Couldn't find map element of type: {element.type}");
        return null;
    }
}
