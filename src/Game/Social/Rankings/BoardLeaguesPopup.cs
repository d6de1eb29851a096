namespace Pellorin.Social;

/// <summary>All leagues side by side. The cards lean back while the list is dragged.</summary>
public sealed class BoardLeaguesPopup : BasePopup, IFrameHook
{
    const float CardWidth = 204, Spacing = 14;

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
        var view = PopupFrame.Build(popup, new("leagues_title"),
            new("Leagues", Box.Top(326))
            {
                popup.scrollRect,
                new SceneObject("Cards", Box.Left()) { new Grid(CardWidth, 286) { Rows = 1, Spacing = new(Spacing), Padding = new(0, 20) }, popup.leaguesList },
            },
            PopupFrame.Cross(new(popup.Close)));
        popup.content!.Box.Size = new(5 * (CardWidth + Spacing) - Spacing + 112, 0); // all five, where the window is wide enough
        popup.content.Box.FitHeight = true;
        return view;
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

    /// <summary>The own league comes to the middle, as far as that goes without cutting a card.</summary>
    protected internal override void OnAddTransitionCompleted()
    {
        const float Card = CardWidth + Spacing;
        var hidden = leaguesList.Box.Width - scrollRect.Box.Width;
        if (hidden <= 0)
            return;
        var before = Math.Max(0, _player.currentLeague - 1 - MathF.Floor(scrollRect.Box.Width / Card / 2));
        var place = Math.Min(1, before * Card / hidden);
        App.Tweens.Value(SceneObject, scrollRect.HorizontalPosition, scrollRect.Box.IsRightToLeft ? 1 - place : place,
            value => scrollRect.HorizontalPosition = value, 0.5f);
    }
}
