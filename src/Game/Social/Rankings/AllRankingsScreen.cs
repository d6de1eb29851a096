namespace Pellorin.Social;

/// <summary>The screen with the rankings that the game rules define. Each ranking has its own tab.</summary>
public sealed class AllRankingsScreen : BaseScreen
{
    const int Views = 1;

    readonly Button allLeagues = new(), helpButton = new();
    readonly TextLocalization headerText = new();
    readonly OtherTribeProfileView otherTribeProfileView = new();
    readonly RankingView[] rankings = [.. Enumerable.Range(0, Views).Select(_ => new RankingView())];
    readonly ListUI tabButtonsList = new(RankingsTabButtonItemRenderer.Build);
    List<RankingTab> tabsData = [];
    SceneObject header = null!;
    RankingTab.Types selectedTabType = RankingTab.Types.none, newTabType = RankingTab.Types.none;

    /// <summary>
    /// Whether the screen was opened to show the ranking of tournament winners, which is called "lumbrin" in the game's data.
    /// </summary>
    /// <remarks>The tab of this ranking is selected before the screen slides in. Other tabs are selected after that.</remarks>
    bool isLumbrinOpening;

    public static SceneObject Build()
    {
        var screen = new AllRankingsScreen();
        screen.header = new("Head", Box.Top(64), active: false)
        {
            new Row { Spacing = 12, Align = Anchor.Left },
            new SceneObject("Text", Box.Fill()) { Kit.Line(screen.headerText, 21, 60, 0.85f) },
            Kit.Button("blue", new("all_leagues_button"), screen.allLeagues, 220),
            new SceneObject("Help", new Box(56, 56)) { Kit.Picture("info"), screen.helpButton },
        };
        var tribe = OtherTribeProfileView.Build(screen.otherTribeProfileView);
        tribe.Active = false;
        return ScreenFrame.Page(screen, new("rankings_title"), ScreenFrame.Tabbed(screen.tabButtonsList,
            [screen.header, .. screen.rankings.Select(RankingView.Build), tribe]));
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        FriendItemButtonListTooltipTrigger.OnToolTipSelectResult += ShowTribe;
        header.Active = false; // Otherwise the header of the previous ranking would be visible for a moment.
        foreach (var view in rankings)
            view.SceneObject.Active = false;
        UpdateTabsList();
        isLumbrinOpening = args?.payload?.GetValueOrDefault("selectedTab")?.ToString() == nameof(RankingTab.Types.lumbrin);
        if (isLumbrinOpening)
            SetSelctedTab(RankingTab.Types.lumbrin);
        _networkManager.Tell("OnLeaderboardOpened");
    }

    /// <summary>Sets the ranking that the screen opens: the one that the arguments name as "selectedTab", or the last open one.</summary>
    /// <remarks>The value is one of <see cref="RankingTab.Types"/>. <see cref="Open"/> processes the text "lumbrin".</remarks>
    public override void Set(ScreenArgs? args)
    {
        base.Set(null);
        newTabType = args?.payload?.GetValueOrDefault("selectedTab") as RankingTab.Types? ?? selectedTabType;
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        if (!isLumbrinOpening)
            SetSelctedTab(newTabType == RankingTab.Types.none ? RankingTab.Types.like : newTabType);
    }

    public override void Closed()
    {
        base.Closed();
        FriendItemButtonListTooltipTrigger.OnToolTipSelectResult -= ShowTribe;
        otherTribeProfileView.SceneObject.Active = false;
        foreach (var view in rankings)
            view.Closed();
    }

    public void ShowAllRankings() =>
        _popupManager.Add(PopupManager.PopupType.leagues, new Dictionary<string, object> { ["overlayEnabled"] = true });

    protected override Task OnCreated()
    {
        tabButtonsList.Change += (_, args) => SetSelctedTab(((RankingTab)args.selectedItem!).type);
        allLeagues.Clicked += ShowAllRankings;
        helpButton.Clicked += () => _popupManager.Add(PopupManager.PopupType.rankingHelp, selectedTabType.ToString());
        otherTribeProfileView.OnBackButtonClicked += () => SetSelctedTab(RankingTab.Types.tribe);
        return base.OnCreated();
    }

    protected override void OnDestroyed() => FriendItemButtonListTooltipTrigger.OnToolTipSelectResult -= ShowTribe;

    void UpdateTabsList()
    {
        tabsData = [.. _scriptEngine.GetVariable("@ranks", new("league")).AsMap!.Values.Select(tab => new RankingTab(tab.AsMap!))];
        if (_scriptEngine.IsScriptVersionLowerThanTribeRankingVersion())
            tabsData.Add(new TribeRankingTab());
        tabButtonsList.data = [.. tabsData];
    }

    void SetSelctedTab(RankingTab.Types type)
    {
        allLeagues.SceneObject.Active = type == RankingTab.Types.league;
        headerText.SetText(true, "ranking_header_" + type);
        header.Active = true;
        otherTribeProfileView.SceneObject.Active = false;
        selectedTabType = type;
        var position = tabsData.FindIndex(tab => tab.type == type);
        if (position < 0)
        {
            Qeltlogger.LogWarning($"{type} not found");
            return;
        }
        foreach (var (index, view) in rankings.Index())
        {
            // Each ranking names the index of the view that displays it. If the index is too large, use the last view instead of none.
            view.SceneObject.Active = index == Math.Min(tabsData[position].index, rankings.Length - 1);
            view.errorText.SetText(true, "ranking_error_" + type);
            if (view.SceneObject.Active)
                view.SetData(tabsData[position]);
        }
        tabButtonsList.selectedIndex = position;
    }

    void ShowTribe(TribeBaseView.Type type, object answer)
    {
        if (!opened)
            return;
        otherTribeProfileView.SceneObject.Active = true;
        header.Active = false;
        foreach (var view in rankings)
            view.SceneObject.Active = false;
        otherTribeProfileView.SetData(answer);
    }
}
