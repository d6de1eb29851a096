using System.Xml.Linq;

namespace Pellorin.Buildings;

/// <summary>The presentation of all types of map elements, such as their sounds and their categories in the build menu.</summary>
/// <remarks>Costs, times and limits come from the game rules instead.</remarks>
public class AssetsData
{
    public BuildingsRules[] buildings
    {
        get;
        init => buildingslist = (field = value).ToDictionary(rules => rules.type);
    } = [];

    public BuildingsRules[] characters
    {
        get;
        init => characterslist = (field = value).ToDictionary(rules => rules.type);
    } = [];

    /// <summary>The names of the traders in the trade center, who are characters of the game and not real players.</summary>
    public string[] players { get; init; } = [];

    public AnimatedMapElementsRules[] animatedMapElements
    {
        get;
        init => animatedMapElementsList = (field = value).ToDictionary(rules => rules.type);
    } = [];

    public AnimatedMapElementsPath[] animatedMapElementsPaths { get; init; } = [];

    public ExtentionAnimation[] extensionAnimation
    {
        get;
        init => extensionAnimationList = (field = value).ToDictionary(animation => animation.type);
    } = [];

    public PlatformUnderConsProgressShapeData[] platformUnderConsProgressShapesData
    {
        get;
        init => platformUnderConsProgressShapesDataList = (field = value).ToDictionary(shape => shape.type);
    } = [];

    public Dictionary<MapElement.Type, BuildingsRules> buildingslist { get; private init; } = [];
    public Dictionary<MapElement.Type, BuildingsRules> characterslist { get; private init; } = [];
    public Dictionary<MapElement.Type, AnimatedMapElementsRules> animatedMapElementsList { get; private init; } = [];
    public Dictionary<MapElement.Type, ExtentionAnimation> extensionAnimationList { get; private init; } = [];

    public Dictionary<string, PlatformUnderConsProgressShapeData> platformUnderConsProgressShapesDataList
    {
        get;
        private init;
    } = [];

    public static AssetsData Load() => Load(
        ResourceManager.GetTextAsset("assets-data") ?? throw new FileNotFoundException("The game came without its assets-data."));

    /// <summary>Reads the presentation of all map elements from the given XML file.</summary>
    /// <remarks>An unknown or duplicate type is an error. Any other value may be missing.</remarks>
    public static AssetsData Load(byte[] textAsset)
    {
        var root = XDocument.Load(new MemoryStream(textAsset)).Root!;
        return new()
        {
            buildings = Read(root, "buildings", BuildingsRules.Read),
            characters = Read(root, "characters", BuildingsRules.Read),
            players = Read(root, "players", player => player.Value),
            animatedMapElements = Read(root, "animatedMapElements", AnimatedMapElementsRules.Read),
            animatedMapElementsPaths = Read(root, "animatedMapElementsPaths", AnimatedMapElementsPath.Read),
            extensionAnimation = Read(root, "extensionsAnimation", ExtentionAnimation.Read),
            platformUnderConsProgressShapesData =
                Read(root, "platformUnderConsProgressShapes", PlatformUnderConsProgressShapeData.Read),
        };
    }

    public BuildingsRules? GetBuilding(MapElement.Type type) =>
        buildingslist.GetValueOrDefault(type) ?? Find(characterslist, type);

    public AnimatedMapElementsRules? GetAnimatedElementsRule(MapElement.Type type) => Find(animatedMapElementsList, type);

    public AnimatedMapElementsPath? GetAnimatedElementsPath(string name) =>
        Array.Find(animatedMapElementsPaths, path => path.name == name);

    public PlatformUnderConsProgressShapeData? GetPlatformUnderConsProgressShapeData(string type) =>
        Find(platformUnderConsProgressShapesDataList, type, " platform under construction progress shape data");

    /// <summary>
    /// Returns the numbers of all types of map elements from the first number (inclusive) to the second number (exclusive).
    /// </summary>
    public static List<int> GetBuildingTypeRange(int from, int to) =>
        [.. Enum.GetValues<MapElement.Type>().Select(type => (int)type).Where(type => type >= from && type < to)];

    static T[] Read<T>(XElement root, string container, Func<XElement, T> read) =>
        [.. (root.Element(container) ?? throw new FormatException($"assets-data has no {container}.")).Elements().Select(read)];

    static TValue? Find<TKey, TValue>(Dictionary<TKey, TValue> list, TKey key, string kind = "")
        where TKey : notnull where TValue : class
    {
        if (list.TryGetValue(key, out var value))
            return value;
        Qeltlogger.LogWarning($"{key}{kind} not found in assets data.");
        return null;
    }
}
