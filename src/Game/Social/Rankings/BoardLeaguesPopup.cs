namespace Pellorin.Social;

/// <summary>A popup that shows all leagues side by side, in a list that the player can drag.</summary>
/// <remarks>The cards of the leagues lean to one side while the player drags the list.</remarks>
public sealed class BoardLeaguesPopup : BasePopup, IFrameHook
{
    const float CardWidth = 204, Spacing = 14;

    readonly ListUI leaguesList = new(BoardLeaguesItemRenderer.Build);
    readonly ScrollView scrollRect = new() { Horizontal = true, Vertical = false };
    float reservedScrollX;

    /// <summary>
    /// Raised when the player starts to drag the list of leagues in another direction, or stops. The argument is the new
    /// <see cref="scrollDirection"/>.
    /// </summary>
    public event Action<int>? ScrollChanged;

    /// <summary>
    /// The direction in which the player drags the list of leagues: 1 towards its right end, -1 towards its left end, and 0 if the player
    /// does not drag it.
    /// </summary>
    public int scrollDirection { get; private set; }

    public static SceneObject Build()
    {
        var popup = new BoardLeaguesPopup();
        var view = PopupFrame.Build(popup, new("leagues_title"),
            new("Leagues", Box.Top(326))
            {
                popup.scrollRect,
                new SceneObject("Cards", Box.Left())
                {
                    new Grid(CardWidth, 286) { Rows = 1, Spacing = new(Spacing), Padding = new(0, 20) }, popup.leaguesList,
                },
                Kit.Scrollbar(isHorizontal: true),
            },
            PopupFrame.CloseButton(new(popup.Close)));
        // This width is enough to show all five leagues. The popup is narrower only if the window is.
        popup.content!.Box.Size = new(5 * (CardWidth + Spacing) - Spacing + 112, 0);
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
        // The scroll position would stay 0 while all cards fit into the popup, although the player can still drag them a little.
        var place = -leaguesList.Transform.Position.X;
        var direction = !scrollRect.IsDragged ? 0 : place > reservedScrollX ? 1 : place < reservedScrollX ? -1 : scrollDirection;
        reservedScrollX = place;
        if (direction == scrollDirection)
            return;
        scrollDirection = direction;
        ScrollChanged.Raise(handler => handler(direction));
    }

    /// <summary>Scrolls the list of leagues so that the player's own league is in the middle.</summary>
    /// <remarks>The list stops at the edge of a card or at its end, so that no card is cut off at the start.</remarks>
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
