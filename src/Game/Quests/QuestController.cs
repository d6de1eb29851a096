namespace Pellorin.Quests;

/// <summary>The game's way to the quests, which live in the script program. Whoever awaits an answer also gets the program's failures.</summary>
public sealed partial class QuestController : LoadingStateHandler
{
    /// <summary>One look-up at a time, so that nobody gets another record of the same quest.</summary>
    static SemaphoreQueue semaphoreQueue = new(1, 1);

    readonly Dictionary<string, Quest> questsCache = [];

    /// <summary>Only then their time has to be watched.</summary>
    bool isAnyActiveTimedQuestsPresent;

    static QuestController() => App.Starting += () => semaphoreQueue = new(1, 1); // whoever had it was killed with its application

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

    public Task<List<Quest>> GetAllVisibleQuestsWithState(Quest.QuestState questState) => Quests(GetAllVisibleQuestIdsWithState(questState));

    public Task<List<Quest>> getAllQuestsWithStateAndType(Quest.QuestState questState, Quest.QuestType questType) =>
        Quests(getAllQuestIdsWithStateAndType(questState, questType));

    /// <summary>The one record of a quest in this session.</summary>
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

    /// <summary>The quest whose beginning is explained: the player's first tournament.</summary>
    public async Task<string> getCafebazaarInitialQuestId() => (await JsScript.QuestController.getCafebazaarInitialQuestIdAsync()).AsString();

    public Task SetQuestState(object id, object state) => JsScriptEngine.instance!.ExecuteFunctionAsync("QuestController.setQuestState", id, state);

    /// <summary>Collects a quest's reward, and shows it if there was one.</summary>
    /// <param name="position">From where on the screen it flies.</param>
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
        this.Begin(GetAllQuestsToShow); // so that their screen need not wait for them
        return Task.CompletedTask;
    }

    protected override void OnDestroyed()
    {
        JsScriptClientEvents.QuestStateUpdated -= CafebazaarQuestStateMonitor;
        JsScriptClientEvents.QuestStateUpdated -= OnQuestStateUpdated;
        if (TimeManager.instance is { } time)
            time.SecondPulse -= TimeManager_SecondPulse;
    }

    /// <param name="data">Null: nothing changed, it is only to be known which quests run.</param>
    void OnQuestStateUpdated(object? sender, Dictionary<string, object?>? data) => this.Begin(async () =>
    {
        if (data != null)
        {
            var quest = await GetQuest(data["id"]!.ToString()!);
            AnalyticController.Instance.LogEvent($"Quest:{quest.Id}:StateUpdated:{await quest.GetState()}");
        }
        isAnyActiveTimedQuestsPresent = (await getAllQuestIdsWithStateAndType(Quest.QuestState.InProgress, Quest.QuestType.TimedQuest)).Count > 0;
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
