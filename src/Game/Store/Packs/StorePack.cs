namespace Pellorin.Store;

/// <summary>A set of items that the store, or the trader in the trade center, offers for a price.</summary>
/// <remarks>Several lists share the same object, so change only a copy from <see cref="Deepclone"/>.</remarks>
public sealed class StorePack
{
    public enum Type
    {
        /// <summary>The player pays for the pack with real money.</summary>
        purchase = 0,

        /// <summary>The player pays for the pack with gems or other items of the game.</summary>
        exchange = 1,

        /// <summary>The pack is not for sale: it is an advert that opens a web page or a screen of the game.</summary>
        offer = 2,
    }

    /// <summary>The value of <see cref="key"/> for an offer of the trader that the player has already bought.</summary>
    public const string Collected = "collected";

    /// <summary>The key of the pack for real money that doubles what caravans bring back.</summary>
    /// <remarks>The store's catalog contains the same key.</remarks>
    const string caravansaryBundle = "com.orvik.pellorin.bundle_i6";

    /// <summary>The key of the pack for gems that doubles what caravans bring back.</summary>
    /// <remarks>The store's catalog contains the same key.</remarks>
    const string caravansaryExchange = "com.orvik.pellorin.exchange_boost";

    public StorePack(string key, Type type, string? icon, Requirement cost, Outcomes outcomes) =>
        (this.key, this.type, this.icon, this.cost, this.outcomes) = (key, type, icon, cost, outcomes);

    /// <param name="map">A map of the game rules.</param>
    public StorePack(OrderedDictionary<string, Variant> map)
        : this(map["key"].AsString, ReadType(map["type"].AsString), map["icon"].AsString, new(map["cost"].AsMap!),
            new(map["outcome"].AsMap!))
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

    /// <param name="value">An object of the server's JavaScript program.</param>
    public StorePack(JsScriptValue value)
        : this(value["key"].AsString(), ReadType(value["type"].AsString()), value["icon"].AsString(), new(value["cost"]),
            new Outcomes(value["outcome"]))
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

    /// <summary>Creates an offer of the trader in the trade center from data that was saved on this device.</summary>
    /// <remarks><see cref="StorePacks.BackupOfferData"/> saves the data.</remarks>
    public StorePack(OfferData offer)
        : this(offer.Collected ? Collected : offer.Acceptor ?? "", (Type)offer.OwnerId, null, new(offer.Cost.Key, offer.Cost.Value),
            [.. offer.Products.Select(product => new Outcome(product.Key, product.Value))])
    {
    }

    /// <summary>The product id of the pack in app stores.</summary>
    /// <remarks>
    /// For an offer of the trader in the trade center, it is the name of the trader, or <see cref="Collected"/> if the player has
    /// bought the offer.
    /// </remarks>
    public string key { get; set; }

    public Type type { get; }
    public Requirement cost { get; }

    /// <summary>The price as text, without the currency.</summary>
    public string displayCost { get; private init; } = "0";

    public Outcomes outcomes { get; }

    public string? icon { get; set; }

    public string? url { get; private init; }

    /// <summary>The price of the pack before the current sale, or null if there is no sale.</summary>
    public Requirement? originalCost { get; private init; }

    /// <summary>Whether the pack is cheaper in the current sale.</summary>
    /// <remarks>The other type of sale gives more items for the same price.</remarks>
    public bool isCheaper => originalCost is { } old && old.count != cost.count;

    /// <summary>The product id that the pack has in app stores when it is not on sale. Null if the pack has no such id.</summary>
    /// <remarks>App stores have a separate product id for each price.</remarks>
    public string? originalCostKey { get; private init; }

    /// <summary>The discount as a fraction of the price: 0.2 means 20 %.</summary>
    /// <remarks>In a sale that gives more items for the same price, it can be the additional amount instead.</remarks>
    public float discount { get; private init; }

    public bool visible { get; set; } = true;

    public bool isForCaravansary => key is caravansaryBundle or caravansaryExchange;

    /// <summary>
    /// Whether the player cannot buy the pack yet, because it is a bonus for caravans and the building that sends caravans is not open.
    /// </summary>
    public bool isClosed => isForCaravansary
        && SceneManager.instance!.mapElements.Get<Caravansary>(MapElement.Type.caravansary)?.IsOpened() != true;

    /// <summary>The number of additional items of the pack's first type that the player gets in the current sale.</summary>
    /// <remarks>
    /// The amounts from the server's JavaScript program already include the additional items, so the number is calculated from
    /// <see cref="discount"/>. The program rounds the additional items down, so the amount without them is rounded up here.
    /// </remarks>
    public int addedCount
    {
        get
        {
            var item = outcomes[0];
            return haveBonusOnOutcomes || originalCost == null || isCheaper
                ? item.total - item.count
                : item.count - (int)Math.Ceiling(item.count / (1.0 + discount) - 0.001);
        }
    }

    public bool haveBonusOnOutcomes => outcomes.Exists(outcome => outcome.bonus > 0);

    /// <summary>Returns a copy of the pack that the caller can change.</summary>
    /// <remarks>The price and the items are still shared with the original.</remarks>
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
