namespace Pellorin.Quests;

/// <summary>
/// One quest of the script program, by its id. What never changes is asked for once; all else is asked anew each time. Every
/// question can fail with the program.
/// </summary>
public class Quest(string questId)
{
    public enum QuestState { Locked, InProgress, RewardReady, Done, Expired }

    public enum QuestType { NormalQuest, SuperQuest, Invisible, TimedQuest }

    QuestType? _type;
    string? _title;
    List<Requirement>? _rewards;
    List<string>? _childrenIds;

    /// <summary>The question itself, since rows may ask again while the first one waits for its answer.</summary>
    Task<QuestHint?>? _hint;
    bool isCollecting;

    public string Id { get; } = questId;

    /// <summary>An id that the program does not know is an error.</summary>
    public static async Task<Quest> GetQuest(string questId)
    {
        await CheckExists(questId);
        return new(questId);
    }

    public new async Task<QuestType> GetType() => _type ??= Parse<QuestType>(await Ask("type"));

    public async Task<string> GetTitle() => _title ??= (await Ask("title")).ToString();

    /// <summary>A text as it is to be shown.</summary>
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

    /// <summary>None, if the quest has none of a known kind. One that failed is not asked for again.</summary>
    public Task<QuestHint?> GetHint() => _hint is { IsFaulted: true } ? Task.FromResult<QuestHint?>(null) : _hint ??= ReadHint();

    /// <summary>From 0 to 1.</summary>
    public async Task<double> GetProgress() => (await Ask("getProgress()")).ToNumber();

    /// <summary>A text as it is to be shown.</summary>
    public async Task<string> GetProgressText() => (await Ask("getProgressText()")).ToString();

    public async Task<QuestState> GetState() => Parse<QuestState>(await Ask("getState()"));

    /// <summary>The program leads the player on.</summary>
    public Task HintClicked() => Ask("getHint().clicked()");

    /// <summary>The program pays the player, and the server hears of it.</summary>
    /// <returns>False if there is nothing to collect, or somebody is at it already.</returns>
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

    /// <param name="member">Of the program's own quest.</param>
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

    /// <summary>All at once, since an answer takes a frame.</summary>
    Task<JsScriptValue[]> AskHint(params string[] members) => Task.WhenAll(members.Select(member => Ask("getHint()." + member)));

    static T Parse<T>(JsScriptValue answer) where T : struct, Enum => Enum.Parse<T>(answer.ToString());
}
