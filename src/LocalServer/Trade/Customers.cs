namespace Pellorin.LocalServer;

/// <summary>
/// Who stands at the board and who waits behind it. The game puts the next one from the queue on a free place by itself: it is
/// the one with the lowest id, here as there. The first ones come with the city (<see cref="City"/>).
/// </summary>
static class Customers
{
    const int InQueue = -1;

    /// <summary>Who comes with an order, and how long it takes, go round with its number.</summary>
    const int Persons = 4, Lengths = 3;

    public static void AddTo(GameServer server)
    {
        server.On("OnCompleteOrder", Serve);
        server.On("OnDeleteOrder", action =>
        {
            if (action.Player.Level == 1)
                KeepWish(Find(action), Next(action.Player.Orders));
            Replace(action, finishTime: action.Time + action.Account.Evaluate("order_delay", ("n", action.Account.Ask("orderCount", "player"))).AsInt);
        });
        server.On("OnSkipOrderDelay", action => Find(action).FinishTime = action.Time);
        server.On("OnLevelUp", action =>
        {
            FillUp(action.Account);
            action.Answer.Orders = action.Player.Orders;
        });
        server.LoggingIn += FillUp;
    }

    static void Serve(PlayerAction action)
    {
        var order = Find(action);
        action.Account.Deliver(order);
        action.Account.Give(order.Reward);
        Replace(action, finishTime: action.Time);
    }

    /// <summary>A beginner learns with what the first ones want, whoever brings it.</summary>
    static void KeepWish(OrderData left, OrderData next) =>
        (next.Requirements, next.Money, next.Xp, next.Reward) = (left.Requirements, left.Money, left.Xp, left.Reward);

    static void Replace(PlayerAction action, int finishTime)
    {
        var (orders, order) = (action.Player.Orders, Find(action));
        var next = Next(orders);
        (next.Index, next.FinishTime) = (order.Index, finishTime);
        orders.Remove(order);
        FillUp(action.Account);
        action.Answer.Orders = orders;
    }

    /// <summary>While the board grows, a customer may stand at another place than in the game. The player is right.</summary>
    static OrderData Find(PlayerAction action)
    {
        var (orders, id, index) = (action.Player.Orders, long.Parse(action["orderId"]), action.Number("orderIndex"));
        var order = orders.Find(order => order.Id == id) ?? throw new KeyNotFoundException($"there is no order {id}");
        if (orders.Find(other => other.Index == index) is { } other && other != order)
            (other.Index, order.Index) = (order.Index, index);
        return order;
    }

    static OrderData Next(List<OrderData> orders) => orders.Where(order => order.Index == InQueue).MinBy(order => order.Id)!;

    /// <summary>A place that the board gains goes to the next one in the queue, and the queue is filled.</summary>
    static void FillUp(Account account)
    {
        var (orders, wishes) = (account.Player.Orders, (Wishes?)null);
        var places = account.Ask("orderPlaces", "player").AsInt;
        var total = account.Ask("orderCount", "player").AsInt;
        while (orders.Count < total)
            orders.Add(Invite(account, wishes ??= new(account), ChooseNumber(orders)));
        for (var index = orders.Count(order => order.Index != InQueue); index < places; index++)
            Next(orders).Index = index;
    }

    /// <summary>
    /// The number tells who comes, and how long his wish takes. So the new one is whoever is missed most, above all at the board,
    /// and his wish is as long as that of the very next one.
    /// </summary>
    static long ChooseNumber(List<OrderData> orders)
    {
        var next = orders.Select(order => order.Id).Append(0).Max() + 1;
        return Enumerable.Range(0, Persons).Select(step => next + step * Lengths)
            .MinBy(id => orders.Where(order => order.Id % Persons == id % Persons).Sum(order => order.Index == InQueue ? 2 : 3));
    }

    /// <summary>Those who build their first houses get material with each order, later with each that takes long.</summary>
    static OrderData Invite(Account account, Wishes wishes, long id)
    {
        var order = wishes.ForCustomer(id);
        order.Index = InQueue;
        if (account.Player.Level <= 10)
            order.Reward = account.PromiseMaterial(1 + (int)(id % 2));
        else if (id % 3 == 2)
            order.Reward = account.PromiseMaterial(1);
        return order;
    }
}
