namespace Pellorin.Trade;

/// <summary>One wagon of a caravan.</summary>
public sealed class PortOrder
{
    public enum State { loading, loaded, hasReward }

    public delegate void StateChangeHandler(PortOrder sender, PortOrderStateChangeArgs args);

    public sealed record PortOrderStateChangeArgs(State newState, State oldState, BaseConfirmPopup.BasePopupArgs? popup)
    {
        /// <summary>The gems that were paid.</summary>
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

    /// <summary>Its number in the line.</summary>
    public int index { get; private set; }

    public Requirement requirement { get; private set; } = null!;
    public int money { get; private set; }
    public int xp { get; private set; }

    /// <summary>What it brought from its last journey, the boost included.</summary>
    public Requirements rewards { get; private set; } = [];

    public State state { get; private set; }
    public bool accomplished => state == State.loaded;

    /// <summary>The player has what it asks for.</summary>
    public bool feasible => requirement.enough && !accomplished;

    public void Update(OrderData data)
    {
        (index, money, xp) = (data.Index, data.Money, data.Xp);
        rewards = new(data.Reward ?? []);
        requirement = new(data.Requirements.First());
        state = data.Accomplished ? State.loaded : rewards.Count > 0 ? State.hasReward : State.loading;
    }

    /// <param name="args">What the popup that confirmed it says, if one did.</param>
    public void RequestChangeState(State newState, BaseConfirmPopup.BasePopupArgs? args)
    {
        var oldState = state;
        state = newState;
        if ((oldState, newState) == (State.loading, State.loaded))
            owner.owner.LoadCargo(this, args);
        StateChange.Raise(handler => handler(this, new(newState, oldState, args)));
        if (accomplished)
            owner.LeaveIfLoaded(); // after the wagon's row has shown what the load pays: the row goes with the caravan
    }
}
