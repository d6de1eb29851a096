using System.Net;
using static Pellorin.Social.CoopManager;

namespace Pellorin.Social;

/// <summary>
/// Shows the current ship race: the ships that tribes can choose, the tribes that take part, and the score of the player's tribe.
/// </summary>
public sealed class CoopEventView : CoopBaseView
{
    public delegate void GoToShipButtonClick(CoopEventView sender);

    readonly ListUI shiplist = new(CoopShipItemRenderer.Build), tribeTicketList = new(TribeTicketItemRenderer.Build);
    readonly Button goToShipButton = new();
    readonly CoopRewardProgressbar rewardProgressbar = new();
    SceneObject goToShip = null!, rewardWaitingImage = null!;

    /// <summary>Whether the player can currently choose a ship for the tribe.</summary>
    /// <remarks>
    /// False after a choice, until the server has sent the ship's data or has refused the choice. Also false after a ship was completely
    /// loaded, until its points are in the tribe's score.
    /// </remarks>
    bool shipChooseInteractable = true;

    /// <summary>Whether the tribe ship is completely loaded, but its points are not in the tribe's score yet.</summary>
    bool waitForShipLeaving;

    long selectedShipId = -1;

    /// <summary>The id of the ship race whose participating tribes the view currently displays.</summary>
    int initializedCoopId;

    /// <summary>Raised when the player clicks the button that opens the screen of the tribe ship.</summary>
    /// <remarks>The event is static, so subscribers must unsubscribe when they are destroyed.</remarks>
    public static event GoToShipButtonClick? GoToShipButtonClicked;

    static CoopShip? Ship => CoopManager.harbor?.coopShip;

    static bool canOpenShip => Ship is { shipData.IsCancelled: false, isFullyDelivered: false } ship
        && ship.GetCurrentState() != Trade.Ship.State.shipDeadlinePassed;

    public static SceneObject Build(CoopEventView view) => new("Race", Box.Fill(), active: false)
    {
        view,
        new Column { Spacing = 14, Align = Anchor.Top },
        new SceneObject("Head", Box.Top())
        {
            new Row { Spacing = 16, Align = Anchor.Center, StacksBelowWidth = 1000 },
            view.BuildTime(),
            new SceneObject("Tribes", Box.Fill())
            {
                new Grid(120, 50) { FillsLines = true, Spacing = new(8), Align = Anchor.Right }, view.tribeTicketList,
            },
        },
        Kit.List(view.shiplist, new(300, CoopShipItemRenderer.Height) { FillsLines = true, Spacing = new(14) }),
        new SceneObject("Foot", Box.Bottom(104))
        {
            new Row { Spacing = 24, Align = Anchor.Center },
            (view.rewardWaitingImage = Kit.Icon("waiting", 64)),
            CoopRewardProgressbar.Build(view.rewardProgressbar),
            (view.goToShip = Kit.Button("green", new("coop_event_go_to_ship_button"), view.goToShipButton, 270)),
        },
    };

    public override void SetData()
    {
        base.SetData();
        SetShipListData();
        SetButtonsState();
        SetTribeTicketListData();
        FillRewardProgressbar();
    }

    public static void OpenShipScreen() => _navigator.Push(Navigator.ScreenType.coopship, new(CoopManager.harbor, null));

    protected override void OnStarted()
    {
        goToShipButton.Clicked += GoToShipButton_OnClick;
        shiplist.OnItemClicked += Shiplist_OnItemClicked;
        var manager = _coopManager;
        manager.OnCoopDataUpdated += CoopManager_OnCoopDataUpdated;
        manager.OnCoopStateChange += CoopManager_OnCoopStateChange;
        manager.OnNewShipChoosed += CoopManager_OnNewShipChoosed;
        manager.OnCoopScoreChanged += CoopManager_OnCoopScoreChanged;
        manager.OnCoopShipFullyDelivered += CoopManager_OnCoopShipFullyDelivered;
        manager.OnCoopEventFinish += CoopManager_OnCoopEventFinish;
        CoopShipChooseController.OnShipChoose += CoopShipChooseController_OnShipChoose;
    }

    protected override void OnDestroyed()
    {
        CoopShipChooseController.OnShipChoose -= CoopShipChooseController_OnShipChoose;
        if (CoopManager.instance is not { } manager)
            return;
        manager.OnCoopDataUpdated -= CoopManager_OnCoopDataUpdated;
        manager.OnCoopStateChange -= CoopManager_OnCoopStateChange;
        manager.OnNewShipChoosed -= CoopManager_OnNewShipChoosed;
        manager.OnCoopScoreChanged -= CoopManager_OnCoopScoreChanged;
        manager.OnCoopShipFullyDelivered -= CoopManager_OnCoopShipFullyDelivered;
        manager.OnCoopEventFinish -= CoopManager_OnCoopEventFinish;
    }

