namespace Pellorin.Social;

/// <summary>All leagues side by side. The cards lean back while the list is dragged.</summary>
public sealed class BoardLeaguesPopup : BasePopup, IFrameHook
{
    readonly ListUI leaguesList = new(BoardLeaguesItemRenderer.Build);
    readonly ScrollView scrollRect = new() { Horizontal = true, Vertical = false };
    float reservedScrollX;

    /// <summary>The way of the drag has changed.</summary>
    public event Action<int>? ScrollChanged;

    /// <summary>-1, 0 or 1.</summary>
    public int scrollDirection { get; private set; }

    public static SceneObject Build()
    {
        var popup = new BoardLeaguesPopup();
        return PopupFrame.Build(popup, new("leagues_title"),
            new("Leagues", Box.Top(326))
            {
                popup.scrollRect,
                new SceneObject("Cards", Box.Left()) { new Grid(204, 286) { Rows = 1, Spacing = new(14), Padding = new(0, 20) }, popup.leaguesList },
            },
            PopupFrame.Cross(new(popup.Close)));
    }

    public override void Open(object? data)
    {
        base.Open(data);
        leaguesList.data ??= [.. _scriptEngine.GetVariable("@leagueList", new("league")).AsMap!.Values.Skip(1)
            .Select((league, index) => new LeaguesData(index + 1, league))];
    }

    public void OnFrame()
    {
        var place = scrollRect.HorizontalPosition;
        var direction = !scrollRect.IsDragged ? 0 : place > reservedScrollX ? 1 : place < reservedScrollX ? -1 : scrollDirection;
        reservedScrollX = place;
        if (direction == scrollDirection)
            return;
        scrollDirection = direction;
        ScrollChanged.Raise(handler => handler(direction));
    }

    protected internal override void OnAddTransitionCompleted() => leaguesList.scrollTo(Math.Max(0, _player.currentLeague - 1), 0.5f, 0);
}
