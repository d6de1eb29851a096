namespace Pellorin.Trade;

/// <summary>Keeps track of the customers at the order station, and fills free positions there from the queue of next customers.</summary>
/// <remarks>
/// The customers whom the player can see are on the board. When a customer was served or sent away, the next one in the queue takes the
/// position at once. The server chooses the same customer.
/// </remarks>
public sealed class OrderProvider : LoadingStateHandler
{
    /// <summary>Describes a customer who has appeared at the order station.</summary>
    /// <param name="Index">The customer's position on the board, from 0.</param>
    public sealed record OrderProviderChangeEventArgs(Order Order, int Index);

    readonly List<OrderCharacter> currentOrderCharacters = [];
    readonly List<OrderData> nextOrdersQueue = [];
    readonly SemaphoreQueue nextOrdersQueueSemaphore = new(1, 1);
    readonly HashSet<long> alreadyReceivedOrderIds = [];

    /// <summary>The orders of customers who have left and whose positions at the order station are still free.</summary>
    /// <remarks>They are in the order in which the customers left. The queue of next customers was empty then.</remarks>
    readonly List<Order> deadOrders = [];

    /// <summary>
    /// Whether the server is an older one, which keeps no queue of customers and fills free positions at the order station itself.
    /// </summary>
    bool usesOldOrderServer;

    public static OrderProvider? Instance => Single<OrderProvider>.Instance;

    /// <summary>Raised when an additional customer has appeared at the order station.</summary>
    public event EventHandler<OrderProviderChangeEventArgs>? OrderCreated;

    /// <summary>Raised when a new customer has taken the position of a previous one at the order station.</summary>
    public event EventHandler<OrderProviderChangeEventArgs>? OrderRecreated;

    public IReadOnlyList<OrderCharacter> CurrentOrderCharacters => currentOrderCharacters;

    /// <summary>The number of customers at the order station and in the queue behind them.</summary>
    public int totalOrderCount => _appController.loadingState <= AppController.LoadingStates.loaded
        ? _player.loadedData.Orders?.Count ?? 0
        : _scriptEngine.GetVariable("@orderCount", new("player")).AsInt;

    /// <summary>Returns how many seconds a new customer takes to arrive after the player has sent one away.</summary>
    public int GetOrderDelayTime() => _scriptEngine.EvaluateFormula("order_delay", ("n", totalOrderCount)).AsInt;

    /// <summary>
    /// Updates the customers at the order station and in the queue with the complete list of orders that the server has sent.
    /// </summary>
    public async Task UpdateOrders(IEnumerable<OrderData> orders)
    {
        var received = orders.ToList();
        var visibleCount = received.Count(IsVisible);
        await nextOrdersQueueSemaphore.WaitAsync();
        try
        {
            if (visibleCount < currentOrderCharacters.Count)
            {
                Qeltlogger.LogError("Received orders have less visible orders than app's current state. "
                    + "Will remove all local orders and replace them with server data.");
                Clear();
            }
            UpdateDeletedOrders(received);
            ReplaceDeadOrders(received);
            var fresh = received.Where(order => alreadyReceivedOrderIds.Add(order.Id)).ToList();
            if (!usesOldOrderServer)
            {
                nextOrdersQueue.AddRange(fresh.Where(IsVisible).OrderBy(order => order.Index));
                nextOrdersQueue.AddRange(fresh.Where(order => !IsVisible(order)).OrderBy(order => order.Id));
                FillDeadPlaces();
            }
        }
        finally
        {
            nextOrdersQueueSemaphore.Release();
        }
        await GrowBoard(received, visibleCount);
    }

    /// <summary>
    /// Moves the next customer from the queue to the given position at the order station. The customer appears at once or, if lateArrival
    /// is true, after a delay, which the server has yet to send.
    /// </summary>
    /// <remarks>If the queue is empty, the position stays empty until the server sends more customers.</remarks>
    public async Task AddNewOrderFromQueue(int orderIndex, bool lateArrival)
    {
        await nextOrdersQueueSemaphore.WaitAsync();
        try
        {
            if (nextOrdersQueue.Count > 0)
                PlaceNext(orderIndex, lateArrival);
            else
            {
                Qeltlogger.LogWarning("No new orders are available in queue.");
                if (orderIndex < currentOrderCharacters.Count)
                {
                    var left = currentOrderCharacters[orderIndex].Order;
                    left.MarkAsDead();
                    deadOrders.Add(left);
                }
            }
        }
        finally
        {
            nextOrdersQueueSemaphore.Release();
        }
    }

    protected override Task OnLoaderKilled()
    {
        _networkManager.EventsReceived += NetworkManager_EventsReceivedHandler;
        try
        {
            _ = _scriptEngine.GetVariable("@orderQueuedSetsCount", new("player"));
        }
        catch (Exception)
        {
            usesOldOrderServer = true;
            Qeltlogger.LogWarning("OrderProvider: Server is using old order mechanism.");
        }
        return Task.CompletedTask;
    }

    protected override void OnDestroyed() => Clear();

