using ShipEvents = Pellorin.Messaging.ShipEvents;

namespace Pellorin.Social;

/// <summary>The screen of the tribe ship, in which the player loads products and sees how much each tribe member has loaded.</summary>
/// <remarks>
/// Until the ship arrives, the screen lists the products that the ship will need. While the player can load the ship, the game sends
/// actions to the server more often.
/// </remarks>
public sealed class CoopShipScreen() : ShipScreen(CoopShipLoadItemRenderer.Build)
{
    /// <summary>The number that tells the server that a loaded slot belongs to the tribe ship.</summary>
    const int CoopShipType = 3;

    static Events.NetworkAgileFlushingRequirementEndHandler? onCoopShipScreenClosed;

    readonly ListUI productList = new(ShipListResourceItemRenderer.Build);
    readonly CoopShipRanking ranking = new();
    readonly Button shoutOutButton = new();
    readonly TextLocalization timeText = new();
    SceneObject productsLabel = null!, products = null!, lines = null!, shout = null!;
    int timelimitBetweenShouts;

    public static event Events.NetworkAgileFlushingRequirementEndHandler? OnCoopShipScreenClosed
    {
        add => Subscribers.AddOnce(ref onCoopShipScreenClosed, value);
        remove => Subscribers.Remove(ref onCoopShipScreenClosed, value);
    }

    public int remainingTimeToNextShoutOut =>
        timelimitBetweenShouts + _coopManager.coop.data.LastShoutTime - TimeManagerCore.UtcNowTimestamp;

    public override Trade.Ship? ship => harbor?.coopShip;

    public static SceneObject Build()
    {
        var screen = new CoopShipScreen();
        return ScreenFrame.Page(screen, new("coopShip"), Hud.Counters.BuildForPage(), new SceneObject("Deck", Box.Fill())
        {
            new Row { Spacing = 22, StacksBelowWidth = 1000 },
            // The height of the ranking when all members have loaded something. Otherwise the screen would grow while they do so.
            new MinimumHeight(540),
            new SceneObject("Cargo", Box.Fill())
            {
                new Column { Spacing = 14, Align = Anchor.Top },
                (screen.productsLabel = Kit.Paragraph(new("coop_ship_is_coming_message"))),
                (screen.products = new("Wishes", Box.Top())
                {
                    new Grid(110, 96) { Spacing = new(14), Align = Anchor.Top }, screen.productList,
                }),
                (screen.lines = Kit.List(screen.linesListUI, new(0, CoopShipLoadItemRenderer.Height) { Columns = 1, Spacing = new(12) })),
            },
            new SceneObject("Crew", Box.Right(310))
            {
                new Column { Spacing = 12, Align = Anchor.Top },
                new SceneObject("Time", Box.Top(48))
                {
                    Kit.Picture("counter"), new SceneObject("Text", Box.Fill(new(14, 4, 14, 6))) { Kit.Caption(22), screen.timeText },
                },
                CoopShipRanking.Build(screen.ranking),
                (screen.shout = Kit.Button("orange", new("coop_shout_button"), screen.shoutOutButton, 300)),
            },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        if (ship?.GetCurrentState() == Trade.Ship.State.haveShipLoading)
            SendActionsMoreOften();
    }

    public override void Set(ScreenArgs? args)
    {
        base.Set(args);
        SetCoopPushButtonVisibility();
        var state = ship?.GetCurrentState() ?? Trade.Ship.State.none;
        SetAppearance(state);
        if (state is Trade.Ship.State.haveShipLoading or Trade.Ship.State.enrolledShipComing)
        {
            SetListeners(true);
            ShowTime(ship!.countdown_remaining); // The next countdown event may take up to a second, so show the time now.
        }
    }

    public override void RefershElements()
    {
        if (ship?.shipData is not { } data)
            return;
        foreach (var line in data.ShipOrderLines)
            line.ShipType = CoopShipType;
        linesListUI.data = [.. data.ShipOrderLines];
        productList.data = [.. data.ShipOrderLines.Select(line => new Requirement(line.ProductType, line.ProductCount * line.TotalSlots))];
        ranking.SetData();
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        linesListUI.SetVisibilityForScrollableItems(0);
    }

    public override void SetAppearance(Trade.Ship.State state)
    {
        products.Active = productsLabel.Active = state == Trade.Ship.State.enrolledShipComing;
        lines.Active = !products.Active;
    }

    public override void Closed()
    {
        base.Closed();
        SetListeners(false);
        onCoopShipScreenClosed.Raise(handler => handler());
    }

    protected override Task OnCreated()
    {
        shoutOutButton.Clicked += OnPushNotificationButtonClicked;
        return base.OnCreated();
    }

    protected override void OnDestroyed() => SetListeners(false);

    protected override void Ship_UpdateHandler(Trade.Ship sender)
    {
        var state = sender.GetCurrentState();
        SetAppearance(state);
        if (state is not (Trade.Ship.State.enrolledShipComing or Trade.Ship.State.haveShipLoading))
            FinishCargoLoad();
        else if (state == Trade.Ship.State.haveShipLoading)
            SendActionsMoreOften(); // The ship may have arrived while the screen was open.
    }

    protected override void Ship_TimeChangeHandler(Trade.Ship sender, ShipEvents.ShipTimeChangeArgs args)
    {
        base.Ship_TimeChangeHandler(sender, args);
        ShowTime(args.countdownRemaining);
    }

    void ShowTime(int left) => timeText.SetText(false, Toolbox.ConvertToTimeFormat(Math.Max(0, left)));

    /// <summary>Shows the button that calls all tribe members to the ship, if the player is the tribe's creator or an elder.</summary>
    /// <remarks>The player's role may have changed since the screen was last open.</remarks>
    void SetCoopPushButtonVisibility()
    {
        timelimitBetweenShouts = _scriptEngine.GetVariable("@timelimitBetweenShouts", new("coop")).AsInt;
        shout.Active = _player.iAmTribeAuthority;
    }

    void OnPushNotificationButtonClicked()
    {
        if (remainingTimeToNextShoutOut >= 0)
        {
            LogManager.Alert("coop_shout_was_already_used_alert_message",
                param: Toolbox.ConvertToApproximateTimeFormat(remainingTimeToNextShoutOut));
            return;
        }
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
        {
            ["title"] = "coop_push_notification_title", ["message"] = "coop_push_notification_message",
        });
        popup.OnAccept += (_, _) => _coopManager.SendPushNotificaitonToTribeMembers();
    }
}
