namespace Pellorin.Trade;

/// <summary>The screen of the trade ship, which several players load together.</summary>
/// <remarks>
/// It shows the requested goods, the ranking of the players who load the ship, their chat, and at the end the player's rewards.
/// </remarks>
public sealed class HarborScreen() : ShipScreen(HarborShipLoadItemRenderer.Build)
{
    static Events.NetworkAgileFlushingRequirementEndHandler? onHarborShipScreenClosed;

    readonly ListUI productList = new(ShipListResourceItemRenderer.Build), rewardsList = new(ShipListResourceItemRenderer.Build);
    readonly ListUI leaderBoard = new(CoopShipRankingItemRenderer.Build);
    readonly TextLocalization deadlineText = new(), yourRankTxtLoc = new();
    readonly HarborChatBox chatBox = new();
    readonly Button CollectButton = new();
    SceneObject chat = null!, lines = null!, products = null!, rewards = null!;
    Requirements rewardtData = [];

    public static event Events.NetworkAgileFlushingRequirementEndHandler? OnHarborShipScreenClosed
    {
        add => Subscribers.AddOnce(ref onHarborShipScreenClosed, value);
        remove => Subscribers.Remove(ref onHarborShipScreenClosed, value);
    }

    protected override Ship? ship => harbor?.harborShip;

    public static SceneObject Build()
    {
        var screen = new HarborScreen();
        return ScreenFrame.Page(screen, new("harborShip"), Kit.Paragraph(screen.deadlineText), new SceneObject("Deck", Box.Fill())
        {
            new Row { Spacing = 22, StacksBelowWidth = 1000 },
            new SceneObject("Cargo", Box.Fill())
            {
                new Column(),
                (screen.lines = Kit.List(screen.linesListUI, new(0, 104) { Columns = 1, Spacing = new(12) })),
                (screen.products = Kit.List(screen.productList, new(110, 96) { Spacing = new(14) })),
                (screen.rewards = new("Rewards", Box.Fill())
                {
                    new Column { Spacing = 16, Align = Anchor.Top },
                    Kit.Paragraph(screen.yourRankTxtLoc),
                    Kit.List(screen.rewardsList, new(110, 96) { Spacing = new(14) }),
                    Kit.Button("green", new("collect_button"), screen.CollectButton),
                }),
                new SceneObject("OverCargo", new Box { AnchorMin = Vector2.Zero, AnchorMax = Vector2.One, IgnoresLayout = true })
                {
                    (screen.chat = HarborChatBox.Build(screen.chatBox)),
                },
            },
            new SceneObject("Crew", Box.Right(310))
            {
                new Column { Spacing = 12, Align = Anchor.Top },
                Kit.List(screen.leaderBoard, new(0, 58) { Columns = 1, Spacing = new(6) }),
                Kit.Button("blue", new("tribe_chat"), new(screen.ActivateChatBox), 300),
            },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        chat.Active = false;
        if (ship?.state is not (Ship.State.haveShipLoading or Ship.State.enrolledShipComing))
            return;
        SendRefereshRequestEvent();
        AskAgain();
        SendActionsMoreOften();
    }

    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        if (ship is not { shipData: not null } shown)
            return;
        Ship_UpdateHandler(shown);
        SetListeners(shown.state is Ship.State.haveShipLoading or Ship.State.enrolledShipComing);
    }

    public override void RefershElements()
    {
        if (ship?.shipData is not { } data)
            return;
        foreach (var line in data.ShipOrderLines)
            line.ShipType = 0;
        linesListUI.data = [.. data.ShipOrderLines];
        productList.data = [.. data.ShipOrderLines.Select(line => new Requirement(line.ProductType, line.ProductCount))];
    }

    public override void SetAppearance(Ship.State state)
    {
        lines.Active = state == Ship.State.haveShipLoading;
        products.Active = state == Ship.State.enrolledShipComing;
        rewards.Active = state == Ship.State.shipDeadlinePassed;
        if (rewards.Active)
            SetRewards();
    }

    public override void Closed()
    {
        base.Closed();
        SetListeners(false);
        CancelDelay(SendRefereshRequestEvent);
        if (chat.Active)
            chatBox.Close();
        onHarborShipScreenClosed.Raise(handler => handler());
    }

    protected override Task OnCreated()
    {
        CollectButton.Clicked += () => CollectRewards().LogFailure(this);
        return base.OnCreated();
    }

    protected override void Ship_UpdateHandler(Ship sender)
    {
        SetAppearance(sender.state);
        if (sender.shipData is { } data)
            leaderBoard.data = [.. data.LeaderBoard.TopPlayers.Concat(data.LeaderBoard.NearPlayers).Where(member => member.Name != "-")
                .Select(member => new CoopShipRankingItemData(member.Name, member.Score))];
        if (sender.state is Ship.State.haveShipLoading or Ship.State.enrolledShipComing)
            AskAgain();
        else
            FinishCargoLoad();
    }

    protected override void Ship_TimeChangeHandler(Ship sender, ShipEvents.ShipTimeChangeArgs args)
    {
        base.Ship_TimeChangeHandler(sender, args);
        if (args.state is Ship.State.haveShipLoading or Ship.State.enrolledShipComing)
            deadlineText.SetText(true, args.state == Ship.State.haveShipLoading ? "harbor_deadline_label" : "harbor_arrival_time",
                Toolbox.ConvertToTimeFormat(Math.Max(0, args.countdownRemaining)));
    }

    void AskAgain()
    {
        CancelDelay(SendRefereshRequestEvent);
        Delay(SendRefereshRequestEvent, refereshTimer);
    }

    void ActivateChatBox()
    {
        chat.Active = !chat.Active;
        if (chat.Active)
            chatBox.Open();
        else
            chatBox.Close();
    }

    Scripting.ExecutionContext AskForRewards()
    {
        var data = ship!.shipData!;
        var points = data.LeaderBoard.TopPlayers.Concat(data.LeaderBoard.NearPlayers)
            .LastOrDefault(member => member.Name == _player.playerName)?.Score ?? 0;
        return new("harbor", harbor, "OnHarborCollectReward")
        {
            Arguments = { ["localRank"] = new(data.LocalRank), ["totalShipMembers"] = new(data.Members),
                ["localLeaguePoint"] = new(points) },
        };
    }

    void SetRewards()
    {
        rewardtData = new(_scriptEngine.GetVariable("@finalLeaguePointReward", AskForRewards()).AsMap!);
        deadlineText.SetText(true, "final_results");
        yourRankTxtLoc.SetText(true, "your_rank_with_args", Kit.Number(ship!.shipData!.LocalRank));
        rewardsList.data = [.. rewardtData];
        CollectButton.Interactable = true;
    }

    async Task CollectRewards()
    {
        CollectButton.Interactable = false;
        _scriptEngine.FireEvent(AskForRewards());
        Harbor.CollectReward(harbor!.id);
        foreach (var reward in rewardtData)
            GUIAnimator.AchieveOneByOne(reward, rewardsList.Transform.Position, 1.5f);
        await HarborChatController.instance!.UnsubscribeFromChat();
    }
}
