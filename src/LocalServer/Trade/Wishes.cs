namespace Pellorin.LocalServer;

/// <summary>
/// Thinks of what customers and caravans ask for: goods that the player's factories can make now. The same account and number
/// always get the same wish.
/// </summary>
sealed class Wishes
{
    const double Pay = 1.4, Experience = 1.2;
    const int Minute = 60;

    /// <summary>Below it there is one rabbit, one of each other animal, and money for little more.</summary>
    const int LevelOfPlenty = 6;

    readonly Account account;
    readonly int level, room;
    readonly List<Good> goods;

    public Wishes(Account account)
    {
        this.account = account;
        level = account.Player.Level;
        room = account.Player.Supports.Where(thing => thing.Type == (int)Map.MapElement.Type.storage)
            .Sum(storage => account.Ask("capacity", storage).AsInt);
        goods = FindGoods();
    }

    /// <summary>What can be asked for. Work is the time that one takes with all that it is made of, in seconds.</summary>
    public IReadOnlyList<Good> Goods => goods;

    public readonly record struct Good(int Type, int Price, int Xp, int Work);

    /// <summary>One customer in three can be served soon, and one wants what takes long.</summary>
    public OrderData ForCustomer(long id)
    {
        var work = Minute * (id % 3) switch { 0 => 10, 1 => 45, _ => 20 * level };
        var order = Draw(id, (int)work, kinds: 3, isLong: id % 3 == 2);
        order.Id = id;
        return order;
    }

    /// <summary>One kind, which takes no longer to make than the caravan's journey.</summary>
    public OrderData ForWagon(long id, int work) => Draw(id, work, kinds: 1, isLong: false);

    /// <summary>A wagon for what lies in the warehouse.</summary>
    public OrderData For(Good good, int count) => Paid(new() { [good.Type] = count });

    OrderData Draw(long id, int work, int kinds, bool isLong)
    {
        var random = new Random(Seed(id));
        var isRabbitTired = level <= LevelOfPlenty && id % 3 != 0; // or all wait for it
        Dictionary<int, int> wanted = [];
        var (room, most) = (Math.Max(1, this.room / 3), 3 + level / 2);
        for (var left = random.Next(kinds) + 1; left > 0 && room > 0; left--)
        {
            var isFirst = wanted.Count == 0;
            var possible = goods.Where(good => !wanted.ContainsKey(good.Type) && (good.Work <= work || isFirst && isLong)
                && !(isRabbitTired && good.Type == (int)Resource.Type.rabbitDNA)).ToList();
            if (possible.Count == 0 && isFirst)
                possible = [goods.MinBy(good => good.Work)];
            if (possible.Count == 0)
                break;
            var chosen = possible[random.Next(possible.Count)];
            // something is left for the kinds that follow
            var affordable = level < LevelOfPlenty && chosen.Work > 4 * Minute ? 1
                : Math.Max(1, Math.Min(Math.Min(most, room), work / left / Math.Max(1, chosen.Work)));
            var count = random.Next((affordable + 1) / 2, affordable + 1);
            wanted[chosen.Type] = count;
            work -= count * chosen.Work;
            room -= count;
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

    /// <summary>Neighbouring numbers must not bring neighbouring wishes.</summary>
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

        // null for what cannot be made, or not all that it is made of
        int? Work(string product)
        {
            if (!work.TryGetValue(product, out var known))
                work[product] = known = offered.Contains(product)
                    ? account.Ask("requirements", product).AsMap!.Values.Select(part => part.AsMap!)
                        .Aggregate((int?)Ask(product, "productionTime"), (sum, part) => sum + Work(part["name"].AsString) * part["value"].AsInt)
                    : null;
            return known;
        }
    }

    int Ask(string product, string attribute) => account.Ask(attribute, product).AsInt;

    static int TypeOf(string product) => (int)Enum.Parse<Resource.Type>(product);
}
