using static Pellorin.Trade.Ship.State;

namespace Pellorin.Trade;

/// <summary>The screen of the trade ship, which several players load together.</summary>
/// <remarks>
/// It shows the requested goods, the ranking of the players who load the ship, their chat, and at the end the player's rewards.
/// </remarks>
public sealed class HarborScreen() : ShipScreen(CoopShipLoadItemRenderer.Build)
{
    static Events.NetworkAgileFlushingRequirementEndHandler? onHarborShipScreenClosed;

    readonly ListUI productList = new(ShipListResourceItemRenderer.Build), rewardsList = new(ShipListResourceItemRenderer.Build);
    readonly RankingView leaderBoard = new();
    readonly SceneObject leaderBoardClock = WaitingSign.Build(44), rewardClock = WaitingSign.Build(90);
    readonly TextLocalization deadlineText = new(), yourRankTxtLoc = new(), gainedScoreTxtLoc = new();
    readonly HarborChatBox chatBox = new();
    readonly Picture chatElevatorIcon = Kit.Picture("upgrade");
    readonly Button CollectButton = new();
    SceneObject chat = null!, goods = null!, productsLabel = null!, products = null!, loadingObjs = null!, rewardObjs = null!,
        rewardTxtGobj = null!, penaltyTxtGobj = null!, gatheringRewardDataOverlay = null!;
    Requirements rewardtData = [];

    /// <summary>The id of the ship whose rewards are displayed, or an empty string if no rewards are displayed.</summary>
    string rewardedShipId = "";

    /// <summary>The league points that the player has earned by loading the current ship.</summary>
    int gainedScore;

    public static event Events.NetworkAgileFlushingRequirementEndHandler? OnHarborShipScreenClosed
    {
        add => Subscribers.AddOnce(ref onHarborShipScreenClosed, value);
        remove => Subscribers.Remove(ref onHarborShipScreenClosed, value);
    }

    public override Ship? ship => harbor?.harborShip;

    /// <summary>The id of the trade ship as text, or an empty string if there is no trade ship.</summary>
    public string harborShipId => ship?.shipData?.Id.ToString() ?? "";

    /// <summary>The number of requests that the server has not answered yet.</summary>
    /// <remarks>While there are any, the screen displays a waiting icon, unless the ranking already displays its own.</remarks>
    public override int inProgressData
    {
        get => base.inProgressData;
        set
        {
            base.inProgressData = value;
            leaderBoardClock.Active = value > 0 && !leaderBoard.waitingToFetchData;
        }
    }

