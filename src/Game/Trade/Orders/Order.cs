namespace Pellorin.Trade;

/// <summary>A customer's order: the requested goods, the payment, and when the customer can be served.</summary>
/// <remarks>
/// An order reports the player's actions to the server. The caller has to transfer the goods, the money and the experience.
/// </remarks>
public sealed class Order : IContext
{
    public enum OrderDeliveryState { ready, fulfilled, deleted, waiting, dead }

    public delegate void OrderStateChangeHandler(Order sender, OrderStateChangeArgs args);

    public delegate void OrderTimeChangeHandler(Order sender, OrderTimeChangeArgs args);

    public sealed record OrderStateChangeArgs(
        OrderDeliveryState newState, OrderDeliveryState oldState, BaseConfirmPopup.BasePopupArgs? popup = null)
    {
        public object? data => popup?.data;
    }

    /// <summary>The progress of a customer who is on the way: the remaining, the elapsed and the total time, in seconds.</summary>
    public sealed record OrderTimeChangeArgs(int remaining, int elapsed, int totalTime);

    /// <summary>A placeholder for the time when a new customer arrives, used until the server has sent that time.</summary>
    /// <remarks>The new customer replaces one that the player has sent away.</remarks>
    public const int WaitsForServer = int.MaxValue;

    OrderStateChangeHandler? stateChange;

    public Order(OrderData o)
    {
        context = new Context(this);
        deleted = o.FinishTime == WaitsForServer;
        SetData(o);
    }

    public event OrderStateChangeHandler? StateChange
    {
        add => Subscribers.AddOnce(ref stateChange, value);
        remove => Subscribers.Remove(ref stateChange, value);
    }

    /// <summary>Raised once a second while the customer is on the way to the order station.</summary>
    public event OrderTimeChangeHandler? TimeChange;

    public IContext context { get; }

    /// <summary>The customer's position among the customers at the order station, from 0.</summary>
    public int index { get; private set; }

    public long id { get; private set; }
    public int money { get; private set; }
    public int xp { get; private set; }

    /// <summary>The time from which the customer can be served, in seconds since 1970.</summary>
    public int finishTime { get; private set; }

    /// <summary>The rewards for the order in addition to money and experience.</summary>
    public Requirements rewards { get; private set; } = [];

    public Requirements requirements { get; private set; } = [];

    /// <summary>The time in seconds after which a new customer arrives in place of one whom the player has sent away.</summary>
    public int deleteTime { get; private set; }

    public int startTime { get; private set; }
    public bool deleted { get; private set; }
    public bool fulfilled { get; private set; }

    /// <summary>Whether the customer has left and no new customer has taken the free position, because the queue was empty.</summary>
    public bool dead { get; private set; }

    public OrderDeliveryState orderDeliveryState =>
        dead ? OrderDeliveryState.dead
        : Now < finishTime ? deleted ? OrderDeliveryState.deleted : OrderDeliveryState.waiting
        : fulfilled ? OrderDeliveryState.fulfilled : OrderDeliveryState.ready;

    /// <summary>Whether the player has all goods that the customer requests.</summary>
    public bool feasible => requirements.Count > 0 && requirements.enough;

    static int Now => TimeManagerCore.UtcNowTimestamp;

    public Variant getVariable(string name) => context.getVariable(name);

    public void setVariable(string name, Variant value) => context.setVariable(name, value);

    /// <summary>
    /// Marks the order as fulfilled and reports it to the server, with the gems that the player has paid, or earned by watching a video,
    /// for missing goods.
    /// </summary>
    /// <remarks>The caller has to transfer the goods and the payment.</remarks>
    public void Fill(int gemCount, int adsGemGain)
    {
        NetworkManager.instance!.Tell("OnCompleteOrder", ("orderIndex", index), ("orderId", id), ("xp", xp), ("price", money),
            ("requirement", requirements.FirstOrDefault()?.name ?? ""),
            ("gems", gemCount), ("cgem", Player.instance!.pearl), AdsManager.VideoGemsParameter(adsGemGain));
        fulfilled = true;
        Raise(OrderDeliveryState.fulfilled, OrderDeliveryState.ready);
    }

