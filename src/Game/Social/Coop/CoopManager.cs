namespace Pellorin.Social;

/// <summary>
/// Tracks the player's state in the ship race, in which tribes compete at loading ships, and the time until this state ends.
/// </summary>
/// <remarks>
/// News of the race arrives in the server's responses, in the tribe's chat, and as live messages. Each of these ways may fail, so the
/// others must make up for it.
/// </remarks>
public sealed partial class CoopManager : LoadingStateHandler
{
    public enum CoopState
    {
        /// <summary>The state before the server has sent the first data about the ship race.</summary>
        None,

        NotEnrolled,
        WaitingForStart,
        DuringTheEvent,
        WaitingForCollectReward,
        CollectReward,
        noTribe,

        /// <summary>
        /// The player cannot take part in the current ship race, because the player has joined the tribe since the race started.
        /// </summary>
        WaitingForNextCoopEvent,
    }

    const float HarborDelay = 0.5f;

    /// <summary>
    /// If the server has not reported the end or the reward of a ship race after this number of seconds, the game requests it.
    /// </summary>
    const float NewsDelay = 15;

    CoopDataChatController? dataChatController;

    /// <summary>Whether the ship race is over, but the server has not sent the tribe's reward yet.</summary>
    bool waitingForPlayerInfo;

    bool isRequestedCurrentCoopAPI;

    /// <summary>The id of the ship race whose reward the player has collected last.</summary>
    /// <remarks>The game ignores this reward in a server response that was sent before the player collected it.</remarks>
    int collectedCoopId;

    /// <summary>The start time of the last ship race for which the game has requested the tribe's data.</summary>
    /// <remarks>One request for each race is enough.</remarks>
    int lastRequestedStart;

    public static CoopManager? instance => Single<CoopManager>.Instance;

    /// <summary>The harbor of the current city, where the tribe ship arrives, or null if the city has none.</summary>
    public static Harbor? harbor => SceneManager.instance?.mapElements.Get<Harbor>(MapElement.Type.harbor);

    public event CoopEvents.CoopDataUpdateHandler? OnCoopDataUpdated;
    public event CoopEvents.CoopStateChangeHandler? OnCoopStateChange;
    public event CoopEvents.CoopEventFinishHandler? OnCoopEventFinish;
    public event CoopEvents.CoopScoreChangeHandler? OnCoopScoreChanged;
    public event CoopEvents.CoopNewShipChoosedHandler? OnNewShipChoosed;
    public event CoopEvents.CoopShipFullyDelivered? OnCoopShipFullyDelivered;
    public event CoopEvents.CoopTribeScoresUpdateHandler? OnCoopTribeScoresUpdated;

    /// <summary>Raised when the portal through which the tribe ship arrives opens or closes.</summary>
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

    CoopFacts Facts => new(coop.HasUncollectedCoopReward(), _player.hasTribe, waitingForPlayerInfo, coop.data.Id,
        coop.data.PlayerSwitched != 0,
        _player.tribe?.tribeData?.HasEnrolledForCoop ?? 0, coop.data.EndTime, _player.tribe?.tribeData?.NextCoopEnrollAt ?? 0);

    /// <summary>Whether the player takes part in the current ship race.</summary>
    public bool AllowedToCooperate() => coop.data is { Id: not 0, PlayerSwitched: 0 };

    public bool ShouldListenToCoopEvents() => coop.HasValidId() && (InRewardStates() || coopState == CoopState.DuringTheEvent);

    public bool InRewardStates() => coopState is CoopState.WaitingForCollectReward or CoopState.CollectReward;

    public int GetRemainingTimeOfState() => Facts.GetTimeLeft(coopState, TimeManagerCore.UtcNowTimestamp);

    public bool GetChestObtained(int coopScore) => coop.GetRewardCheckpoints().Exists(checkpoint => checkpoint <= coopScore);

    public Color GetTribeTagColorById(int assignedToTribeId) => !coop.HasValidId() ? Color.White
        : GUIUtils.GetCoopTribeListColor(
            coop.data.TribesInvolved?.FindIndex(tribe => tribe.Id == assignedToTribeId) is { } index and >= 0 ? index : 1);

    public string GetTribeNameById(int id) =>
        coop.HasValidId() ? coop.data.TribesInvolved?.Find(tribe => tribe.Id == id)?.Name ?? "" : "";

    /// <summary>
    /// Recalculates the player's state in the ship race, and schedules the next update for the time at which the state ends.
    /// </summary>
    public void SetCoopState()
    {
        coopState = Facts.State ?? coopState;
        StopCountdown();
        CancelDelay(GetCurrentCoop);
        var left = GetRemainingTimeOfState();
        if (coopState == CoopState.WaitingForCollectReward || coopState == CoopState.DuringTheEvent && left <= 1)
            Delay(GetCurrentCoop, NewsDelay); // The server reports the end of the race with a live message, which may be lost.
        else if (left > 1)
            StartCountdown(left, CountdownCallback, autoStop: true);
        else if (coopState is CoopState.NotEnrolled or CoopState.WaitingForStart)
            RequestNextStart();
    }

    /// <summary>Requests the current data of the ship race from the server, unless such a request is already in progress.</summary>
    public void GetCurrentCoop() => Fetch().LogFailure(this);

    /// <summary>
    /// Discards the reward for the last ship race after the player has collected it, or has seen that there is no reward.
    /// </summary>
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

    /// <summary>Asks the server to notify all members of the player's tribe, so that they help to load the tribe ship.</summary>
    public void SendPushNotificaitonToTribeMembers() => SendRequestWrapper.Send(_appController.baseURL + AppConfig.DEF_COOP_SHOUT, "",
        Shout_Callback, Request.RequestType.POST, reloadOnServerFailure: true);

    /// <summary>Starts to track the ship race, if the city has a harbor for the tribe ship.</summary>
    /// <remarks>Does nothing if the race is already tracked, or in another player's city.</remarks>
    public void Initialize()
    {
        if (AppController.MAP_VISIT || dataChatController != null || harbor is not { } pier)
            return;
        dataChatController = new(this);
        // The new object registers itself for live messages. That registration keeps it alive.
        _ = new CoopShipDataChatController(pier.coopShip);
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

    /// <summary>Requests the start time of the next ship race, after a race has started without the player's tribe.</summary>
    /// <remarks>The server sends this time as a part of the tribe's data.</remarks>
    void RequestNextStart()
    {
        if (_player.tribe is not { tribeData.NextCoopEnrollAt: var start and not 0 } tribe || start == lastRequestedStart)
            return;
        lastRequestedStart = start;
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
        catch (NetworkRequestException error)
        {
            // The request has already asked the player to reload the game.
            Qeltlogger.LogError($"Error in GetCurrentCoop: {error.Message}");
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
            waitingForPlayerInfo = false; // The server has finished the evaluation of the last race.
        coop.data = data;
        Qeltlogger.LogInfo($"coop data: {data}");
        SetListOrders(data);
        SetCoopState();
        if (isFirstLook && harbor is { level: > 0 })
            TellOfChest();
        if (hasEnded)
            OnCoopEventFinish.Raise(handler => handler());
        OnCoopDataUpdated.Raise(handler => handler());
        SynchronizeShip();
    }

    /// <summary>
    /// Shuffles the ships of the ship race in the same way for all players, and moves the player's own tribe to the top of the list of
    /// tribes.
    /// </summary>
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
