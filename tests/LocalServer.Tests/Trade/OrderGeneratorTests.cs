/*
 * Generates orders for accounts that own each factory their level allows, and checks amounts,
 * rewards and work against the product data. One test covers customers at levels 1 to 40, the
 * other compares a customer's payment with the trader's price.
 */
namespace Pellorin.LocalServer;

/// <summary>Checks the orders of customers and caravans against the tables of the rules.</summary>
public sealed class OrderGeneratorTests : RulesTest
{
    const int Minute = 60;

    public static IEnumerable<object[]> Levels => Enumerable.Range(1, 40).Select(level => new object[] { level });

    [Theory, MemberData(nameof(Levels))]
    public void Customers_order_only_what_the_player_can_make(int level)
    {
        var wishes = new OrderGenerator(AccountWithAllFactories(level));
        var orders = Enumerable.Range(1, 999).Select(id => wishes.ForCustomer(id)).ToList();

        // The level is given to the game's player too, because a product is asked whether it is
        // locked without naming an account.
        Player.level = level;
        Assert.All(orders, order =>
        {
            Assert.InRange(order.Requirements.Count, 1, 3);
            Assert.All(order.Requirements, wish =>
            {
                Assert.False(new Product(wish.Key).locked, $"{new Product(wish.Key).name} is locked");
                // The limit grows with every second level: 3 pieces at level 1, 13 at level 20, 23
                // at level 40.
                Assert.InRange(wish.Value, 1, 3 + level / 2);
            });
            Assert.InRange(order.Requirements.Values.Sum(), 1, 225 / 3); // The warehouse of this city has space for 225 items.
            Assert.True(order.Money > 0 && order.Xp > 0);
        });
        var asked = orders.SelectMany(order => order.Requirements.Keys).ToHashSet();
        // Each product the generator can choose must occur somewhere in the 999 orders; the names
        // of those that do not appear in the failure.
        Assert.Equal([], wishes.Goods.Where(good => !asked.Contains(good.Type)).Select(good => new Product(good.Type).name));
        // At least one of three consecutive customers can be served soon.
        Assert.All(orders.Chunk(3), three => Assert.Contains(three, order => Work(order) <= 10 * Minute));
    }

    /// <summary>Otherwise players could earn money with the trader's goods, or would lose money when they serve customers.</summary>
    [Fact]
    public void Customers_pay_more_than_the_warehouse_but_less_than_the_trader_charges()
    {
        var account = AccountWithAllFactories(20);
        var carrot = new Product("carrot");
        // Ten carrots must bring at least half their total price, and at most what the trader asks
        // for ten.
        var paid = new OrderGenerator(account).For(new((int)carrot.type, carrot.price, carrot.xp, 0), 10).Money;

        var dealer = account.Ask("tradePrice", "tradeCenter", ("product_price", carrot.price), ("count", 10)).AsInt;

        Assert.InRange(paid, carrot.price * 10 * 0.5, dealer);
        Assert.Equal(0, dealer % 100);
    }

    /// <summary>
    /// Two pieces of 120 seconds and one of 60 make 300, well within the ten minutes allowed.
    /// </summary>
    static int Work(OrderData order) => order.Requirements.Sum(wish => new Product(wish.Key).totalProductionTime * wish.Value);

    /// <summary>
    /// The new city's own factories are removed first, so that there is exactly one of each kind
    /// that is unlocked and has a positive construction limit.
    /// </summary>
    static Account AccountWithAllFactories(int level)
    {
        var player = Content.CreateCity();
        player.Level = level;
        player.Factories.Clear();
        var account = new Account(new() { Player = player, Waiting = [] }, Content);
        foreach (var kind in account.GetNamesInTable("factory"))
            if (account.Ask("unlockLevel", kind).AsInt <= level && account.Ask("constructionLimit", kind).AsInt > 0)
                player.Add(new() { Type = (int)Enum.Parse<MapElement.Type>(kind), Level = 1 });
        return account;
    }
}