    /// <summary>Sends the customer away, so that another customer arrives at the same position after a delay.</summary>
    public void Delete()
    {
        deleted = true;
        NetworkManager.instance!.Tell("OnDeleteOrder", [("orderIndex", index), ("orderId", id)], instant: true);
        startTime = Now;
        deleteTime = OrderProvider.Instance!.GetOrderDelayTime();
        finishTime = startTime + deleteTime;
        StartWaiting();
        Raise(OrderDeliveryState.deleted, OrderDeliveryState.ready);
    }

    /// <summary>Ends the wait for the customer for the given price in gems, so that the player can serve the customer now.</summary>
    /// <remarks>A price of 0 means that the wait was free or has ended by itself.</remarks>
    public void SkipGems(int skipGemCost)
    {
        // A wait can end by itself while the game is still loading. The price is then 0, and the PurchaseManager does not exist yet.
        if (skipGemCost > 0
            && !PurchaseManager.instance!.TryToConsumeGem(skipGemCost, Player.ResourceUpdateEvent.OrderFulfilled, ""))
            return;
        NetworkManager.instance!.Tell("OnSkipOrderDelay",
            ("orderIndex", index), ("orderId", id), ("gems", skipGemCost), ("cgem", Player.instance!.pearl));
        StopWaiting();
        finishTime = Now;
        Raise(OrderDeliveryState.ready, OrderDeliveryState.waiting);
    }

    /// <summary>
    /// Updates the order with the server's data about the new customer, after the player has sent the previous customer away.
    /// </summary>
    public void UpdateAfterDelete(OrderData o)
    {
        if (!deleted)
        {
            Qeltlogger.LogWarning("Order was not marked as deleted, but UpdateAfterDelete was called for it.");
            return;
        }
        (dead, deleted, fulfilled) = (false, false, false);
        SetData(o);
        Raise(OrderDeliveryState.waiting, OrderDeliveryState.deleted);
    }

    public void MarkAsDead() => dead = true;

    /// <summary>Stops the order's timer and removes its event handlers, because the customer leaves the order station.</summary>
    public void Destroy()
    {
        StopWaiting();
        stateChange = null;
    }

    /// <summary>Whether the given data has the same requested goods and the same payment as this order.</summary>
    /// <remarks>The data may belong to another customer.</remarks>
    public bool Equals(OrderData o) =>
        money == o.Money && xp == o.Xp && AreSame(requirements, o.Requirements) && AreSame(rewards, o.Reward ?? []);

    static bool AreSame(Requirements items, Dictionary<int, int> counts) => items.Count == counts.Count
        && items.TrueForAll(item => counts.TryGetValue((int)item.product.type, out var count) && count == item.count);

    void SetData(OrderData o)
    {
        (index, id, money, xp, finishTime) = (o.Index, o.Id, o.Money, o.Xp, o.FinishTime);
        (rewards, requirements) = (new(o.Reward ?? []), new(o.Requirements));
        deleteTime = OrderProvider.Instance!.GetOrderDelayTime();
        startTime = finishTime - deleteTime;
        if (orderDeliveryState is OrderDeliveryState.deleted or OrderDeliveryState.waiting)
            StartWaiting();
    }

    void StartWaiting()
    {
        if (TimeManager.instance is { } time)
            time.SecondPulse += TimeManager_SecondPulseHandler;
    }

    void StopWaiting()
    {
        if (TimeManager.instance is { } time)
            time.SecondPulse -= TimeManager_SecondPulseHandler;
        TimeChange = null;
    }

    void TimeManager_SecondPulseHandler(TimeManager sender, Events.TimeChangeEventArgs args)
    {
        var remaining = finishTime - args.utcNow;
        TimeChange.Raise(handler => handler(this, new(remaining, args.utcNow - startTime, deleteTime)));
        if (remaining <= 0)
            SkipGems(0);
    }

    void Raise(OrderDeliveryState newState, OrderDeliveryState oldState) =>
        stateChange.Raise(handler => handler(this, new(newState, oldState)));
}
