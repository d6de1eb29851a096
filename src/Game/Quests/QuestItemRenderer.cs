namespace Pellorin.Quests;

/// <summary>A row in the list of quests, with the player's task, the progress and the reward.</summary>
/// <remarks>A click collects the reward, or shows the player how to continue.</remarks>
public sealed partial class QuestItemRenderer : BaseItemRenderer
{
    enum Countdown { none, toDeadline, toMinUnlockTime }

    /// <summary>
    /// How many quests this row has displayed so far. If the number has changed when a quest's data arrives, the row already displays
    /// another quest.
    /// </summary>
    int bindings;

    /// <summary>Hides the row until the server's JavaScript program has returned the data of the quest.</summary>
    readonly CanvasGroup look = new();

    Quest? quest;
    QuestHint? hint;
    int deadline;
    DateTime minUnlockTime;
    Countdown stateTime;

    public bool isAnswered => look.Alpha > 0;

    /// <summary>Displays the given quest in this row.</summary>
    /// <remarks>If the row already displays the same quest, the old content stays until the new data arrives.</remarks>
    /// <param name="data">A <see cref="Quest"/>.</param>
    public override void SetData(object? data)
    {
        bindings++;
        var before = quest?.Id;
        quest = data as Quest;
        if (quest == null || quest.Id != before)
        {
            Reset();
            look.Alpha = 0;
        }
        if (quest == null)
            Qeltlogger.LogWarning("QuestItemRenderer.SetData: quest data is null");
        else
            this.Begin(() => Show(quest, bindings));
    }

    /// <summary>Collects the reward of the quest if it is completed, or else shows the player how to continue with the quest.</summary>
    public override void OnPointerClick(PointerEvent pointer) => OnQuestBodyClickedHandler();

    public void OnQuestBodyClickedHandler()
    {
        if (quest is { } shown)
            this.Begin(async () =>
            {
                if (await shown.GetState() == Quest.QuestState.RewardReady)
                    await CollectReward(shown);
                else if (quest == shown && hint != null)
                    await shown.HintClicked();
            });
    }

    public void OpenHelpPopup() =>
        _popupManager.Add(PopupManager.PopupType.CafebazaarInfo, new Dictionary<string, object>
        {
            ["message_1"] = "cafebazaar_info_ranking",
        });

    protected override Task OnCreated()
    {
        rewardButton.Clicked += OnRewardButtonClickedHandler;
        unlockButton.Clicked += OnUnlockButtonClickedHandler;
        helpButton.Clicked += OpenHelpPopup;
        return base.OnCreated();
    }

    protected override void OnDestroyed() => TimeManager.instance?.SecondPulse -= TimeManager_ChangeHandler;

    /// <summary>
    /// Requests the data of a quest and displays it in this row, unless the row displays another quest by then (<see cref="bindings"/> no
    /// longer equals <paramref name="binding"/>).
    /// </summary>
    async Task Show(Quest shown, int binding)
    {
        // All requests start before the first await, so that the program answers them together.
        var (stateNow, typeOf, part, text, share) =
            (shown.GetState(), shown.GetType(), shown.GetProgress(), shown.GetDescription(), shown.GetProgressText());
        var (gain, way, timed) = (shown.GetRewards(), shown.GetHint(), shown as TimedQuest);
        var (end, begin) = (timed?.GetDeadline(), timed?.GetMinUnlockTime());
        var (state, type, progressNow, descriptionNow, progressTextNow) =
            (await stateNow, await typeOf, (float)await part, await text, await share);
        var (rewards, answer) = (await gain, await way);
        var (deadlineNow, unlockTime) = end == null || begin == null ? default : ((int)await end, await begin);
        if (bindings != binding || IsDestroyed)
            return;
        Qeltlogger.LogInfo($"QuestItemRenderer.SetData: id {shown.Id} state {state} progress {progressNow}");

        Reset();
        look.Alpha = 1;
        (deadline, minUnlockTime) = (deadlineNow, unlockTime);
        greenImageOverlay.Active = state == Quest.QuestState.RewardReady;
        timedQuestImageOverlay.Active = state == Quest.QuestState.InProgress && type == Quest.QuestType.TimedQuest;
        // The help button explains the tournament, to which quests with a time limit belong.
        helpPanel.Active = timedQuestImageOverlay.Active;
        unlockButtonObject.Active = lockedIcon.Active = lockedTexts.Active =
            state == Quest.QuestState.Locked && type == Quest.QuestType.TimedQuest;
        ShowText(lockedDescription, descriptionNow);
        if (state is Quest.QuestState.InProgress or Quest.QuestState.RewardReady)
        {
            // The row of a locked quest has no hint, so that a click on it does nothing.
            hint = answer;
            SetHintData();
            ShowText(description, descriptionNow);
            progressObject.Active = true;
            progress.value = progressNow;
            ShowText(progressText, progressTextNow);
            SetRewardButtonData(rewards, isReady: state == Quest.QuestState.RewardReady);
        }
        if (type == Quest.QuestType.TimedQuest)
            SetRemainingTimeData(state);
    }