    static bool IsVisible(OrderData order) => order.Index != -1;

    void NetworkManager_EventsReceivedHandler(NetworkManager sender, NetEvent.NetworkReceivedEventArgs args)
    {
        if (args.data?.Orders is { } orders)
            UpdateOrders(orders).LogFailure(this);
    }

    void Order_StateChangeHandler(Order sender, Order.OrderStateChangeArgs args)
    {
        if (args.newState is Order.OrderDeliveryState.fulfilled or Order.OrderDeliveryState.deleted)
            AddNewOrderFromQueue(sender.index, lateArrival: args.newState == Order.OrderDeliveryState.deleted).LogFailure(this);
    }

    void Clear()
    {
        foreach (var character in currentOrderCharacters)
            character.Order.Destroy();
        currentOrderCharacters.Clear();
        nextOrdersQueue.Clear();
        alreadyReceivedOrderIds.Clear();
        deadOrders.Clear();
    }

    /// <summary>Sets the arrival times of the customers who replace those that the player has sent away.</summary>
    /// <remarks>
    /// While the board grows, the server may have such a customer at another position. The server corrects this at the latest when the
    /// player serves this customer or sends the customer away.
    /// </remarks>
    void UpdateDeletedOrders(List<OrderData> received)
    {
        for (var i = 0; i < currentOrderCharacters.Count; i++)
            if (currentOrderCharacters[i].Order is { deleted: true, dead: false } order)
            {
                if (received.Find(data => data.Id == order.id && IsVisible(data)) is { } data)
                {
                    data.Index = i;
                    order.UpdateAfterDelete(data);
                }
                else
                    Qeltlogger.LogWarning($"No data received from server in the current batch for deleted order {order.index}. Will skip.");
            }
    }

    void ReplaceDeadOrders(List<OrderData> received)
    {
        for (var i = 0; i < currentOrderCharacters.Count; i++)
        {
            var order = currentOrderCharacters[i].Order;
            if (!order.dead || received.Find(data => data.Index == i && IsNew(data, order)) is not { } data)
                continue;
            Qeltlogger.Log($"Recreating dead order at index {i} with order id {data.Id}");
            RecreateOrderCharacter(data);
            alreadyReceivedOrderIds.Add(data.Id);
        }
    }

    /// <summary>Whether the given data describes a customer who is neither at the order station nor in the queue yet.</summary>
    /// <remarks>If the server keeps no queue, the data is compared with the order of the customer who has left instead.</remarks>
    bool IsNew(OrderData data, Order dead) => usesOldOrderServer ? !dead.Equals(data) : !alreadyReceivedOrderIds.Contains(data.Id);

    /// <summary>Moves customers from the queue to the free positions at the order station.</summary>
    /// <remarks>The server does the same as soon as it knows which customers have left.</remarks>
    void FillDeadPlaces()
    {
        while (deadOrders.Count > 0 && nextOrdersQueue.Count > 0)
            PlaceNext(deadOrders[0].index, deadOrders[0].deleted);
    }

    async Task GrowBoard(List<OrderData> received, int visibleCount)
    {
        while (currentOrderCharacters.Count < visibleCount)
            if (!usesOldOrderServer)
            {
                if (nextOrdersQueue.Count == 0)
                    return;
                await AddNewOrderFromQueue(currentOrderCharacters.Count, lateArrival: false);
            }
            else if (received.Find(data => data.Index == currentOrderCharacters.Count) is { } data)
                AddNewOrder(data);
            else
            {
                Qeltlogger.LogErrorFormat("Failed to find order with index {0}, invalid response from server.",
                    currentOrderCharacters.Count);
                return;
            }
    }

    void PlaceNext(int orderIndex, bool lateArrival)
    {
        var data = nextOrdersQueue[0];
        nextOrdersQueue.RemoveAt(0);
        if (lateArrival)
            data.FinishTime = Order.WaitsForServer;
        data.Index = orderIndex;
        AddNewOrder(data);
        Qeltlogger.Log($"Assigned order id {data.Id} to position {orderIndex}.");
    }

    void AddNewOrder(OrderData data)
    {
        if (data.Index < currentOrderCharacters.Count)
            RecreateOrderCharacter(data);
        else
            CreateOrderCharacter(data);
    }

    void RecreateOrderCharacter(OrderData data)
    {
        var order = new Order(data);
        var left = currentOrderCharacters[data.Index].Order;
        left.Destroy();
        deadOrders.Remove(left);
        currentOrderCharacters[data.Index] = OrderCharacterBuilder.Create(order);
        order.StateChange += Order_StateChangeHandler;
        OrderRecreated.Raise(handler => handler(this, new(order, data.Index)));
    }

    void CreateOrderCharacter(OrderData data)
    {
        var order = new Order(data);
        order.StateChange += Order_StateChangeHandler;
        currentOrderCharacters.Add(OrderCharacterBuilder.Create(order));
        OrderCreated.Raise(handler => handler(this, new(order, currentOrderCharacters.Count - 1)));
    }
}
