namespace Pellorin.Trade;

/// <summary>
/// The board of customers, and those who wait behind it. The server sends both together. When the player has served or
/// deleted somebody, the next one in the queue takes his place at once; the server chooses the same one.
/// </summary>
public sealed class OrderProvider : LoadingStateHandler
{
    /// <param name="Order">The new one.</param>
    /// <param name="Index">Its place on the board.</param>
    public sealed record OrderProviderChangeEventArgs(Order Order, int Index);

    readonly List<OrderCharacter> currentOrderCharacters = [];
    readonly List<OrderData> nextOrdersQueue = [];
    readonly SemaphoreQueue nextOrdersQueueSemaphore = new(1, 1);
    readonly HashSet<long> alreadyReceivedOrderIds = [];

    /// <summary>Their places could not be taken by anybody, since the queue was empty; in the order in which they left.</summary>
    readonly List<Order> deadOrders = [];

    /// <summary>A server that keeps no queue: it alone fills the places.</summary>
    bool usesOldOrderServer;

    public static OrderProvider? Instance => Single<OrderProvider>.Instance;

    /// <summary>A place was added to the board.</summary>
    public event EventHandler<OrderProviderChangeEventArgs>? OrderCreated;

    /// <summary>Somebody else stands at a place.</summary>
    public event EventHandler<OrderProviderChangeEventArgs>? OrderRecreated;

    public IReadOnlyList<OrderCharacter> CurrentOrderCharacters => currentOrderCharacters;

    /// <summary>On the board and in the queue.</summary>
    public int totalOrderCount => _appController.loadingState <= AppController.LoadingStates.loaded
        ? _player.loadedData.Orders?.Count ?? 0
        : _scriptEngine.GetVariable("@orderCount", new("player")).AsInt;

    /// <summary>How long the place of a deleted order stays empty, in seconds.</summary>
    public int GetOrderDelayTime() => _scriptEngine.EvaluateFormula("order_delay", ("n", new(totalOrderCount))).AsInt;

    /// <summary>Takes the server's whole set of orders.</summary>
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

    /// <param name="lateArrival">The new customer only comes when the server has told how long that takes.</param>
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

    /// <summary>
    /// Those who took the place of a deleted customer learn when they can be served. While the board grows, the server may have
    /// them at another place; it learns better with the next order that the player touches.
    /// </summary>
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

    /// <summary>Whom the queue or another place has already does not come twice.</summary>
    bool IsNew(OrderData data, Order dead) => usesOldOrderServer ? !dead.Equals(data) : !alreadyReceivedOrderIds.Contains(data.Id);

    /// <summary>The answer to an older batch brings a queue, but does not know yet that these left: the server will go on like this.</summary>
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
                Qeltlogger.LogErrorFormat("Failed to find order with index {0}, invalid response from server.", currentOrderCharacters.Count);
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
