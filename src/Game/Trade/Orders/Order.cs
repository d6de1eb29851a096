namespace Pellorin.Trade;

/// <summary>
/// What one customer wants and pays. It keeps the time and tells the server what the player does; goods, money and experience
/// are moved by whoever calls it.
/// </summary>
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

    /// <summary>In seconds.</summary>
    public sealed record OrderTimeChangeArgs(int remaining, int elapsed, int totalTime);

    /// <summary>The finish time of a customer who took the place of a deleted one, until the server tells how long he takes.</summary>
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

    /// <summary>Every second of a wait.</summary>
    public event OrderTimeChangeHandler? TimeChange;

    public IContext context { get; }

    /// <summary>The place on the board, from 0.</summary>
    public int index { get; private set; }

    public long id { get; private set; }
    public int money { get; private set; }
    public int xp { get; private set; }

    /// <summary>From then on the order can be served; in seconds since 1970.</summary>
    public int finishTime { get; private set; }

    /// <summary>Seconds since the customer came; 0 if the server has not told when that was.</summary>
    public int waitingTime => orderDeliveryState == OrderDeliveryState.ready && finishTime > 0 ? Now - finishTime : 0;

    /// <summary>What comes on top of money and experience.</summary>
    public Requirements rewards { get; private set; } = [];

    public Requirements requirements { get; private set; } = [];

    /// <summary>How long the wait takes, in seconds.</summary>
    public int deleteTime { get; private set; }

    public int startTime { get; private set; }
    public bool deleted { get; private set; }
    public bool fulfilled { get; private set; }

    /// <summary>Nobody was there to take this customer's place.</summary>
    public bool dead { get; private set; }

    public OrderDeliveryState orderDeliveryState =>
        dead ? OrderDeliveryState.dead
        : Now < finishTime ? deleted ? OrderDeliveryState.deleted : OrderDeliveryState.waiting
        : fulfilled ? OrderDeliveryState.fulfilled : OrderDeliveryState.ready;

    /// <summary>The player has all that is asked for.</summary>
    public bool feasible => requirements.Count > 0 && requirements.enough;

    static int Now => TimeManagerCore.UtcNowTimestamp;

    public Variant getVariable(string name) => context.getVariable(name);

    public void setVariable(string name, Variant value) => context.setVariable(name, value);

    /// <param name="gemCount">What the player paid for missing goods.</param>
    /// <param name="adsGemGain">What a video paid for them in his place.</param>
    public void Fill(int gemCount, int adsGemGain)
    {
        NetworkManager.instance!.Tell("OnCompleteOrder", ("orderIndex", index), ("orderId", id), ("xp", xp), ("price", money),
            ("requirement", requirements.FirstOrDefault()?.name ?? ""),
            ("gems", gemCount), ("cgem", Player.instance!.pearl), AdsManager.Paid(adsGemGain));
        fulfilled = true;
        Raise(OrderDeliveryState.fulfilled, OrderDeliveryState.ready);
    }

    /// <summary>Sends the customer away.</summary>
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

    /// <summary>Ends the wait. It ends by itself for 0 gems, which can happen before there is a store.</summary>
    public void SkipGems(int skipGemCost)
    {
        if (skipGemCost > 0
            && !PurchaseManager.instance!.TryToConsumeGem(skipGemCost, Player.ResourceUpdateEvent.OrderFulfilled, ""))
            return;
        NetworkManager.instance!.Tell("OnSkipOrderDelay",
            ("orderIndex", index), ("orderId", id), ("gems", skipGemCost), ("cgem", Player.instance!.pearl));
        StopWaiting();
        finishTime = Now;
        Raise(OrderDeliveryState.ready, OrderDeliveryState.waiting);
    }

    /// <summary>The server has told about the customer who took the place of a deleted one.</summary>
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

    /// <summary>The customer leaves the board.</summary>
    public void Destroy()
    {
        StopWaiting();
        stateChange = null;
    }

    /// <summary>The same wish for the same pay, whoever has it.</summary>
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
