namespace Pellorin.Social;

/// <summary>
/// The player's part in the race of the tribes: in which state he is, and how long that lasts. What the server tells of it
/// comes by request, in the tribe's chat, and live on the race's own channel; any of them may fail, and the others make up for it.
/// </summary>
public sealed partial class CoopManager : LoadingStateHandler
{
    public enum CoopState
    {
        /// <summary>Before the first look.</summary>
        None,

        NotEnrolled,
        WaitingForStart,
        DuringTheEvent,
        WaitingForCollectReward,
        CollectReward,
        noTribe,

        /// <summary>There is a race, without the player: he has changed his tribe since it began.</summary>
        WaitingForNextCoopEvent,
    }

    const float HarborDelay = 0.5f;

    /// <summary>Seconds after which missing news are asked for.</summary>
    const float NewsDelay = 15;

    CoopDataChatController? dataChatController;

    /// <summary>The race is over, and its reward has not come yet.</summary>
    bool waitingForPlayerInfo;

    bool isRequestedCurrentCoopAPI;

    /// <summary>The race whose reward the player has chosen: an answer that was on its way does not bring it back.</summary>
    int collectedCoopId;

    /// <summary>The start for which the tribe's record was asked anew: once is enough.</summary>
    int passedStart;

    public static CoopManager? instance => Single<CoopManager>.Instance;

    public event CoopEvents.CoopDataUpdateHandler? OnCoopDataUpdated;
    public event CoopEvents.CoopStateChangeHandler? OnCoopStateChange;
    public event CoopEvents.CoopEventFinishHandler? OnCoopEventFinish;
    public event CoopEvents.CoopScoreChangeHandler? OnCoopScoreChanged;
    public event CoopEvents.CoopNewShipChoosedHandler? OnNewShipChoosed;
    public event CoopEvents.CoopShipFullyDelivered? OnCoopShipFullyDelivered;
    public event CoopEvents.CoopTribeScoresUpdateHandler? OnCoopTribeScoresUpdated;

    /// <summary>The portal of the tribes' ship opens or closes.</summary>
    public event CoopEvents.CoopElementAnimationStateHandler? OnCoopElementAnimationState;

    public Coop coop { get; } = new();

    public ShipElement.AnimationState portalState
    {
        get;
        private set
        {
            field = value;
            OnCoopElementAnimationState.Raise(handler => handler(value));
        }
    } = ShipElement.AnimationState.none;

