namespace Pellorin.LocalServer;

/// <summary>
/// Manages the customers at the order station, whom the player can serve, and the customers who wait for a free position there.
/// </summary>
/// <remarks>
/// When a position on the board becomes free, game and server both fill it with the queued customer who has the lowest id. The first
/// customers come from the description of the city (<see cref="City"/>).
/// </remarks>
static class Customers
{
    const int InQueue = -1;

    /// <summary>The number of different customers.</summary>
    /// <remarks>The order's id selects the customer.</remarks>
    const int Persons = 4;

    /// <summary>The number of different production times for an order.</summary>
    /// <remarks>The order's id selects the production time.</remarks>
    const int Lengths = 3;

    /// <summary>The number of different texts that a customer can say.</summary>
    /// <remarks>The order's money selects the text.</remarks>
    const int Lines = 4;

    public static void AddTo(GameServer server)
    {
        server.On("OnCompleteOrder", Serve);
        server.On("OnDeleteOrder", action =>
        {
            if (action.Player.Level == 1)
                KeepWish(Find(action), Next(action.Player.Orders));
            Replace(action, finishTime: action.Time
                + action.Account.Evaluate("order_delay", ("n", action.Account.Ask("orderCount", "player"))).AsInt);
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

    /// <summary>Gives the next customer the order of the customer whom the player has sent away.</summary>
    /// <remarks>A beginner learns the game with the first orders, so none of them may be lost.</remarks>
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

    /// <summary>Returns the customer's order to which an event refers.</summary>
    /// <remarks>
    /// If the customer is at another position on the board than in the game, moves the customer to the game's position. This can happen
    /// while the board grows.
    /// </remarks>
    static OrderData Find(PlayerAction action)
    {
        var (orders, id, index) = (action.Player.Orders, long.Parse(action["orderId"]), action.Number("orderIndex"));
        var order = orders.Find(order => order.Id == id) ?? throw new KeyNotFoundException($"there is no order {id}");
        if (orders.Find(other => other.Index == index) is { } other && other != order)
            (other.Index, order.Index) = (order.Index, index);
        return order;
    }

    static OrderData Next(List<OrderData> orders) => orders.Where(order => order.Index == InQueue).MinBy(order => order.Id)!;

    /// <summary>Creates new customers for the queue, and moves queued customers to the free positions at the order station.</summary>
    static void FillUp(Account account)
    {
        var (orders, wishes) = (account.Player.Orders, (OrderGenerator?)null);
        var places = account.Ask("orderPlaces", "player").AsInt;
        var total = account.Ask("orderCount", "player").AsInt;
        while (orders.Count < total)
            orders.Add(Invite(account, wishes ??= new(account), ChooseNumber(orders)));
        for (var index = orders.Count(order => order.Index != InQueue); index < places; index++)
            Next(orders).Index = index;
    }

    /// <summary>Returns the id for the next order, which also decides which customer brings it.</summary>
    /// <remarks>
    /// Orders that take long to produce stay on the board. To prevent them from all belonging to the same customer, such an order can get
    /// the id of a later order with the same production time.
    /// </remarks>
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

    /// <summary>Creates the order of a new customer, who first waits in the queue.</summary>
    /// <remarks>Players at low levels get building materials with each order, others only with orders that take long.</remarks>
    static OrderData Invite(Account account, OrderGenerator wishes, long id)
    {
        var order = wishes.ForCustomer(id);
        order.Index = InQueue;
        if (account.Player.Orders.Where(other => IsSamePerson(other, id)).MaxBy(other => other.Id) is { } last)
            // Change the money slightly, so that the customer says something else than last time.
            order.Money += (Lines + 1 + (last.Money - order.Money) % Lines) % Lines;
        if (account.Player.Level <= 10)
            order.Reward = account.PromiseMaterial(1 + (int)(id % 2));
        else if (IsPatient(id))
            order.Reward = account.PromiseMaterial(1);
        return order;
    }
}