    void CoopManager_OnCoopDataUpdated()
    {
        if (IsActive)
            SetData();
    }

    void CoopManager_OnCoopStateChange(CoopState state) => SetButtonsState();

    void CoopManager_OnNewShipChoosed()
    {
        (selectedShipId, shipChooseInteractable) = (-1, true);
        SetButtonsState();
    }

    void CoopManager_OnCoopScoreChanged()
    {
        (shipChooseInteractable, waitForShipLeaving) = (true, false);
        FillRewardProgressbar();
        SetButtonsState();
    }

    void CoopManager_OnCoopShipFullyDelivered()
    {
        (shipChooseInteractable, waitForShipLeaving) = (false, true);
        SetButtonsState();
    }

    void CoopManager_OnCoopEventFinish()
    {
        (shipChooseInteractable, waitForShipLeaving, selectedShipId) = (true, false, -1);
        rewardProgressbar.InvalidData();
        SetScore(0);
        SetButtonsState();
    }

    static void CoopShipChooseController_OnShipChoose(NetworkResult result)
    {
        if (result.response != HttpStatusCode.OK)
            LogManager.Alert(result.response == HttpStatusCode.Conflict
                ? "coop_event_this_ship_is_reserved" : "coop_event_this_ship_is_chosen_by_teamate",
                alertPosiotion: LogManager.AlertPosition.middle);
    }

    void SetButtonsState()
    {
        goToShip.Active = _coopManager.coopState == CoopState.DuringTheEvent;
        goToShipButton.Interactable = canOpenShip;
    }

    void FillRewardProgressbar()
    {
        rewardWaitingImage.Active = waitForShipLeaving;
        SetScore(_coopManager.coop.coopPoint);
    }

    void SetScore(int score) =>
        rewardProgressbar.SetData(
            new CoopRewardProgressbarData(score, _coopManager.coop.maxScore(), _coopManager.coop.GetRewardCheckpoints()));

    void SetShipListData()
    {
        if (_coopManager.ShouldListenToCoopEvents())
            shiplist.Update([.. (_coopManager.coop.data.ShipProposals ?? [])
                .Select(ship => new ShipItemRendererData(ship, ship.Id == selectedShipId))]);
    }

    void SetTribeTicketListData()
    {
        if (!_coopManager.ShouldListenToCoopEvents() || initializedCoopId == _coopManager.coop.id)
            return;
        initializedCoopId = _coopManager.coop.id;
        tribeTicketList.data = [.. (_coopManager.coop.data.TribesInvolved ?? [])
            .Select((tribe, index) => new TribeTicketItemData(tribe.Name, GUIUtils.GetCoopTribeListColor(index)))];
    }

    void Shiplist_OnItemClicked(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        if (args.selectedItem is not CoopShipItemRenderer row)
            return;
        var refusal = !_player.iAmTribeAuthority ? "coop_event_only_owners_can_choose_a_ship"
            : row.isReserved ? "coop_event_this_ship_is_reserved"
            : Ship is { shipData: not null, isFullyDelivered: false, remainingTimeToDeadLine: > 0 } ? "coop_event_you_have_a_ship_already"
            : waitForShipLeaving ? "coop_event_wait_for_ship_leaving"
            : null;
        if (refusal != null)
            LogManager.Alert(refusal);
        else if (shipChooseInteractable)
            ConfirmShip(row.GetShipProposal());
    }

    void ConfirmShip(CoopShipProposal proposal)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.simpleConfirm, new Dictionary<string, object>
        {
            ["title"] = "choose_ship_confirm_popup_header", ["message"] = "choose_ship_confirm_popup_message",
        });
        popup.OnAccept += (_, _) => Choose(proposal.Id).LogFailure(this);
    }

    /// <summary>Asks the server to assign the ship with the given id to the player's tribe.</summary>
    /// <remarks>If the server refuses, the player can choose again at once. Otherwise the player has to wait for the ship's data.</remarks>
    async Task Choose(long id)
    {
        (selectedShipId, shipChooseInteractable) = (id, false);
        var isChosen = false;
        try
        {
            isChosen = await CoopShipChooseController.SendShipChooseRequest(id.ToString());
        }
        catch (NetworkRequestException error)
        {
            // The request has already asked the player to reload the game.
            Qeltlogger.LogError($"Exception in select new ship: {error.Message}");
        }
        if (IsDestroyed)
            return;
        if (!isChosen)
            (selectedShipId, shipChooseInteractable) = (-1, true);
        _coopManager.GetCurrentCoop();
    }

    void GoToShipButton_OnClick()
    {
        Ship?.RefreshData();
        if (!canOpenShip)
        {
            LogManager.Alert("coop_event_no_ship_please_choose_one", alertPosiotion: LogManager.AlertPosition.middle);
            return;
        }
        GoToShipButtonClicked.Raise(handler => handler(this));
        _navigator.Pop(quick: false);
        OpenShipScreen();
    }
}