    public static SceneObject Build()
    {
        var screen = new HarborScreen();
        screen.leaderBoard.remainingTimeToArrival = () => screen.ship?.remainingTimeToArrival ?? 0;
        var talk = Kit.Button("blue", new("tribe_chat"), new(screen.ActivateChatBox), 300);
        // The arrow of this image points up. It is turned upside down here, and ShowChat mirrors it while the chat is closed.
        talk.Add(new SceneObject("Elevator", new Box(36, 36)
        {
            AnchorMin = Anchor.Right.Point(), AnchorMax = Anchor.Right.Point(), AnchoredPosition = new(-40, 5), LocalRotation = 180,
        })
        {
            screen.chatElevatorIcon,
        });
        return ScreenFrame.Page(screen, new("harborShip"), Kit.Paragraph(screen.deadlineText), new SceneObject("Deck", Box.Fill())
        {
            new Row { Spacing = 22, StacksBelowWidth = 1000 },
            new SceneObject("Cargo", Box.Fill())
            {
                new Column(),
                (screen.goods = new("Goods", Box.Fill())
                {
                    new Column { Spacing = 14, Align = Anchor.Top },
                    (screen.productsLabel = Kit.Paragraph(new("coop_ship_is_coming_message"))),
                    (screen.products = Items("Wishes", screen.productList)),
                    (screen.loadingObjs = Kit.List(screen.linesListUI,
                        new(0, CoopShipLoadItemRenderer.Height) { Columns = 1, Spacing = new(12) })),
                    (screen.gatheringRewardDataOverlay = new("Gathering", Box.Top())
                    {
                        new Column { Spacing = 14, Align = Anchor.Top },
                        Kit.Paragraph(new("coop_reward_waiting_message")),
                        new SceneObject("Clock", new Box(90, 90)) { screen.rewardClock },
                    }),
                    (screen.rewardObjs = new("Rewards", Box.Top())
                    {
                        new Column { Spacing = 14, Align = Anchor.Top },
                        Kit.Paragraph(screen.yourRankTxtLoc),
                        Kit.Paragraph(screen.gainedScoreTxtLoc),
                        (screen.rewardTxtGobj = Kit.Paragraph(new("harbor_reward_text"))),
                        (screen.penaltyTxtGobj = Kit.Paragraph(new("harbor_penalty_text"))),
                        Items("Gifts", screen.rewardsList),
                        Kit.Button("green", new("collect_button"), screen.CollectButton),
                    }),
                }),
                (screen.chat = HarborChatBox.Build(screen.chatBox)),
            },
            new SceneObject("Crew", Box.Right(480))
            {
                new Column { Spacing = 12, Align = Anchor.Top },
                RankingView.Build(screen.leaderBoard),
                talk,
                new SceneObject("Clock", new Box(44, 44)
                {
                    IgnoresLayout = true, AnchorMin = Anchor.BottomRight.Point(), AnchorMax = Anchor.BottomRight.Point(),
                    AnchoredPosition = new(-42, 38),
                })
                {
                    screen.leaderBoardClock,
                },
            },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        if (ship?.state is not (haveShipLoading or enrolledShipComing))
            return;
        // The ranking's own waiting icon would cover the names that are already known.
        leaderBoard.waitingToFetchData = leaderBoard.list.data is not { Count: > 0 };
        SendRefereshRequestEvent();
        ScheduleRefresh();
        SendActionsMoreOften();
    }

    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        if (ship is not { shipData: { } data } shown)
            return;
        if (rewardedShipId != harborShipId)
            ClearRewards();
        leaderBoard.SetRankingData(data.LeaderBoard, data.Members);
        SetAppearance(shown.state);
        if (shown.state is not (haveShipLoading or enrolledShipComing))
            return;
        SetListeners(true);
        ShowTime(shown.state, shown.countdown_remaining); // The next countdown event may take up to a second, so show the time now.
    }

    public override void RefershElements()
    {
        if (ship?.shipData is not { } data)
            return;
        foreach (var line in data.ShipOrderLines)
            line.ShipType = 0;
        linesListUI.data = [.. data.ShipOrderLines];
        productList.data = [.. data.ShipOrderLines.Select(line => new Requirement(line.ProductType, line.ProductCount * line.TotalSlots))];
    }

    /// <summary>Shows the parts of the screen that fit the given state of the ship.</summary>
    /// <remarks>When the ship has left, the rewards follow after a delay, because the server has to calculate the final ranking.</remarks>
    public override void SetAppearance(Ship.State state)
    {
        var (hasLeft, hasRewards) = (state == shipDeadlinePassed, rewardedShipId != "");
        loadingObjs.Active = state == haveShipLoading;
        products.Active = productsLabel.Active = state == enrolledShipComing;
        rewardObjs.Active = hasLeft && hasRewards;
        gatheringRewardDataOverlay.Active = rewardClock.Active = hasLeft && !hasRewards;
        CancelDelay(GetAndSetRewardData);
        if (!hasLeft)
            return;
        deadlineText.SetText(true, "final_results");
        if (!hasRewards)
            Delay(GetAndSetRewardData, _scriptEngine.GetVariable("@rewardDataGatheringDelay", new("harbor")).AsInt);
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        leaderBoard.list.SetVisibilityForScrollableItems(0);
    }

    /// <summary>Makes the screen request the ship's data less often while it is closed.</summary>
    public override void Closed()
    {
        base.Closed();
        if (chat.Active)
            ActivateChatBox(); // Otherwise, the chat would cover the goods or the rewards when the screen opens again.
        refereshTimer = _scriptEngine.GetVariable("@modalCloseRefereshTimer", new("harbor")).AsInt;
        onHarborShipScreenClosed.Raise(handler => handler());
    }

    protected override Task OnCreated()
    {
        CollectButton.Clicked += () => CollectRewards().LogFailure(this);
        leaderBoard.Update += RankingView_UpdateHandler;
        ShowChat(false);
        return base.OnCreated();
    }

    protected override void OnDestroyed() => SetListeners(false);

    protected override void Ship_UpdateHandler(Ship sender)
    {
        SetAppearance(sender.state);
        if (sender.state != shipDeadlinePassed)
            ClearRewards();
        if (sender.state is not (haveShipLoading or enrolledShipComing))
            FinishCargoLoad();
        if (sender is { state: haveShipLoading or enrolledShipComing or shipDeadlinePassed, shipData: { } data })
        {
            leaderBoard.SetRankingData(data.LeaderBoard, data.Members);
            ScheduleRefresh();
        }
        else
            leaderBoard.list.data = null;
    }

    protected override void Ship_TimeChangeHandler(Ship sender, ShipEvents.ShipTimeChangeArgs args)
    {
        base.Ship_TimeChangeHandler(sender, args);
        ShowTime(args.state, args.countdownRemaining);
    }

    protected override void FinishCargoLoad()
    {
        base.FinishCargoLoad();
        gainedScore = 0;
    }

    static SceneObject Items(string name, ListUI list) =>
        new(name, Box.Top()) { new Grid(110, 96) { Spacing = new(14), Align = Anchor.Top }, list };

    void ScheduleRefresh()
    {
        CancelDelay(SendRefereshRequestEvent);
        Delay(SendRefereshRequestEvent, refereshTimer);
    }

    void ShowTime(Ship.State state, int remaining)
    {
        if (state is haveShipLoading or enrolledShipComing)
            deadlineText.SetText(true, state == haveShipLoading ? "harbor_deadline_label" : "harbor_arrival_time",
                Toolbox.ConvertToTimeFormat(Math.Max(0, remaining)));
    }

    void ActivateChatBox()
    {
        ShowChat(!chat.Active);
        if (chat.Active)
            chatBox.Open();
        else
            chatBox.Close();
    }

    /// <summary>Shows either the chat or the goods, and turns the arrow on the chat button.</summary>
    void ShowChat(bool isShown)
    {
        (chat.Active, goods.Active) = (isShown, !isShown);
        chatElevatorIcon.Transform.LocalScale = new(1, isShown ? 1 : -1, 1);
    }

    void RankingView_UpdateHandler(RankingView sender, Events.RankingsEventArgs args)
    {
        foreach (var row in args.data.OfType<PlayerRankingItemData>())
            if (row.baseData.Name == _player.playerName)
                gainedScore = row.baseData.Score;
    }

    void GetAndSetRewardData()
    {
        inProgressData++;
        ship?.SendRefereshRequestEvent(SetRewards);
    }

    /// <summary>Displays the final ranking and the player's rewards, which can include a loss of league points.</summary>
    void SetRewards()
    {
        inProgressData--;
        if (ship is not { state: shipDeadlinePassed, shipData: { } data })
            return;
        leaderBoard.SetRankingData(data.LeaderBoard, data.Members);
        rewardtData = new(_scriptEngine.GetVariable("@finalLeaguePointReward", CreateRewardEvent(data)).AsMap!);
        rewardsList.data = [.. rewardtData];
        penaltyTxtGobj.Active = rewardtData.Exists(reward => reward is { name: "leaguePoint", value: < 0 });
        rewardTxtGobj.Active = rewardtData.Exists(reward => reward is { name: "leaguePoint", value: >= 0 });
        yourRankTxtLoc.SetText(true, "your_rank_with_args", Kit.Number(data.LocalRank));
        gainedScoreTxtLoc.SetText(true, "gained_score", Kit.Number(gainedScore));
        rewardedShipId = harborShipId;
        SetAppearance(shipDeadlinePassed);
    }

    void ClearRewards()
    {
        rewardedShipId = "";
        rewardsList.data = null;
        CollectButton.Interactable = true;
    }

    Scripting.ExecutionContext CreateRewardEvent(HarborShipData data) => new("harbor", harbor, "OnHarborCollectReward")
    {
        Arguments =
        {
            ["localRank"] = new(data.LocalRank), ["totalShipMembers"] = new(data.Members), ["localLeaguePoint"] = new(gainedScore),
        },
    };

    async Task CollectRewards()
    {
        CollectButton.Interactable = false;
        if (ship?.shipData is not { } data)
            return;
        _scriptEngine.FireEvent(CreateRewardEvent(data));
        Harbor.CollectReward(harbor!.id);
        foreach (var reward in rewardtData)
            GUIAnimator.AchieveOneByOne(reward, rewardsList.Transform.Position, 1.5f);
        await HarborChatController.instance!.UnsubscribeFromChat();
    }
}
