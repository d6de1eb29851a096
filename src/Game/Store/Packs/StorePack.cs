namespace Pellorin.Store;

/// <summary>One thing that can be obtained in a shop. Lists share their packs: to change one, take a <see cref="Deepclone"/>.</summary>
public sealed class StorePack
{
    public enum Type
    {
        /// <summary>Bought with real money.</summary>
        purchase = 0,

        /// <summary>Paid with gems or other items of the game.</summary>
        exchange = 1,

        offer = 2,
    }

    /// <summary>In place of the buyer's name, when an offer has been sold.</summary>
    public const string Collected = "collected";

    /// <summary>What lets caravans bring twice as much, for money and for gems. The catalogue knows them by the same names.</summary>
    const string caravansaryBundle = "com.orvik.pellorin.bundle_i6", caravansaryExchange = "com.orvik.pellorin.exchange_boost";

    public StorePack(string key, Type type, string? icon, Requirement cost, Outcomes outcomes) =>
        (this.key, this.type, this.icon, this.cost, this.outcomes) = (key, type, icon, cost, outcomes);

    /// <param name="map">Of the rules.</param>
    public StorePack(OrderedDictionary<string, Variant> map)
        : this(map["key"].AsString, ReadType(map["type"].AsString), map["icon"].AsString, new(map["cost"].AsMap!), new(map["outcome"].AsMap!))
    {
        displayCost = Write(cost);
        url = map.TryGetValue("url", out var link) ? link.AsString : null;
        if (map.TryGetValue("oldcost", out var old))
        {
            originalCost = new(old.AsMap!);
            originalCostKey = old.AsMap!.TryGetValue("key", out var oldKey) ? oldKey.AsString : null;
        }
        if (map.TryGetValue("discount", out var part))
            discount = part.AsFloat;
    }

    /// <param name="value">Of the script program.</param>
    public StorePack(JsScriptValue value)
        : this(value["key"].AsString(), ReadType(value["type"].AsString()), value["icon"].AsString(), new(value["cost"]), new Outcomes(value["outcome"]))
    {
        displayCost = Write(cost);
        url = value["url"] is { IsUndefined: false } link ? link.AsString() : null;
        if (value["oldcost"] is { IsUndefined: false, IsNull: false } old)
        {
            originalCost = new(old);
            originalCostKey = old["key"] is { IsUndefined: false } oldKey ? oldKey.AsString() : null;
        }
        if (value["discount"] is { IsUndefined: false } part)
            discount = part.AsFloat();
        if (value["visible"] is { IsUndefined: false } shown)
            visible = shown.AsBoolean();
    }

    /// <summary>As <see cref="StorePacks.BackupOfferData"/> has written it.</summary>
    public StorePack(OfferData offer)
        : this(offer.Collected ? Collected : offer.Acceptor ?? "", (Type)offer.OwnerId, null, new(offer.Cost.Key, offer.Cost.Value),
            [.. offer.Products.Select(product => new Outcome(product.Key, product.Value))])
    {
    }

    /// <summary>
    /// What stores know a purchase by. Of a trade offer it is the buyer's name, or <see cref="Collected"/>.
    /// </summary>
    public string key { get; set; }

    public Type type { get; }
    public Requirement cost { get; }

    /// <summary>The number alone.</summary>
    public string displayCost { get; private init; } = "0";

    public Outcomes outcomes { get; }

    /// <summary>A picture.</summary>
    public string? icon { get; set; }

    public string? url { get; private init; }

    /// <summary>Before a sale.</summary>
    public Requirement? originalCost { get; private init; }

    /// <summary>What stores know the pack by that costs as much as before the sale.</summary>
    public string? originalCostKey { get; private init; }

    /// <summary>0.2 are 20 %.</summary>
    public float discount { get; private init; }

    public bool visible { get; set; } = true;

    public bool isForCaravansary => key is caravansaryBundle or caravansaryExchange;

    /// <summary>It is for the caravansary, and that is not open yet.</summary>
    public bool isClosed => isForCaravansary
        && SceneManager.instance!.mapElements.Get<Caravansary>(MapElement.Type.caravansary)?.IsOpened() != true;

    public bool haveBonusOnOutcomes => outcomes.Exists(outcome => outcome.bonus > 0);

    /// <summary>A pack of its own with the same costs and outcomes, which stay shared.</summary>
    public StorePack Deepclone() => new(key, type, icon, cost, outcomes)
    {
        url = url,
        displayCost = displayCost,
        originalCost = originalCost,
        originalCostKey = originalCostKey,
        discount = discount,
        visible = visible,
    };

    static string Write(Requirement cost) => cost.count.ToString("#,0");

    static Type ReadType(string name) => Enum.GetNames<Type>().Contains(name)
        ? Enum.Parse<Type>(name)
        : throw new ArgumentException($"\"{name}\" is no type of a pack.");
}
