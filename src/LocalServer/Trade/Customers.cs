namespace Pellorin.LocalServer;

/// <summary>
/// Who stands at the board and who waits behind it. The game puts the next one from the queue on a free place by itself: it is
/// the one with the lowest id, here as there. The first ones come with the city (<see cref="City"/>).
/// </summary>
static class Customers
{
    const int InQueue = -1;

    /// <summary>Who comes with an order, and how long it takes, go round with its number; what he says, with the money.</summary>
    const int Persons = 4, Lengths = 3, Lines = 4;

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
    /// Whoever wants what takes long stays at the board. Lest they all be one person, such a customer may take the number of one
    /// who would want as much a little later.
    /// </summary>
    static long ChooseNumber(List<OrderData> orders)
    {
        var next = orders.Select(order => order.Id).Append(0).Max() + 1;
        return IsPatient(next)
            ? Enumerable.Range(0, Persons).Select(step => next + step * Lengths)
                .MinBy(id => orders.Count(order => IsPatient(order.Id) && IsSamePerson(order, id)))
            : next;
    }

    static bool IsPatient(long id) => id % Lengths == 2;

    static bool IsSamePerson(OrderData order, long id) => order.Id % Persons == id % Persons;

    /// <summary>Those who build their first houses get material with each order, later with each that takes long.</summary>
    static OrderData Invite(Account account, Wishes wishes, long id)
    {
        var order = wishes.ForCustomer(id);
        order.Index = InQueue;
        if (account.Player.Orders.Where(other => IsSamePerson(other, id)).MaxBy(other => other.Id) is { } last)
            order.Money += (Lines + 1 + (last.Money - order.Money) % Lines) % Lines; // he says something else now
        if (account.Player.Level <= 10)
            order.Reward = account.PromiseMaterial(1 + (int)(id % 2));
        else if (IsPatient(id))
            order.Reward = account.PromiseMaterial(1);
        return order;
    }
}
