namespace Pellorin.EndToEnd;

/// <summary>
/// Tests how waiting customers take the free positions at the order station. The game and the server choose the next customer
/// independently, and must choose the same.
/// </summary>
public sealed class CustomersTests : GameplayTest
{
    static IReadOnlyList<OrderCharacter> Board => OrderProvider.Instance!.CurrentOrderCharacters;

    [Fact]
    public void The_order_station_matches_the_servers_orders_after_lost_connections_and_a_restart()
    {
        var random = new Random(5);
        for (var round = 0; round < 60; round++)
        {
            var order = Board[random.Next(Board.Count)].Order;
            if (order.orderDeliveryState == Order.OrderDeliveryState.ready)
                if (random.Next(3) > 0)
                    Serve(order);
                else
                    order.Delete();
            else if (order.orderDeliveryState == Order.OrderDeliveryState.waiting)
                order.SkipGems(random.Next(2));
            Pass(random.Next(4));
            IsOnline = random.Next(5) > 0 && round < 55;
            if (round == 30)
            {
                IsOnline = true;
                StartServer();
                StartGame();
            }
        }
        IsOnline = true;
        Pass(70);

        Assert.Equal(Account.Orders.Where(order => order.Index >= 0).OrderBy(order => order.Index).Select(order => order.Id),
            Board.Select(customer => customer.Order.id));
        Assert.DoesNotContain(Board, customer => customer.Order.dead);
        Assert.Equal(Account.Money, Player.money);
        Assert.Equal(Account.Xp, Player.xp);
        Assert.Equal(Account.Storage[(int)Resource.Type.brick], Player.storage.Count(Resource.Type.brick));
    }

    /// <summary>Without a connection, the player serves so many customers that nobody is left to take the empty positions.</summary>
    /// <param name="lateResponse">
    /// Whether the player serves the last customers while the response that brings new customers is on its way.
    /// </param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Empty_positions_at_the_order_station_are_filled_when_the_connection_returns(bool lateResponse)
    {
        IsOnline = false;
        ServeNext(12);
        if (lateResponse)
        {
            var (answer, isAsked) = (Server.Paths["event/fire"], false);
            Server.Paths["event/fire"] = request =>
            {
                isAsked = true;
                return answer(request) with { After = TimeSpan.FromSeconds(3) };
            };
            IsOnline = true;
            PassUntil(() => isAsked);
        }
        ServeNext(3);
        Assert.Equal(3, Board.Count(customer => customer.Order.dead));

        IsOnline = true;
        PassUntil(() => !Board.Any(customer => customer.Order.dead));

        Pass(40);
        Assert.Equal(Account.Orders.Where(order => order.Index >= 0).OrderBy(order => order.Index).Select(order => order.Id),
            Board.Select(customer => customer.Order.id));
    }

    [Fact]
    public void A_new_customer_replaces_a_deleted_one_after_a_delay()
    {
        var (left, next) = (Board[2].Order, Board.Count);
        IsOnline = false;
        left.Delete();
        Pass(0.2);
        Assert.Equal(Order.OrderDeliveryState.deleted, Board[2].Order.orderDeliveryState);

        IsOnline = true;
        PassUntil(() => Board[2].Order.orderDeliveryState == Order.OrderDeliveryState.waiting);
        Assert.NotEqual(left.id, Board[2].Order.id);
        Assert.InRange(Board[2].Order.finishTime - TimeManagerNow, 1, 60 * next);

        Pass(60 * next, frame: 0.5);
        Assert.Equal(Order.OrderDeliveryState.ready, Board[2].Order.orderDeliveryState);
        Pass(5); // The game must not report the end of the wait again every second.
        Assert.Single(SentEvents, sent => sent.StartsWith("OnSkipOrderDelay"));
    }

    static int TimeManagerNow => Protocol.TimeManagerCore.UtcNowTimestamp;

    void ServeNext(int count)
    {
        for (var i = 0; i < count; i++)
        {
            Serve(Board.First(customer => customer.Order.orderDeliveryState == Order.OrderDeliveryState.ready).Order);
            Pass(0.3);
        }
    }

    /// <summary>Serves a customer as the order screen does. Adds the missing goods first.</summary>
    static void Serve(Order order)
    {
        foreach (var wish in order.requirements)
            Player.storage.Increase(wish.product.type, Math.Max(0, wish.count - wish.product.numAvailables));
        order.Fill(0, 0);
        foreach (var wish in order.requirements)
            Player.RemoveResource(wish, Player.ResourceUpdateEvent.OrderFulfilled, "");
        Player.AddMoney(order.money, Player.ResourceUpdateEvent.OrderFulfilled, "");
        Player.xp += order.xp;
        foreach (var reward in order.rewards)
            Player.AddResource(reward, Player.ResourceUpdateEvent.OrderFulfilled, "");
    }
}
