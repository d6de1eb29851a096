using static Pellorin.Map.SceneManager;

namespace Pellorin.LocalServer;

/// <summary>Extension methods that find, add and remove buildings and other map elements in a player's city.</summary>
/// <remarks>The player's record contains a separate list for each group of building types.</remarks>
static class CityRecords
{
    extension(LoadData city)
    {
        public IEnumerable<BuildingData> AllElements =>
        [
            .. city.Supports, .. city.Residents, .. city.Obstacles, .. city.Decorations,
            .. city.Factories.Select(factory => factory.BaseData), .. city.Ports.Select(port => port.BaseData),
        ];

        public BuildingData Find(int id) =>
            city.AllElements.FirstOrDefault(thing => thing.Id == id) ?? throw new KeyNotFoundException($"there is no building {id}");

        /// <summary>Adds a building or other map element to the city.</summary>
        /// <remarks>A new factory has no slots yet, and a new port has no caravan lines.</remarks>
        public void Add(BuildingData thing)
        {
            if ((MapElement.Type)thing.Type is MapElement.Type.caravansary or MapElement.Type.harbor)
                city.Ports.Add(new() { BaseData = thing, Lines = [] });
            else if (GetBuildingFamily(thing.Type) == BuildingFamily.factory)
                city.Factories.Add(new() { BaseData = thing, ProductLine = [], StorageLine = [] });
            else
                city.SimpleThingsLike(thing).Add(thing);
        }

        public void Remove(BuildingData thing)
        {
            city.Ports.RemoveAll(port => port.BaseData == thing);
            city.Factories.RemoveAll(factory => factory.BaseData == thing);
            city.SimpleThingsLike(thing).Remove(thing);
        }

        List<BuildingData> SimpleThingsLike(BuildingData thing) => GetBuildingFamily(thing.Type) switch
        {
            BuildingFamily.support => city.Supports,
            BuildingFamily.obstacle => city.Obstacles,
            BuildingFamily.residency => city.Residents,
            _ => city.Decorations,
        };
    }

    /// <summary>
    /// Adds free slots to a factory until it has <paramref name="queue"/> slots for production and <paramref name="storage"/> slots for
    /// finished products. The ids of the new slots start at the given ids and grow by <paramref name="step"/>.
    /// </summary>
    public static void AddSlots(this FactoryData factory, int queue, int storage, long queueId, long storageId, int step)
    {
        for (; factory.ProductLine.Count < queue; queueId += step)
            factory.ProductLine.Add(new() { Id = queueId, Status = (int)FactoryProduct.State.free });
        for (; factory.StorageLine.Count < storage; storageId += step)
            factory.StorageLine.Add(new() { Id = storageId, Status = (int)FactoryProduct.State.storageFree });
    }
}
