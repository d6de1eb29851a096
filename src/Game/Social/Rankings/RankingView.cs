using System.Net;
using static Pellorin.Social.RankingTab.Types;

namespace Pellorin.Social;

/// <summary>
/// Shows a board: the best, and those around the player, below a gap if there is anybody between. The harbor's screen gives it the
/// members of its ship.
/// </summary>
public sealed class RankingView : DravelObject
{
    const float LongestWait = 5;

    readonly ListUI list = new(RankingItemRenderer.Build);
    readonly SceneObject waitingElement = Kit.Waiting();
    readonly TextLocalization bonusTimeText = new();
    SceneObject lumbrinInfoButton = null!;
    bool _waiting;

    /// <summary>None for the harbor's.</summary>
    public RankingTab? currentTab { get; private set; }

    /// <summary>Says why there is nothing to show.</summary>
    public TextLocalization errorText { get; } = new();

    /// <summary>The row of the player or his tribe, or -1.</summary>
    public int playerDataIndex { get; private set; } = -1;

    /// <summary>The rows are new.</summary>
    public event Events.DataUpdateHandler? Update;

    /// <summary>Of the ship whose members are shown; the harbor's screen knows it.</summary>
    public Func<int>? remainingTimeToArrival { get; set; }

    /// <summary>Ends by itself: whoever waits too long sees that nothing came.</summary>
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
                Delay(StopWaiting, LongestWait);
        }
    }

    public static SceneObject Build(RankingView view)
    {
        var board = Kit.List(view.list, new(0, 76) { Columns = 1, Spacing = new(6) });
        board.Add(view.waitingElement);
        board.Add(new SceneObject("Error", Box.Fill())
        {
            new EmptyNote(() => view.errorText.SceneObject.Active && !view.waitingToFetchData && view.list.data is not { Count: > 0 }),
            Kit.Nothing(view.errorText),
        });
        return new("Board", Box.Fill())
        {
            view, new Column { Spacing = 8 },
            Kit.Line(view.bonusTimeText, 20, 30, 0.8f, Anchor.Center),
            (view.lumbrinInfoButton = new("Help:Button", new Box(60, 60), active: false) { Kit.Picture("info"), new Button(() => App.Platform.Device.OpenLink(LumbrinInfoLink)) }),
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

    /// <param name="data">The entries.</param>
    /// <param name="crew">How many load the ship, if it is that board.</param>
    public void SetRankingData(RankingData data, int crew = 0)
    {
        (PlayerRankingItemData.ALL_OPPONENTS_COUNT, PlayerRankingItemData.BORDER_OPPONENTS_COUNT) = currentTab != null ? (10, 3)
            : (crew, _scriptEngine.GetVariable("@rewardedPlayersCount", new("harbor") { Arguments = { ["totalShipMembers"] = new(crew) } }).AsInt);
        var type = currentTab?.type ?? ship;
        var (entries, near) = (data.TopPlayers.FindAll(IsThere), data.NearPlayers.FindAll(IsThere));
        if (near.Count > 0 && near[0].Rank > entries.LastOrDefault()?.Rank + 1)
            entries.Add(new(0, ""));
        entries.AddRange(near);
        var rows = entries.ConvertAll(entry => new PlayerRankingItemData(entry, type));
        waitingToFetchData = false;
        if (type == ship && list.data?.Count == rows.Count)
            for (var i = 0; i < rows.Count; i++)
                list.data[i] = rows[i]; // the rows that show hear of it, and stay where they are
        else
            list.data = [.. rows];
        playerDataIndex = rows.FindIndex(row => row.baseData.Name == _player.playerName || row.baseData.Name == _player.tribe?.tribeData?.Name);
        Update.Raise(handler => handler(this, new(rows)));
        list.InitializeCompeleted += List_InitializeCompeleted;
    }

    /// <summary>The screen has closed.</summary>
    public void Closed() => _timeManager.SecondPulse -= TimeManager_SecondPulse;

    protected override void OnDestroyed() => TimeManager.instance?.SecondPulse -= TimeManager_SecondPulse;

    /// <summary>"" without a page about the tournaments.</summary>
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

    static bool IsThere(PlayerRecord entry) => entry.Name != "-";

    void RankView_RequestCallback(NetworkResult result, RankingTab tab)
    {
        if (result.response != HttpStatusCode.OK || ThriftCodec.TryRead<RankingData>(result.data) is not { } ranking)
        {
            Qeltlogger.LogWarning("The board did not come: " + result.response);
            return;
        }
        if (ranking.TopPlayers.Count(IsThere) >= tab.minLength)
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