    void SetHintData()
    {
        hintPanel.Active = hint != null;
        if (hint is BuildingQuestHint { buildingType: var type })
        {
            var currentBuilding = _appController.assetsData.GetBuilding(type);
            if (currentBuilding == null)
                Qeltlogger.LogWarning("QuestItemRenderer.SetData: currentBuilding is null");
            // Setting the same building again would repeat the animation in which it grows.
            if (buildingItemRenderer.dataInfo != currentBuilding)
                buildingItemRenderer.SetData(currentBuilding);
            buildingItemRenderer.SceneObject.Active = currentBuilding != null;
        }
        else if (hint is AlertQuestHint)
        {
            hintIcon.Sprite = Kit.Sprite(hint.hintIcon);
            hintIcon.SceneObject.Active = true;
        }
        else
            Qeltlogger.LogWarning("QuestItemRenderer.SetData: quest.Hint is null");
    }

    void SetRewardButtonData(IReadOnlyList<Requirement> rewards, bool isReady)
    {
        rewardButtonObject.Active = true;
        rewardPlate.Sprite = ButtonPlate(isReady ? "green" : "grey");
        rewardPanel.Active = rewards.Count > 0;
        rewardDefaultText.SceneObject.Active = rewards.Count == 0;
        if (rewards is [var first, ..])
        {
            Qeltlogger.LogInfo($"QuestItemRenderer.SetData: reward {first.name} count {first.count}");
            rewardIcon.Sprite = Kit.Sprite(first.name);
            rewardCount.SetText(false, "+" + Kit.Number(first.count));
        }
        else
            Qeltlogger.LogWarning("QuestItemRenderer.SetData: quest.Rewards is null");
    }

    static Sprite? ButtonPlate(string color) => Kit.Sprite("button-" + color);

    void SetRemainingTimeData(Quest.QuestState state)
    {
        stateTime = state switch
        {
            Quest.QuestState.InProgress => Countdown.toDeadline,
            Quest.QuestState.Locked => Countdown.toMinUnlockTime,
            _ => Countdown.none,
        };
        _timeManager.SecondPulse += TimeManager_ChangeHandler;
        ShowRemainingTime();
    }

    void TimeManager_ChangeHandler(TimeManager sender, Events.TimeChangeEventArgs args)
    {
        ShowRemainingTime();
        if (stateTime == Countdown.toDeadline && args.utcNow >= deadline)
            Qeltlogger.Log("Expired");
    }

    void ShowRemainingTime()
    {
        if (stateTime == Countdown.toMinUnlockTime)
        {
            var left = (minUnlockTime - TimeManagerCore.UtcNow).TotalSeconds;
            ShowText(remainingTimeDescription, left > 0, "quest_remaining_time_countdown_text_to_begin", (long)left);
            unlockButtonObject.Get<Picture>()!.Sprite = ButtonPlate(left > 0 ? "grey" : "orange");
        }
        else if (stateTime == Countdown.toDeadline)
            ShowText(remainingTimeText, true, "quest_remaining_time_countdown_text_to_end",
                Math.Max(0, deadline - TimeManagerCore.UtcNowTimestamp));
    }

    void OnRewardButtonClickedHandler()
    {
        if (quest is { } shown)
            this.Begin(() => CollectReward(shown));
    }

    async Task CollectReward(Quest shown)
    {
        var state = await shown.GetState();
        Qeltlogger.LogInfo($"QuestItemRenderer.OnRewardButtonClickedHandler: {shown.Id} state {state}");
        if (state == Quest.QuestState.RewardReady)
            await QuestController.instance!.QuestRewardCollect(shown.Id, rewardButton.Transform.Position);
        else if (state != Quest.QuestState.Done) // After a double click, the reward is already collected, and the player needs no alert.
            LogManager.Alert("quest_reward_is_not_ready", alertPosiotion: LogManager.AlertPosition.middle);
    }

    void OnUnlockButtonClickedHandler()
    {
        if (quest is { Id: var id } shown)
            this.Begin(async () =>
            {
                if (await QuestController.instance!.getCafebazaarInitialQuestId() != id)
                    await QuestController.instance!.UnlockQuest(id);
                else
                    _popupManager.Add(PopupManager.PopupType.cafebazaarYalda, new Dictionary<string, object>
                    {
                        ["title"] = "unlock_quest_popup_title",
                        ["message"] = "unlock_quest_popup_message",
                        ["description"] = await shown.GetDescription(),
                        ["quest"] = id,
                    });
            });
    }
}
