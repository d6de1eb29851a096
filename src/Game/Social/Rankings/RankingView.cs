using System.Net;
using static Pellorin.Social.RankingTab.Types;

namespace Pellorin.Social;

/// <summary>
/// Displays a ranking, with the best players and the players around the current player. A gap separates the two groups.
/// </summary>
/// <remarks>The view can also display the players who load the same trade ship.</remarks>
public sealed class RankingView : DravelObject
{
    const float LoadingTimeout = 5;

    readonly SceneObject waitingElement = Kit.Waiting();
    readonly TextLocalization bonusTimeText = new();
    SceneObject lumbrinInfoButton = null!;
    bool _waiting;

    /// <summary>The displayed ranking, or null if the view displays the players who load the same trade ship.</summary>
    public RankingTab? currentTab { get; private set; }

    public ListUI list { get; } = new(RankingItemRenderer.Build);

    /// <summary>The message that is shown in place of a ranking with too few entries.</summary>
    public TextLocalization errorText { get; } = new();

    /// <summary>The index of the row that displays the current player or the player's tribe, or -1 if there is none.</summary>
    public int playerDataIndex { get; private set; } = -1;

    /// <summary>Raised when the ranking has new entries.</summary>
    public event Events.DataUpdateHandler? Update;

    /// <summary>
    /// Returns the number of seconds until the trade ship arrives. Null unless the ranking shows the players who load that ship.
    /// </summary>
    public Func<int>? remainingTimeToArrival { get; set; }

    /// <summary>Whether the view is waiting for the server to send the ranking.</summary>
    /// <remarks>
    /// The value becomes false after a few seconds even without a response, so that the player sees that nothing was loaded.
    /// </remarks>
    public bool waitingToFetchData
    {
        get => _waiting;
        set
        {
            if (_waiting == value)
                return;
            CancelDelay(StopWaiting);
            waitingElement.Active = _waiting = value;
            if (value)
                Delay(StopWaiting, LoadingTimeout);
        }
    }

    public static SceneObject Build(RankingView view)
    {
        var board = Kit.List(view.list, new(0, 76) { Columns = 1, Spacing = new(6) });
        board.Add(view.waitingElement);
        board.Add(new SceneObject("Error", Box.Fill())
        {
            new ConditionalContent(() => view.errorText.SceneObject.Active && !view.waitingToFetchData
                && view.list.data is not { Count: > 0 }),
            Kit.Nothing(view.errorText),
        });
        var bonusTime = Kit.Line(view.bonusTimeText, 20, 30, 0.8f, Anchor.Center);
        view.errorText.SceneObject.Active = bonusTime.Active = false;
        return new("Board", Box.Fill())
        {
            view, new Column { Spacing = 8 }, bonusTime,
            (view.lumbrinInfoButton = new("Help:Button", new Box(60, 60), active: false)
            {
                Kit.Picture("info"), new Button(() => App.Platform.Device.OpenLink(LumbrinInfoLink)),
            }),
            board,
        };
    }

    public void SetData(RankingTab tab)
    {
        currentTab = tab;
        _timeManager.SecondPulse -= TimeManager_SecondPulse;
        bonusTimeText.SceneObject.Active = tab.type == like;
        lumbrinInfoButton.Active = tab.type == lumbrin && LumbrinInfoLink != "";
        if (tab.type == ship)
            return;
        if (tab.type == like)
        {
            _timeManager.SecondPulse += TimeManager_SecondPulse;
            ShowRemainingTime();
        }
        ClearList();
        var board = tab.type switch
        {
            like => "weeklyLikes",
            league => "league" + _player.currentLeague,
            tribe => "tribe",
            lumbrin => "lumbrin",
            _ => tab.board,
        };
        SocialRequest.Post(AppConfig.DEF_RANK_URL, result =>
        {
            if (!IsDestroyed && currentTab == tab)
                RankView_RequestCallback(result, tab);
        }, ("board", board), ("recordCount", tab.length.ToString()), ("nearCount", tab.nears.ToString()));
    }

