namespace Pellorin.Buildings;

/// <summary>A building type with its costs, times and limits from the game rules, for the server's JavaScript program.</summary>
/// <remarks>The program reads these properties by name, so they must not be renamed.</remarks>
public sealed class BuildingType(int type)
{
    bool? _isSingleFactory;
    int? _maxLevel, _unlockLevel, _constructionLimit;
    Requirement[]? _constructionRequirements;
    string[]? _availableProducts;

    public MapElement.Type type { get; set; } = (MapElement.Type)type;

    public string name => type.ToString();

    public bool isSingleFactory => _isSingleFactory ??= Ask("@isSingleFactory").AsBool;

    public int maxLevel => _maxLevel ??= Ask("@maxLevel").AsInt;

    public int unlockLevel => _unlockLevel ??= ScriptEngine.instance!.GetBuildingUnlockLevel(name);

    /// <summary>The number of buildings of this type that the player may have at the current player level, or -1 for no limit.</summary>
    public int constructionLimit => _constructionLimit ??= Ask("@constructionLimit").AsInt;

    /// <summary>The time that it takes to construct a new building of this type, in seconds.</summary>
    public int constructionTime => Ask("@constructionTime", ("level", 0)).AsInt;

    public Requirement[] constructionRequirements =>
        _constructionRequirements ??= Ask("@constructionRequirements").AsMap is { } map ? [.. new Requirements(map)] : [];

    public string[] availableProducts =>
        _availableProducts ??= [.. Ask("@availableProducts").AsMap?.Values.Select(product => product.AsString) ?? []];

    /// <summary>Opens the build menu and scrolls to this building type.</summary>
    /// <remarks>For a decoration, the menu opens with the list of categories instead.</remarks>
    public void showInMenu() => Navigator.instance!.Push(Navigator.ScreenType.menu, new(null, new() { ["buildingType"] = type }));

    Variant Ask(string attribute, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        ScriptEngine.instance!.GetVariable(attribute, new(name, arguments: arguments));
}
