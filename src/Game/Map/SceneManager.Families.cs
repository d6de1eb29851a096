namespace Pellorin.Map;

public partial class SceneManager
{
    public enum BuildingFamily { none, support, factory, obstacle, decorative, block, residency }

    /// <summary>The range of building type numbers for each family of buildings.</summary>
    /// <remarks>The upper end of a range is excluded.</remarks>
    static readonly (BuildingFamily Family, int From, int To)[] families =
    [
        (BuildingFamily.support, 0, 100), (BuildingFamily.factory, 100, 200), (BuildingFamily.obstacle, 300, 400),
        (BuildingFamily.decorative, 403, 500), (BuildingFamily.decorative, 2000, 4000), (BuildingFamily.block, 500, 600),
        (BuildingFamily.residency, 600, 700),
    ];

    static readonly Dictionary<int, BuildingFamily> familyByType = families
        .SelectMany(range => AssetsData.GetBuildingTypeRange(range.From, range.To), (range, type) => (type, range.Family)).ToDictionary();

    /// <summary>Returns the family of a building type, or <see cref="BuildingFamily.none"/> if the type has no family.</summary>
    /// <remarks>Examples of such types are the harbor and the bridge.</remarks>
    public static BuildingFamily GetBuildingFamily(int buildingType) => familyByType.GetValueOrDefault(buildingType);
}
