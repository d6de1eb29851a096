namespace Pellorin.Trade;

/// <summary>The trade center, a building where traders arrive one after the other and sell their offers to the player.</summary>
/// <remarks>
/// A trader sells each offer once. The offers are saved on this device, so that the same trader is there after a restart.
/// </remarks>
public sealed class TradeCenter : Building
{
    public enum SellingState { none, waiting, selling }

    public delegate void SellingStateChangeHandler(TradeCenter sender);

    public delegate void PackTimeChangeHandler(TradeCenter sender);

    readonly OfferFactory offerFactory;

    public TradeCenter() => offerFactory = new(this);

    /// <summary>Raised when a trader has arrived, or when the offers of the next trader have been created.</summary>
    public event SellingStateChangeHandler? SellingStateChange;

    /// <summary>Raised once a second during the countdown to the trader's arrival or departure.</summary>
    public event PackTimeChangeHandler? PackTimeChange;

    /// <summary>The offers of the current trader. If no trader is there, the offers of the next one.</summary>
    public StorePacks packs { get; private set; } = [];

    public SellingState sellingState =>
        packs.Count == 0 || Now >= packs.deadline ? SellingState.none : Now < packs.arrivalTime
            ? SellingState.waiting : SellingState.selling;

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

    /// <summary>
    /// Replaces the current trader and the trader's offers with new ones. The new trader arrives at once if fastForward is true, otherwise
    /// usually after a pause.
    /// </summary>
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
