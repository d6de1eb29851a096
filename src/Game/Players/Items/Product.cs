namespace Pellorin.Players;

/// <summary>An item kind with how it is made, when it is unlocked and how many the player has.</summary>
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

    /// <summary>The player's level is too low for it.</summary>
    public bool locked => Player.instance!.level < unlockLevel;

    /// <summary>The money that making one takes.</summary>
    public int cost { get => field == -1 ? field = Ask("@cost").AsInt : field; } = -1;

    /// <summary>What one is worth, in money. Gems cannot be bought with it.</summary>
    public override int price => type switch
    {
        Type.money => 1,
        Type.gem => int.MaxValue,
        _ when type == Type.none || isGUI || isReq || isTool => 0,
        _ => base.price,
    };

    /// <summary>What making one takes, the money first.</summary>
    public Requirements requirements => _requirements ??= ReadRequirements();

    /// <summary>Seconds for one and for all that it is made of.</summary>
    public int totalProductionTime => isRandomItem
        ? 0
        : productionTime + requirements.Where(part => part.name != "money").Sum(part => part.product.totalProductionTime);

    /// <summary>How many the player has.</summary>
    public int numAvailables => type switch
    {
        Type.xp => Player.instance!.xp,
        Type.leaguePoint => Player.instance!.leaguePoints,
        Type.population => Player.instance!.population,
        Type.currency => int.MaxValue,
        _ => Player.instance!.GetResourceCount(type),
    };

    /// <summary>What a factory's workers need.</summary>
    public static Product GetTool(Factory2 factory) => new(tools.GetValueOrDefault(factory.type, "sickle"));

    /// <summary>One of each kind, none included.</summary>
    public static List<Product> GetAll() => [.. GetTypes().Select(type => new Product(type))];

    /// <summary>The first of each name.</summary>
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
