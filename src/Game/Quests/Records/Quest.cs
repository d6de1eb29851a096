namespace Pellorin.Quests;

/// <summary>A quest, whose data this class requests from the server's JavaScript program.</summary>
/// <remarks>Values that never change are requested only once. Every request fails if the program has an error.</remarks>
public class Quest(string questId)
{
    public enum QuestState { Locked, InProgress, RewardReady, Done, Expired }

    public enum QuestType { NormalQuest, SuperQuest, Invisible, TimedQuest }

    QuestType? _type;
    string? _title;
    List<Requirement>? _rewards;
    List<string>? _childrenIds;

    /// <summary>The request for the hint of the quest, which all callers share.</summary>
    /// <remarks>Later callers may ask before the program has answered.</remarks>
    Task<QuestHint?>? _hint;
    bool isCollecting;

    public string Id { get; } = questId;

    /// <summary>Returns the quest with the given id. Throws an exception if there is no quest with this id.</summary>
    public static async Task<Quest> GetQuest(string questId)
    {
        await CheckExists(questId);
        return new(questId);
    }

    public new async Task<QuestType> GetType() => _type ??= Parse<QuestType>(await Ask("type"));

    public async Task<string> GetTitle() => _title ??= (await Ask("title")).ToString();

    /// <summary>Returns the player's task as a text key or as a localized text.</summary>
    public async Task<string> GetDescription() => (await Ask("getDescriptionText()")).ToString();

    public async Task<IReadOnlyList<Requirement>> GetRewards()
    {
        if (_rewards != null)
            return _rewards;
        var answer = await Ask("reward");
        _rewards = [];
        if (!answer.IsUndefined)
            foreach (var item in answer.Items)
                _rewards.Add(new(item[0].ToInt32(), item[1].ToInt32()));
        return _rewards;
    }

    public async Task<IReadOnlyList<string>> GetChildrenIds() =>
        _childrenIds ??= [.. (await Ask("getChildren().map(quest => quest.getId())")).Items.Select(id => id.ToString())];

    /// <summary>Returns the hint that shows the player how to continue with the quest, or null if there is none.</summary>
    /// <remarks>Also null if the type of the hint is unknown, or if an earlier request for the hint has failed.</remarks>
    public Task<QuestHint?> GetHint() => _hint is { IsFaulted: true } ? Task.FromResult<QuestHint?>(null) : _hint ??= ReadHint();

    /// <summary>Returns the progress of the quest, from 0 to 1.</summary>
    public async Task<double> GetProgress() => (await Ask("getProgress()")).ToNumber();

    /// <summary>Returns the progress of the quest as a text key or as a localized text.</summary>
    public async Task<string> GetProgressText() => (await Ask("getProgressText()")).ToString();

    public async Task<QuestState> GetState() => Parse<QuestState>(await Ask("getState()"));

    /// <summary>Shows the player how to continue with the quest, after a click on the quest in the list.</summary>
    public Task HintClicked() => Ask("getHint().clicked()");

    /// <summary>Gives the player the reward of the quest. Returns false if there is no reward to collect.</summary>
    /// <remarks>
    /// Also returns false if another call is already collecting the reward. The server is notified of the collected reward.
    /// </remarks>
    public async Task<bool> CollectReward()
    {
        if (isCollecting)
            return false;
        isCollecting = true;
        try
        {
            if (await GetState() != QuestState.RewardReady)
            {
                Qeltlogger.LogError("Trying to collect reward for quest that is not in RewardReady state: " + Id);
                return false;
            }
            await JsScript.QuestController.collectRewardAsync(Id);
            NetworkManager.instance!.Tell("OnQuestRewardCollected", ("questId", Id));
            return true;
        }
        finally
        {
            isCollecting = false;
        }
    }

    public Task UnlockQuest()
    {
        Qeltlogger.LogInfo("Unlocking quest: " + Id);
        if (Id.Contains("cafebazaar"))
            NetworkManager.instance!.Tell("OnQuestUnlock", ("questId", Id));
        return Ask("unlockQuest()");
    }

    protected static async Task CheckExists(string questId)
    {
        var answer = await JsScript.QuestController.getQuestAsync(questId);
        if (answer.IsUndefined || answer.IsNull)
            throw new InvalidOperationException($"Quest '{questId}' not found");
    }

    /// <summary>
    /// Evaluates a property or method call, such as "getState()", on this quest's object in the server's JavaScript program.
    /// </summary>
    protected Task<JsScriptValue> Ask(string member) =>
        JsScriptEngine.instance!.ExecuteRawJsAsync($"QuestController.getQuest('{Id}').{member}");

    async Task<QuestHint?> ReadHint()
    {
        if ((await Ask("getHint() instanceof BuildingQuestHint")).ToBoolean())
        {
            var hint = await AskHint("hintType", "buildingType", "hintText", "hintTextNotReadyYet", "hintTextBuildFromMenu");
            return new BuildingQuestHint((QuestHint.HintType)hint[0].ToInt32(), (MapElement.Type)hint[1].ToInt32(),
                hint[2].ToString(), hint[3].ToString(), hint[4].ToString());
        }
        if ((await Ask("getHint() instanceof AlertQuestHint")).ToBoolean())
        {
            var hint = await AskHint("hintText", "hintIcon");
            return new AlertQuestHint(hint[0].ToString(), hint[1].ToString());
        }
        return null;
    }

    /// <summary>Returns the given properties of the quest's hint from the server's JavaScript program.</summary>
    /// <remarks>The properties are requested together, because each answer takes a frame.</remarks>
    Task<JsScriptValue[]> AskHint(params string[] members) => Task.WhenAll(members.Select(member => Ask("getHint()." + member)));

    static T Parse<T>(JsScriptValue answer) where T : struct, Enum => Enum.Parse<T>(answer.ToString());
}
