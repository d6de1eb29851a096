namespace Pellorin.LocalServer;

/// <summary>Creates the orders of customers and caravans, for goods that the player's factories can currently make.</summary>
/// <remarks>
/// The choices are random, but the same id gives the same order again, unless the player's level, factories or warehouse have changed.
/// </remarks>
sealed class OrderGenerator
{
    const double Pay = 1.4, Experience = 1.2;
    const int Minute = 60;

    /// <summary>
    /// The first player level at which orders request more than one unit of goods that take more than a few minutes to produce.
    /// </summary>
    /// <remarks>
    /// At lower levels, the player has only one animal of each type and little money. Orders for rabbit DNA are still rare at this level.
    /// </remarks>
    const int FirstLevelOfLargeOrders = 6;

    readonly Account account;
    readonly int level, room;
    readonly List<Good> goods;

    public OrderGenerator(Account account)
    {
        this.account = account;
        level = account.Player.Level;
        room = account.Player.Supports.Where(thing => thing.Type == (int)Map.MapElement.Type.storage)
            .Sum(storage => account.Ask("capacity", storage).AsInt);
        goods = FindGoods();
    }

    /// <summary>The goods that customers and caravans can currently request.</summary>
    public IReadOnlyList<Good> Goods => goods;

    /// <summary>A type of goods that an order can request.</summary>
    /// <param name="Work">The time to produce one unit, including all of its ingredients, in seconds.</param>
    public readonly record struct Good(int Type, int Price, int Xp, int Work);

    /// <summary>Creates the order of the customer with the given id.</summary>
    /// <remarks>Of three successive orders, one can be fulfilled soon and one takes long.</remarks>
    public OrderData ForCustomer(long id)
    {
        var work = Minute * (id % 3) switch { 0 => 10, 1 => 45, _ => 20 * level };
        var order = Draw(id, (int)work, kinds: 3, isLong: id % 3 == 2);
        order.Id = id;
        return order;
    }

    /// <summary>
    /// Creates the order of a caravan's wagon, which requests one type of goods that takes at most <paramref name="work"/> seconds to
    /// produce.
    /// </summary>
    /// <param name="work">The duration of the caravan's journey, in seconds.</param>
    public OrderData ForWagon(long id, int work) => Draw(id, work, kinds: 1, isLong: false);

    /// <summary>Creates the order of a caravan's wagon for goods that are already in the warehouse.</summary>
    public OrderData For(Good good, int count) => Paid(new() { [good.Type] = count });

    OrderData Draw(long id, int work, int kinds, bool isLong)
    {
        var random = new Random(Seed(id));
        // The player has one rabbit at first, so only every third customer may ask for its DNA.
        var isRabbitTired = level <= FirstLevelOfLargeOrders && id % 3 != 0;
        Dictionary<int, int> wanted = [];
        var (space, most) = (Math.Max(1, room / 3), 3 + level / 2);
        for (var left = random.Next(kinds) + 1; left > 0 && space > 0; left--)
        {
            var isFirst = wanted.Count == 0;
            var possible = goods.Where(good => !wanted.ContainsKey(good.Type) && (good.Work <= work || isFirst && isLong)
                && !(isRabbitTired && good.Type == (int)Resource.Type.rabbitDNA)).ToList();
            if (possible.Count == 0 && isFirst)
                possible = [goods.MinBy(good => good.Work)];
            if (possible.Count == 0)
                break;
            var chosen = possible[random.Next(possible.Count)];
            // Limit the amount, so that there is production time left for the other goods of this order.
            var affordable = level < FirstLevelOfLargeOrders && chosen.Work > 4 * Minute ? 1
                : Math.Max(1, Math.Min(Math.Min(most, space), work / left / Math.Max(1, chosen.Work)));
            var count = random.Next((affordable + 1) / 2, affordable + 1);
            wanted[chosen.Type] = count;
            work -= count * chosen.Work;
            space -= count;
        }
        return Paid(wanted);
    }

    OrderData Paid(Dictionary<int, int> wanted)
    {
        double Worth(Func<Good, int> of) => wanted.Sum(item => of(goods.Find(good => good.Type == item.Key)) * item.Value);

        return new()
        {
            Requirements = wanted,
            Money = (int)Math.Ceiling(Pay * Worth(good => good.Price)),
            Xp = (int)Math.Ceiling(Experience * Worth(good => good.Xp)),
        };
    }

    /// <summary>Returns the seed for the random choices in the order with the given id.</summary>
    /// <remarks>Successive ids get very different seeds, because their orders would otherwise be similar.</remarks>
    int Seed(long id) => (int)((ulong)(account.Player.Id * 1_000_003 + id) * 0x9E3779B97F4A7C15 >> 33);

    List<Good> FindGoods()
    {
        var offered = account.Player.Factories.Select(factory => ((Map.MapElement.Type)factory.BaseData.Type).ToString()).Distinct()
            .SelectMany(factory => account.Ask("availableProducts", factory).AsMap!.Values.Select(product => product.AsString))
            .Where(product => Ask(product, "unlockLevel") <= level).ToHashSet();
        Dictionary<string, int?> work = [];
        var goods = offered.Where(product => Work(product) != null)
            .Select(product => new Good(TypeOf(product), Ask(product, "price"), Ask(product, "xp"), Work(product)!.Value))
            .OrderBy(good => good.Type).ToList();
        return goods.Count > 0 ? goods : [new((int)Resource.Type.carrot, Ask("carrot", "price"), Ask("carrot", "xp"), 0)];

        // Returns the total production time, or null if the product or one of its ingredients cannot be made.
        int? Work(string product)
        {
            if (!work.TryGetValue(product, out var known))
                work[product] = known = offered.Contains(product)
                    ? account.Ask("requirements", product).AsMap!.Values.Select(part => part.AsMap!)
                        .Aggregate((int?)Ask(product, "productionTime"),
                            (sum, part) => sum + Work(part["name"].AsString) * part["value"].AsInt)
                    : null;
            return known;
        }
    }

    int Ask(string product, string attribute) => account.Ask(attribute, product).AsInt;

    static int TypeOf(string product) => (int)Enum.Parse<Resource.Type>(product);
}