    public CoopState coopState
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            OnCoopStateChange.Raise(handler => handler(value));
        }
    }

    static Harbor? harbor => SceneManager.instance?.mapElements.Get<Harbor>(MapElement.Type.harbor);

    CoopFacts Facts => new(coop.HasUncollectedCoopReward(), _player.hasTribe, waitingForPlayerInfo, coop.data.Id, coop.data.PlayerSwitched != 0,
        _player.tribe?.tribeData?.HasEnrolledForCoop ?? 0, coop.data.EndTime, _player.tribe?.tribeData?.NextCoopEnrollAt ?? 0);

    /// <summary>An event runs in which the player takes part.</summary>
    public bool AllowedToCooperate() => coop.data is { Id: not 0, PlayerSwitched: 0 };

    public bool ShouldListenToCoopEvents() => coop.HasValidId() && (InRewardStates() || coopState == CoopState.DuringTheEvent);

    public bool InRewardStates() => coopState is CoopState.WaitingForCollectReward or CoopState.CollectReward;

    public int GetRemainingTimeOfState() => Facts.GetTimeLeft(coopState, TimeManagerCore.UtcNowTimestamp);

    public bool GetChestObtained(int coopScore) => coop.GetRewardCheckpoints().Exists(checkpoint => checkpoint <= coopScore);

    public Color GetTribeTagColorById(int assignedToTribeId) => !coop.HasValidId() ? Color.White
        : GUIUtils.GetCoopTribeListColor(coop.data.TribesInvolved?.FindIndex(tribe => tribe.Id == assignedToTribeId) is { } index and >= 0 ? index : 1);

    public string GetTribeNameById(int id) =>
        coop.HasValidId() ? coop.data.TribesInvolved?.Find(tribe => tribe.Id == id)?.Name ?? "" : "";

    /// <summary>Finds out anew how things stand, and waits for the moment that changes them.</summary>
    public void SetCoopState()
    {
        coopState = Facts.State ?? coopState;
        StopCountdown();
        CancelDelay(GetCurrentCoop);
        var left = GetRemainingTimeOfState();
        if (coopState == CoopState.WaitingForCollectReward || coopState == CoopState.DuringTheEvent && left <= 1)
            Delay(GetCurrentCoop, NewsDelay); // the end is told live, which may fail
        else if (left > 1)
            StartCountdown(left, CountdownCallback, autoStop: true);
        else if (coopState is CoopState.NotEnrolled or CoopState.WaitingForStart)
            AskForNextStart();
    }

    /// <summary>Asks the server how the race stands, if nobody does already.</summary>
    public void GetCurrentCoop() => Fetch().LogFailure(this);

    /// <summary>The reward was taken or declined.</summary>
    public void SetStateAfterRewardCollect()
    {
        if (coop.version == 1)
            _player.loadedData.UncollectedCoopRewardPoint = 0;
        else if (coop.version == 2)
        {
            collectedCoopId = coop.data.CoopReward?.AssignedToCoopId ?? 0;
            coop.data.CoopReward = null;
        }
        SetCoopState();
    }

    public void OpenProperView()
    {
        if (InRewardStates())
            OpenRewardPopUp();
        else
            _navigator.Push(Navigator.ScreenType.coop);
    }

    public void OpenRewardPopUp() =>
        _popupManager.Add(PopupManager.PopupType.coopReward, new Dictionary<string, object> { ["overlayEnabled"] = true });

    /// <summary>Calls all members to the ship.</summary>
    public void SendPushNotificaitonToTribeMembers() => SendRequestWrapper.Send(_appController.baseURL + AppConfig.DEF_COOP_SHOUT, "",
        Shout_Callback, Request.RequestType.POST, reloadOnServerFailure: true);

    /// <summary>Begins to follow the race, now that there is a harbor for its ship.</summary>
    public void Initialize()
    {
        if (AppController.MAP_VISIT || dataChatController != null || harbor is not { } pier)
            return;
        dataChatController = new(this);
        _ = new CoopShipDataChatController(pier.coopShip); // the line keeps it
        AddListeners(pier.coopShip);
        GetCurrentCoop();
    }

    protected override void OnStarted()
    {
        CoopEnrollController.OnCoopEnroll += CoopEnrollController_OnCoopEnroll;
        CoopScreen.OnSetState += SetCoopState;
    }

    protected override void OnDestroyed()
    {
        CoopEnrollController.OnCoopEnroll -= CoopEnrollController_OnCoopEnroll;
        CoopScreen.OnSetState -= SetCoopState;
        StopCountdown();
    }

    protected override Task OnLoaderKilled()
    {
        if (!AppController.MAP_VISIT)
            WaitForHarbor();
        return base.OnLoaderKilled();
    }

    static void Shout_Callback(NetworkResult result)
    {
        switch ((int)result.response)
        {
            case 200:
                LogManager.Alert("coop_shout_seccess");
                AnalyticController.Instance.LogEvent("CoopShout");
                break;
            case 409:
                LogManager.Alert("coop_shout_was_already_used");
                break;
        }
    }

    void WaitForHarbor()
    {
        if (harbor != null)
            Initialize();
        else
            Delay(WaitForHarbor, HarborDelay);
    }

    void CountdownCallback(int remaining, int elapsed, int total)
    {
        if (remaining > 1)
            return;
        StopCountdown();
        if (coopState is CoopState.NotEnrolled or CoopState.WaitingForStart)
            GetCurrentCoop();
        else if (coopState == CoopState.DuringTheEvent)
            SetCoopState();
    }

    /// <summary>A race has begun without the tribe: its record does not know the next one yet.</summary>
    void AskForNextStart()
    {
        if (_player.tribe is not { tribeData.NextCoopEnrollAt: var start and not 0 } tribe || start == passedStart)
            return;
        passedStart = start;
        tribe.RequestTribeData();
    }

    async Task Fetch()
    {
        if (isRequestedCurrentCoopAPI)
            return;
        isRequestedCurrentCoopAPI = true;
        try
        {
            await RequestCurrentCoop();
        }
        catch (NetworkRequestException)
        {
            // the request has logged and reported it
        }
        finally
        {
            isRequestedCurrentCoopAPI = false;
        }
    }

    async Task RequestCurrentCoop()
    {
        var result = await SendRequestWrapper.SendAsync(_appController.baseURL + AppConfig.DEF_GET_CURRENT_COOP, "",
            Request.RequestType.POST, reloadOnServerFailure: true);
        if (!IsDestroyed)
            UpdateCoopData(result);
    }

    void UpdateCoopData(NetworkResult result)
    {
        if (result.status != NetworkResult.NetworkResultStatus.Ok || ThriftCodec.TryRead<CoopData>(result.data) is not { } data)
        {
            Qeltlogger.LogWarning($"Get current coop response is : {result.response}");
            return;
        }
        if (data.CoopReward?.AssignedToCoopId == collectedCoopId)
            data.CoopReward = null;
        var (isFirstLook, hasEnded) = (coopState == CoopState.None, coop.HasValidId() && data.Id != coop.data.Id);
        if (hasEnded || data.CoopReward != null)
            waitingForPlayerInfo = false; // that race is told of to its end
        coop.data = data;
        SetListOrders(data);
        SetCoopState();
        if (isFirstLook && harbor is { level: > 0 })
            TellWhatHeMissed();
        if (hasEnded)
            OnCoopEventFinish.Raise(handler => handler());
        OnCoopDataUpdated.Raise(handler => handler());
        CompareShip();
    }

    /// <summary>All members of all tribes see the same order of ships, and each his own tribe first.</summary>
    static void SetListOrders(CoopData data)
    {
        if (data is not { Id: not 0, ShipProposals: { } ships })
            return;
        Toolbox.ShuffleList(ships, new(data.Id));
        if (data.TribesInvolved is { } tribes && tribes.FindIndex(tribe => _player.IsItMyTribe(tribe.Id)) is var mine and > 0)
            Toolbox.SwapList(tribes, 0, mine);
    }

    void CoopEnrollController_OnCoopEnroll(NetworkResult result)
    {
        if (_player.tribe?.tribeData is { } tribe)
            ThriftCodec.Update(tribe, result.data!);
        SetCoopState();
    }
}
