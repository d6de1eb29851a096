namespace Pellorin.Map;

public partial class SceneManager
{
    public enum BuildingFamily { none, support, factory, obstacle, decorative, block, residency }

    /// <summary>A family is a range of the kinds' numbers, or several; the upper end is out.</summary>
    static readonly (BuildingFamily Family, int From, int To)[] families =
    [
        (BuildingFamily.support, 0, 100), (BuildingFamily.factory, 100, 200), (BuildingFamily.obstacle, 300, 400),
        (BuildingFamily.decorative, 403, 500), (BuildingFamily.decorative, 2000, 4000), (BuildingFamily.block, 500, 600),
        (BuildingFamily.residency, 600, 700),
    ];

    static readonly Dictionary<int, BuildingFamily> familyByType = families
        .SelectMany(range => AssetsData.GetBuildingTypeRange(range.From, range.To), (range, type) => (type, range.Family)).ToDictionary();

    /// <summary>Numbers that are no kind have no family.</summary>
    public static BuildingFamily GetBuildingFamily(int buildingType) => familyByType.GetValueOrDefault(buildingType);
}
