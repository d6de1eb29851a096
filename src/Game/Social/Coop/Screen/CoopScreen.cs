using static Pellorin.Social.CoopManager;

namespace Pellorin.Social;

/// <summary>Where the player follows the race of the tribes: before it, during it, and until its reward is there.</summary>
public sealed class CoopScreen : BaseScreen
{
    public delegate void CoopSetStateHandler();

    readonly CoopEnrollView enrollView = new();
    readonly CoopEventView eventView = new();
    SceneObject viewHolder = null!, errorText = null!, waitingView = null!;

    /// <summary>The screen wants to know how things stand. It belongs to no session: whoever listens stops when he goes.</summary>
    public static event CoopSetStateHandler? OnSetState;

    public static SceneObject Build()
    {
        var screen = new CoopScreen();
        var view = ScreenFrame.Page(screen, new("coop_screen_title"),
            screen.viewHolder = new("Views", Box.Fill()) { new Column(), CoopEnrollView.Build(screen.enrollView), CoopEventView.Build(screen.eventView) },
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
            Floats = true, AnchorMin = new(0, 1), AnchorMax = new(0, 1), AnchoredPosition = new(52, -44),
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

    public override void Set(ScreenArgs? args) => OnSetState.Raise(handler => handler());

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        ActivateProperView(_coopManager.coopState);
    }

    /// <summary>Maybe it was the harbor that led here. It stayed selected, since its own ship asks for that; he has had enough of both.</summary>
    internal override void Leave()
    {
        base.Leave();
        Trade.ShipScreen.harbor?.DeSelect();
    }

    public override void Closed()
    {
        CelebrationManager.instance?.coopScreenOpened = false;
        base.Closed();
    }

    /// <summary>While the reward is on its way everything stays as it was.</summary>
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

    static Trade.CoopShip? Ship => Trade.ShipScreen.harbor?.coopShip;

    /// <summary>A harbor that was built in this session has no port record yet: the next load brings it.</summary>
    static void ReloadGameForMissingCoopData()
    {
        Qeltlogger.LogWarning("CoopShip is missing. Will reload the game.");
        _gameManager.OpenReloadGamePopUp("coop_missing_reload_title", "coop_missing_reload_message", "coop_missing_reload_button", "");
    }
}
