namespace Pellorin.Trade;

/// <summary>A wagon of a caravan, which the player loads with the requested goods and which returns with a reward.</summary>
/// <remarks>A wagon requests one type of goods.</remarks>
public sealed class PortOrder
{
    public enum State { loading, loaded, hasReward }

    public delegate void StateChangeHandler(PortOrder sender, PortOrderStateChangeArgs args);

    public sealed record PortOrderStateChangeArgs(State newState, State oldState, BaseConfirmPopup.BasePopupArgs? popup)
    {
        /// <summary>The gems that the player paid for missing goods.</summary>
        public object? data => popup?.data;

        public Dictionary<string, object>? payLoad => popup?.payload;
    }

    public PortOrder(OrderData orderData, PortLine line)
    {
        owner = line;
        Update(orderData);
    }

    public event StateChangeHandler? StateChange;

    public PortLine owner { get; }

    /// <summary>The number of the wagon in its caravan, from 1.</summary>
    public int index { get; private set; }

    public Requirement requirement { get; private set; } = null!;
    public int money { get; private set; }
    public int xp { get; private set; }

    /// <summary>The items that the wagon has brought back from its last journey.</summary>
    /// <remarks>The amounts are already doubled if the caravan's boost was active.</remarks>
    public Requirements rewards { get; private set; } = [];

    public State state { get; private set; }
    public bool accomplished => state == State.loaded;

    /// <summary>Whether the wagon is not loaded yet and the player has the requested goods.</summary>
    public bool feasible => requirement.enough && !accomplished;

    public void Update(OrderData data)
    {
        (index, money, xp) = (data.Index, data.Money, data.Xp);
        rewards = new(data.Reward ?? []);
        requirement = new(data.Requirements.First());
        state = data.Accomplished ? State.loaded : rewards.Count > 0 ? State.hasReward : State.loading;
    }

    /// <summary>
    /// Changes the state of the wagon. If the new state is "loaded", also takes the requested goods from the player and pays for them.
    /// </summary>
    /// <param name="args">The result of the popup in which the player confirmed the loading. Null if there was no popup.</param>
    public void RequestChangeState(State newState, BaseConfirmPopup.BasePopupArgs? args)
    {
        var oldState = state;
        state = newState;
        if ((oldState, newState) == (State.loading, State.loaded))
            owner.owner.LoadCargo(this, args);
        StateChange.Raise(handler => handler(this, new(newState, oldState, args)));
        if (accomplished)
            // The caravan may leave only after StateChange, because leaving removes the wagon's row, which starts the payment animation in
            // that event.
            owner.LeaveIfLoaded();
    }
}