    /// <summary>
    /// Displays the given ranking. For the ranking of a trade ship, <paramref name="crew"/> is the number of players who load the ship.
    /// </summary>
    /// <param name="data">The best players and those around the current player.</param>
    public void SetRankingData(RankingData data, int crew = 0)
    {
        (PlayerRankingItemData.ALL_OPPONENTS_COUNT, PlayerRankingItemData.BORDER_OPPONENTS_COUNT) = currentTab != null ? (10, 3)
            : (crew, _scriptEngine.GetVariable("@rewardedPlayersCount",
                new("harbor") { Arguments = { ["totalShipMembers"] = new(crew) } }).AsInt);
        var type = currentTab?.type ?? ship;
        var (entries, near) = (data.TopPlayers.FindAll(IsNotPlaceholder), data.NearPlayers.FindAll(IsNotPlaceholder));
        if (near.Count > 0)
            entries.Add(new(0, ""));
        entries.AddRange(near);
        var rows = entries.ConvertAll(entry => new PlayerRankingItemData(entry, type));
        waitingToFetchData = false;
        if (type == ship && list.data?.Count == rows.Count)
            for (var i = 0; i < rows.Count; i++)
                // Keep the same list object, because a new one would scroll. The visible rows read their new entry when Update is raised.
                list.data[i] = rows[i];
        else
            list.data = [.. rows];
        playerDataIndex = rows.FindIndex(row => row.baseData.Name == _player.playerName
            || row.baseData.Name == _player.tribe?.tribeData?.Name);
        Update.Raise(handler => handler(this, new(rows)));
        list.InitializeCompeleted += List_InitializeCompeleted;
    }

    /// <summary>Stops the countdown above the ranking. Called when the screen with the ranking has closed.</summary>
    public void Closed() => _timeManager.SecondPulse -= TimeManager_SecondPulse;

    protected override void OnDestroyed() => TimeManager.instance?.SecondPulse -= TimeManager_SecondPulse;

    /// <summary>
    /// The link to a page about the tournaments, which are called "lumbrin" in the game's data. An empty string if there is no such page.
    /// </summary>
    static string LumbrinInfoLink
    {
        get
        {
            try
            {
                return _scriptEngine.EvaluateFormula("get_lumbrin_info_link").AsString;
            }
            catch (Exception)
            {
                Qeltlogger.LogWarning("get_lumbrin_info_link has a problem!");
                return "";
            }
        }
    }

    static bool IsNotPlaceholder(PlayerRecord entry) => entry.Name != "-";

    void RankView_RequestCallback(NetworkResult result, RankingTab tab)
    {
        if (result.response != HttpStatusCode.OK || ThriftCodec.TryRead<RankingData>(result.data) is not { } ranking)
        {
            Qeltlogger.LogWarning("The board did not come: " + result.response);
            return;
        }
        if (ranking.TopPlayers.Count(IsNotPlaceholder) >= tab.minLength)
        {
            SetRankingData(ranking);
            return;
        }
        errorText.SceneObject.Active = true;
        waitingToFetchData = false;
    }

    void ClearList()
    {
        list.Invalidate(clearData: true);
        errorText.SceneObject.Active = false;
        waitingToFetchData = true;
    }

    void StopWaiting() => waitingToFetchData = false;

    void List_InitializeCompeleted(ListUI sender)
    {
        list.InitializeCompeleted -= List_InitializeCompeleted;
        list.scrollTo(Math.Max(playerDataIndex, 0), 0.5f, 0);
    }

    void TimeManager_SecondPulse(TimeManager sender, Events.TimeChangeEventArgs args) => ShowRemainingTime();

    void ShowRemainingTime() => bonusTimeText.SetText(true, "weekly_like_countdown",
        Toolbox.ConvertToTimeFormat(_scriptEngine.EvaluateFormula("get_remaining_time_weeklyLike").AsInt));
}
