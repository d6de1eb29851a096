namespace Pellorin.Players;

/// <summary>An item type with its production cost, the level that unlocks it, and the amount that the player has.</summary>
public class Product : Resource
{
    static readonly Dictionary<MapElement.Type, string> tools = new()
    {
        [MapElement.Type.mill] = "sack",
        [MapElement.Type.garden] = "basketry",
        [MapElement.Type.hen] = "basketry",
        [MapElement.Type.cow] = "milkJug",
        [MapElement.Type.goat] = "scissor",
        [MapElement.Type.mine] = "wagon",
    };

    bool? _isAvailableForFactories;
    Requirements? _requirements;

    public Product(string? name) : base(name)
    {
    }

    public Product(Type type) : base(type)
    {
    }

    public Product(int type) : base(type)
    {
    }

    public int packetSize { get; set; }
    public int neededWorkers { get; set; }

    public bool isGUI => type.isGUI;
    public bool isReq => type.isReq;
    public bool isRandomItem => type.isRandomItem;
    public bool isTool => type.isTool;
    public bool isProduct => type.isProduct;

    public float productionLevel { get => field == -1 ? field = Ask("@productionLevel").AsFloat : field; } = -1;
    public int unlockLevel { get => field == -1 ? field = Ask("@unlockLevel").AsInt : field; } = -1;
    public bool isAvailableForFactories => _isAvailableForFactories ??= Ask("@isAvailableForFactories").AsBool;

    /// <summary>Whether the player's level is still too low for this item.</summary>
    public bool locked => Player.instance!.level < unlockLevel;

    /// <summary>The money that the production of one item costs.</summary>
    public int cost { get => field == -1 ? field = Ask("@cost").AsInt : field; } = -1;

    /// <summary>The value of one item in money.</summary>
    /// <remarks>Gems have the largest possible value, because money cannot buy them.</remarks>
    public override int price => type switch
    {
        Type.money => 1,
        Type.gem => int.MaxValue,
        _ when type == Type.none || isGUI || isReq || isTool => 0,
        _ => base.price,
    };

    /// <summary>The money and the items that the production of one item consumes.</summary>
    /// <remarks>The money comes first.</remarks>
    public Requirements requirements => _requirements ??= ReadRequirements();

    /// <summary>The time in seconds that the production of one item takes, including the production of its ingredients.</summary>
    /// <remarks>0 for building materials.</remarks>
    public int totalProductionTime => isRandomItem
        ? 0
        : productionTime + requirements.Where(part => part.name != "money").Sum(part => part.product.totalProductionTime);

    /// <summary>The number of items of this type that the player has.</summary>
    /// <remarks>Real money counts as unlimited.</remarks>
    public int numAvailables => type switch
    {
        Type.xp => Player.instance!.xp,
        Type.leaguePoint => Player.instance!.leaguePoints,
        Type.population => Player.instance!.population,
        Type.currency => int.MaxValue,
        _ => Player.instance!.GetResourceCount(type),
    };

    /// <summary>Returns the tool that the workers of a factory need, such as a sack for a mill.</summary>
    public static Product GetTool(Factory2 factory) => new(tools.GetValueOrDefault(factory.type, "sickle"));

    /// <summary>Returns a list with one product for each item type, including the type "none".</summary>
    public static List<Product> GetAll() => [.. GetTypes().Select(type => new Product(type))];

    /// <summary>Returns the given products without duplicates, which are products with the same name as an earlier one.</summary>
    public static List<Product> RemoveRepetitive(List<Product> products) => [.. products.DistinctBy(product => product.name)];

    Requirements ReadRequirements()
    {
        var parts = new Requirements();
        if (cost > 0)
            parts.Add(new("money", cost));
        parts.AddRange(new Requirements(Ask("@requirements").AsMap!));
        return parts;
    }
}
