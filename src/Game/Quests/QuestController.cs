namespace Pellorin.Quests;

/// <summary>Provides the player's quests, which the server's JavaScript program manages.</summary>
/// <remarks>Errors in that program are passed on to the caller.</remarks>
public sealed partial class QuestController : LoadingStateHandler
{
    /// <summary>The lock that lets only one caller look up a quest at a time.</summary>
    /// <remarks>All callers thus receive the same object for the same quest.</remarks>
    static SemaphoreQueue semaphoreQueue = new(1, 1);

    readonly Dictionary<string, Quest> questsCache = [];

    /// <summary>Whether a quest with a time limit is in progress, so that the game must check its deadline every second.</summary>
    bool isAnyActiveTimedQuestsPresent;

    // Tests start the game several times in one process. A task of the previous game may never have released the semaphore.
    static QuestController() => App.Starting += () => semaphoreQueue = new(1, 1);

    public static QuestController? instance { get; private set; }

    public Task<List<string>> GetAllQuestIds() => Ids(JsScript.QuestController.getAllQuestIdsAsync());

    public Task<List<string>> GetAllQuestIdsToShow() => Ids(JsScript.QuestController.getAllQuestIdsToShowAsync());

    public Task<List<string>> GetAllQuestIdsWithState(Quest.QuestState questState) =>
        Ids(JsScript.QuestController.getAllQuestIdsWithStateAsync(questState.ToString()));

    public Task<List<string>> GetAllVisibleQuestIdsWithState(Quest.QuestState questState) =>
        Ids(JsScript.QuestController.getAllVisibleQuestIdsWithStateAsync(questState.ToString()));

    public Task<List<string>> getAllQuestIdsWithStateAndType(Quest.QuestState questState, Quest.QuestType questType) =>
        Ids(JsScript.QuestController.getAllQuestIdsWithStateAndTypeAsync(questState.ToString(), questType.ToString()));

    public Task<List<Quest>> GetAllQuests() => Quests(GetAllQuestIds());

    public Task<List<Quest>> GetAllQuestsToShow() => Quests(GetAllQuestIdsToShow());

    public Task<List<Quest>> GetAllQuestsWithState(Quest.QuestState questState) => Quests(GetAllQuestIdsWithState(questState));

    public Task<List<Quest>> GetAllVisibleQuestsWithState(Quest.QuestState questState) =>
        Quests(GetAllVisibleQuestIdsWithState(questState));

    public Task<List<Quest>> getAllQuestsWithStateAndType(Quest.QuestState questState, Quest.QuestType questType) =>
        Quests(getAllQuestIdsWithStateAndType(questState, questType));

    /// <summary>Returns the quest with the given id, which is the same object throughout a session.</summary>
    public async Task<Quest> GetQuest(string questId)
    {
        await semaphoreQueue.WaitAsync();
        try
        {
            if (questsCache.TryGetValue(questId, out var known))
                return known;
            var quest = await Quest.GetQuest(questId);
            Qeltlogger.LogInfo("Quest added to cache: " + questId);
            if (await quest.GetType() == Quest.QuestType.TimedQuest)
                quest = await TimedQuest.GetQuest(questId);
            return questsCache[questId] = quest;
        }
        finally
        {
            semaphoreQueue.Release();
        }
    }

    public async Task<bool> isQuestButtonVisible() => (await JsScript.QuestController.isQuestButtonVisibleAsync()).AsBoolean();

    /// <summary>
    /// Returns the id of the quest that belongs to the player's first tournament, or an empty string if there is none or the player has
    /// already taken part in one.
    /// </summary>
    /// <remarks>The game explains this quest in a popup before it starts.</remarks>
    public async Task<string> getCafebazaarInitialQuestId() =>
        (await JsScript.QuestController.getCafebazaarInitialQuestIdAsync()).AsString();

    public Task SetQuestState(object id, object state) =>
        JsScriptEngine.instance!.ExecuteFunctionAsync("QuestController.setQuestState", id, state);

    /// <summary>
    /// Collects the reward of the quest with the given id, and shows its icons flying from <paramref name="position"/> to the counters for
    /// money, gems and other items.
    /// </summary>
    /// <remarks>Does nothing if there is no reward to collect.</remarks>
    public async Task QuestRewardCollect(string questId, Vector3 position)
    {
        Qeltlogger.Log("QuestController -> Collecting quest reward: " + questId);
        var quest = await GetQuest(questId);
        if (!await quest.CollectReward())
            return;
        _soundManager.Play("order-done", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true, normalize: true);
        foreach (var reward in await quest.GetRewards())
            GUIAnimator.AchieveOneByOne(reward, position, 1.5f);
        AnalyticController.Instance.LogEvent("Quest:CollectReward", new() { ["questId"] = questId });
    }

    protected override Task OnCreated()
    {
        instance = this;
        return base.OnCreated();
    }

    protected override Task OnLoaderKilled()
    {
        questsCache.Clear();
        if (_appController.market == AppConfig.Market.Cafebazaar)
            JsScriptClientEvents.QuestStateUpdated += CafebazaarQuestStateMonitor;
        JsScriptClientEvents.QuestStateUpdated += OnQuestStateUpdated;
        _timeManager.SecondPulse += TimeManager_SecondPulse;
        OnQuestStateUpdated(null, null);
        this.Begin(GetAllQuestsToShow); // Loads the quests in advance, so that the quest screen does not have to wait for them.
        return Task.CompletedTask;
    }

    protected override void OnDestroyed()
    {
        JsScriptClientEvents.QuestStateUpdated -= CafebazaarQuestStateMonitor;
        JsScriptClientEvents.QuestStateUpdated -= OnQuestStateUpdated;
        if (TimeManager.instance is { } time)
            time.SecondPulse -= TimeManager_SecondPulse;
    }

    /// <summary>
    /// Reports the new state of a quest to the analytics services, and checks whether a quest with a time limit is in progress.
    /// </summary>
    /// <param name="sender">Not used.</param>
    /// <param name="data">The id and the new state of the quest. Null at the start of the session, when no quest has changed.</param>
    void OnQuestStateUpdated(object? sender, Dictionary<string, object?>? data) => this.Begin(async () =>
    {
        if (data != null)
        {
            var quest = await GetQuest(data["id"]!.ToString()!);
            AnalyticController.Instance.LogEvent($"Quest:{quest.Id}:StateUpdated:{await quest.GetState()}");
        }
        isAnyActiveTimedQuestsPresent =
            (await getAllQuestIdsWithStateAndType(Quest.QuestState.InProgress, Quest.QuestType.TimedQuest)).Count > 0;
    });

    static async Task<List<string>> Ids(Task<JsScriptValue> question) => [.. (await question).Items.Select(id => id.ToString())];

    async Task<List<Quest>> Quests(Task<List<string>> ids)
    {
        List<Quest> quests = [];
        foreach (var id in await ids)
            quests.Add(await GetQuest(id));
        return quests;
    }
}
