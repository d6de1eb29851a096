namespace Pellorin.Quests;

/// <summary>The popup with the calendar of daily presents, from which the player collects today's present.</summary>
/// <remarks>The player receives the reward even if the popup is closed in another way.</remarks>
public sealed class DailyRewardPopup : BasePopup
{
    const int Day = 24 * 60 * 60;
    const int DaysInLine = 4;

    readonly ListUI rewardsList = new(DailyRewardsItemRenderer.Build);
    readonly TextLocalization dailyRewardDescription = new(), buttonText = new();
    readonly Button rewardCollectButton = new();
    readonly List<object> rewardDataList = [];
    SceneObject descriptionText = null!;

    bool rewardsListCreated;

    /// <summary>The day that the player had reached in the calendar of daily presents when the popup was opened.</summary>
    int dailyRewardIteration;

    /// <summary>The first day of the calendar of daily presents that the popup lists.</summary>
    int originOfDailyRewardList;

    bool canPlayerCollectDailyReward;

    /// <summary>The index of the next present to collect in the popup's list of daily presents.</summary>
    int TodaysIndex => dailyRewardIteration - originOfDailyRewardList;

    public static SceneObject Build()
    {
        var popup = new DailyRewardPopup();
        return PopupFrame.Build(popup, new("daily_rewards_title"),
            popup.descriptionText = PopupFrame.Scrolling(Kit.Paragraph(popup.dailyRewardDescription, 24)),
            new("Days", Box.Top())
            {
                new Grid(DailyRewardsItemRenderer.Width, DailyRewardsItemRenderer.Height)
                {
                    Columns = DaysInLine, Spacing = new(DailyRewardsItemRenderer.Spacing), Align = Anchor.Top,
                    Padding = new(0, 12, 0, 12), // Space for decorations that extend beyond the edges of the cards.
                },
                popup.rewardsList,
            },
            PopupFrame.Buttons(Kit.Button("green", popup.buttonText, popup.rewardCollectButton)));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        dailyRewardIteration = _player.dailyRewardIteration;
        CreateList();
    }

    /// <summary>Collects today's present if the player has closed the popup without collecting it.</summary>
    public override void Closed()
    {
        if (canPlayerCollectDailyReward)
            RewardCollect();
        base.Closed();
    }

    protected internal override void OnAddTransitionCompleted() => ScrollToToday();

    protected override void OnStarted()
    {
        rewardCollectButton.Clicked += RewardCollectButton_ClickHandler;
        rewardsList.Change += RewardsList_ChangeHandler;
    }

    /// <summary>Fills the list of daily presents when the popup is opened for the first time in a session.</summary>
    /// <remarks>Later openings in the same session show the same list.</remarks>
    void CreateList()
    {
        if (rewardsListCreated)
            return;
        var max = _player.maxDailyRewardIteration;
        originOfDailyRewardList = max * (dailyRewardIteration / (max + 1)) + 1;
        canPlayerCollectDailyReward = TimeManagerCore.UtcNow >= DateTime.UnixEpoch.AddSeconds(_player.dailyRewardLastCollected).AddDays(1);
        buttonText.SetText(true, canPlayerCollectDailyReward ? "daily_rewards_collect_button" : "ok_button");
        descriptionText.Active = !canPlayerCollectDailyReward;
        if (!canPlayerCollectDailyReward)
            dailyRewardDescription.SetText(true, "daily_rewards_not_eligible_description", " " + GetRemainingTimeForDailyReward());
        for (var day = originOfDailyRewardList; day <= max; day++)
            rewardDataList.Add(new DailyRewardsData(day, ReadRewards(day))
            {
                collected = day < dailyRewardIteration,
                availabled = day == dailyRewardIteration,
                today = day == (canPlayerCollectDailyReward ? dailyRewardIteration : dailyRewardIteration - 1),
                tomorrow = day == (canPlayerCollectDailyReward ? dailyRewardIteration + 1 : dailyRewardIteration),
                isLast = day == max,
                isWide = day == max && rewardDataList.Count % DaysInLine == DaysInLine - 2,
            });
        rewardsList.data = rewardDataList;
        rewardsListCreated = true;
    }

    /// <summary>Returns the rewards of the given day in the calendar of daily presents.</summary>
    /// <remarks>
    /// The game rules return only the rewards of the player's current day, so this method changes that day for a moment.
    /// </remarks>
    Scripting.Variant ReadRewards(int day)
    {
        var own = _player.dailyRewardIteration;
        _player.dailyRewardIteration = day;
        try
        {
            return _scriptEngine.GetVariable("@dailyRewards", new("player"));
        }
        finally
        {
            _player.dailyRewardIteration = own;
        }
    }

    string GetRemainingTimeForDailyReward() =>
        Toolbox.ConvertToTimeFormat(Day - (TimeManagerCore.UtcNowTimestamp - _player.dailyRewardLastCollected));

    public void RewardCollectButton_ClickHandler()
    {
        if (!canPlayerCollectDailyReward)
        {
            Close();
            return;
        }
        ScrollToToday();
        Delay(RewardCollect, 0.5f);
    }

    void RewardsList_ChangeHandler(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        if (canPlayerCollectDailyReward && _player.dailyRewardIteration == args.selectedIndex + 1)
            RewardCollect();
    }

    void RewardCollect()
    {
        if (_player.dailyRewardCollected)
        {
            Close();
            return;
        }
        if (TodaysIndex == 7)
            AnalyticController.Instance.LogEvent("DailyRewardCollected_Seventh");
        _profileKeyValueManager.totalGiftsSent = 0;
        _player.dailyRewardCollected = true;
        Qeltlogger.LogInfo($"dailyRewardLastCollected before reward collected: {_player.dailyRewardLastCollected}");
        _player.dailyRewardLastCollected = TimeManagerCore.UtcNowTimestamp;
        Qeltlogger.LogInfo($"dailyRewardLastCollected after reward collected: {_player.dailyRewardLastCollected}");
        RewardCollectingAnimation();
        SendEventtoServerandScriptEngine();
        Close();
    }

    void RewardCollectingAnimation()
    {
        var rewards = new DailyRewardsData(dailyRewardIteration, ReadRewards(dailyRewardIteration)).rewards;
        var isListed = TodaysIndex >= 0 && TodaysIndex < rewardDataList.Count;
        var source = (isListed ? rewardsList.GetRenderer(TodaysIndex)?.SceneObject : null) ?? rewardCollectButton.SceneObject;
        foreach (var reward in rewards)
            GUIAnimator.AchieveOneByOne(reward, source.Transform.Position, 1.5f);
    }

    void SendEventtoServerandScriptEngine()
    {
        _scriptEngine.FireEvent(new("player", _player, "OnDailyRewardCollect"));
        _networkManager.Tell("OnDailyRewardCollect");
    }

    void ScrollToToday() => rewardsList.scrollTo(TodaysIndex, 0.5f, 0);
}
