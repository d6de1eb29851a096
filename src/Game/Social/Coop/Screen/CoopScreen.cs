using static Pellorin.Social.CoopManager;

namespace Pellorin.Social;

/// <summary>The screen of the ship race, in which tribes compete at loading ships.</summary>
/// <remarks>The content depends on whether a race is in progress.</remarks>
public sealed class CoopScreen : BaseScreen
{
    public delegate void CoopSetStateHandler();

    readonly CoopEnrollView enrollView = new();
    readonly CoopEventView eventView = new();
    SceneObject viewHolder = null!, errorText = null!, waitingView = null!;

    /// <summary>Raised to request that the player's state in the ship race is recalculated, before the screen displays it.</summary>
    /// <remarks>The event is static, so subscribers must unsubscribe when they are destroyed.</remarks>
    public static event CoopSetStateHandler? OnSetState;

    public static SceneObject Build()
    {
        var screen = new CoopScreen();
        var view = ScreenFrame.Page(screen, new("coop_screen_title"),
            screen.viewHolder = new("Views", Box.Fill())
            {
                new Column(), CoopEnrollView.Build(screen.enrollView), CoopEventView.Build(screen.eventView),
            },
            screen.errorText = new("NoTribe", Box.Fill(), active: false) { Kit.Nothing(new("coop_event_no_tribe_message")) },
            screen.waitingView = new("Reward", Box.Fill(), active: false)
            {
                new Column { Spacing = 24, Align = Anchor.Center },
                Kit.Icon("ship-icon", 200),
                Kit.Paragraph(new("coop_event_result_gathering_ended_message")),
                Kit.Button("green", new("show_me_button"), new(_coopManager.OpenProperView), 320),
            });
        view.Find("Page")!.Add(new SceneObject("Help", new Box(60, 60)
        {
            IgnoresLayout = true, AnchorMin = new(0, 1), AnchorMax = new(0, 1), AnchoredPosition = new(52, -44),
        })
        {
            Kit.Picture("info"), new Button(() => _popupManager.Add(PopupManager.PopupType.info, "coop")),
        });
        return view;
    }

    public override void Open(ScreenArgs? args)
    {
        CelebrationManager.instance?.coopScreenOpened = true;
        base.Open(args);
    }

    public override void Set(ScreenArgs? args)
    {
        OnSetState.Raise(handler => handler());
        ActivateProperView(_coopManager.coopState);
    }

    /// <summary>Closes the screen at the player's request, and deselects the harbor in the city.</summary>
    /// <remarks>If the player has opened the screen with a click on the harbor, the harbor stays selected until then.</remarks>
    internal override void Leave()
    {
        base.Leave();
        CoopManager.harbor?.DeSelect();
    }

    public override void Closed()
    {
        CelebrationManager.instance?.coopScreenOpened = false;
        base.Closed();
    }

    /// <summary>Shows the part of the screen that belongs to the given state of the ship race.</summary>
    /// <remarks>While the server evaluates a race, the content does not change.</remarks>
    public void ActivateProperView(CoopState state)
    {
        if (state == CoopState.WaitingForCollectReward)
            return;
        viewHolder.Active = state is not (CoopState.CollectReward or CoopState.noTribe);
        errorText.Active = state == CoopState.noTribe;
        waitingView.Active = state == CoopState.CollectReward;
        if (!viewHolder.Active)
            return;
        CoopBaseView view = state == CoopState.DuringTheEvent ? eventView : enrollView;
        if (view == eventView && Ship is not { hasData: true })
            ReloadGameForMissingCoopData();
        enrollView.SceneObject.Active = view == enrollView;
        eventView.SceneObject.Active = view == eventView;
        view.SetData();
    }

    protected override Task OnCreated()
    {
        _coopManager.OnCoopStateChange += ActivateProperView;
        return base.OnCreated();
    }

    protected override void OnDestroyed() => CoopManager.instance?.OnCoopStateChange -= ActivateProperView;

    static Trade.CoopShip? Ship => CoopManager.harbor?.coopShip;

    /// <summary>Asks the player to reload the game, because the data of the tribe ship is missing.</summary>
    /// <remarks>The data is missing if the harbor was built after the game was loaded.</remarks>
    static void ReloadGameForMissingCoopData()
    {
        Qeltlogger.LogWarning("CoopShip is missing. Will reload the game.");
        _gameManager.OpenReloadGamePopUp("coop_missing_reload_title", "coop_missing_reload_message", "coop_missing_reload_button", "");
    }
}
