namespace Pellorin.Trade;

/// <summary>
/// A dealer comes here for a while, sells each of his offers once, and leaves. The offers lie on this device: a restart finds
/// the same dealer.
/// </summary>
public sealed class TradeCenter : Building
{
    public enum SellingState { none, waiting, selling }

    public delegate void SellingStateChangeHandler(TradeCenter sender);

    public delegate void PackTimeChangeHandler(TradeCenter sender);

    readonly OfferFactory offerFactory;

    public TradeCenter() => offerFactory = new(this);

    /// <summary>A dealer has come, or another one is on his way.</summary>
    public event SellingStateChangeHandler? SellingStateChange;

    /// <summary>Another second until he comes or leaves.</summary>
    public event PackTimeChangeHandler? PackTimeChange;

    /// <summary>The present dealer's offers, or the next one's.</summary>
    public StorePacks packs { get; private set; } = [];

    public SellingState sellingState =>
        packs.Count == 0 || Now >= packs.deadline ? SellingState.none : Now < packs.arrivalTime ? SellingState.waiting : SellingState.selling;

    public int waitingCoolDown => GetVariable(nameof(waitingCoolDown)).AsInt;

    public int sellingCoolDown => GetVariable(nameof(sellingCoolDown)).AsInt;

    static int Now => TimeManagerCore.UtcNowTimestamp;

    public override void Init(BuildingData? buildingData)
    {
        base.Init(buildingData);
        if (level < 1 || state != State.normal || AppController.MAP_VISIT)
            return;
        packs = StorePacks.RestoreOfferData();
        if (sellingState != SellingState.none && packs.arrivalTime <= Now + waitingCoolDown)
            StartRelatedCountdowns();
        else
            RequestNewOffers(fastForward: false);
    }

    /// <param name="fastForward">The next dealer is here at once.</param>
    public void RequestNewOffers(bool fastForward)
    {
        packs = offerFactory.GetNewOffers(fastForward);
        SellingStateChange.Raise(handler => handler(this));
        StartRelatedCountdowns();
    }

    public void StartRelatedCountdowns()
    {
        if (sellingState == SellingState.waiting)
            StartCountdown(packs.arrivalTime - Now, WaitingCallback, autoStop: true);
        else if (sellingState == SellingState.selling)
            StartCountdown(packs.deadline - Now, SellingCallback, autoStop: true);
    }

    public override bool Select(bool holdSelect)
    {
        var isSelected = base.Select(holdSelect);
        if (isSelected && !holdSelect && level > 0 && state == State.normal)
            _navigator.Push(Navigator.ScreenType.tradecenter, new(this, null));
        return isSelected;
    }

    protected override void StateChangeHandler(Building sender, BuildingEvent.StateArgs args)
    {
        base.StateChangeHandler(sender, args);
        if (args is { oldState: State.opening, newState: State.normal })
            RequestNewOffers(fastForward: true);
    }

    void WaitingCallback(int remaining, int elapsed, int total)
    {
        if (remaining > 0)
        {
            PackTimeChange.Raise(handler => handler(this));
            return;
        }
        SellingStateChange.Raise(handler => handler(this));
        StartRelatedCountdowns();
    }

    void SellingCallback(int remaining, int elapsed, int total)
    {
        if (remaining > 0)
            PackTimeChange.Raise(handler => handler(this));
        else
            RequestNewOffers(fastForward: false);
    }
}
