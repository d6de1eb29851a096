namespace Pellorin.Social;

// This part processes news of the current ship race and updates the tribe ship.
public partial class CoopManager
{
    static CoopShip? coopShip
    {
        get
        {
            if (harbor == null)
                Qeltlogger.LogError("Harbor building could not be found.");
            return harbor?.coopShip;
        }
    }

    /// <summary>
    /// Returns the ship that the player's tribe is loading in the ship race, or null if the tribe currently has no ship.
    /// </summary>
    /// <remarks>When a ship is full, the tribe has no ship until it chooses the next one.</remarks>
    public CoopShipProposal? FindMyShip() => _player.hasTribe
        ? coop.data.ShipProposals?.Find(ship => _player.IsItMyTribe(ship.AssignedToTribeId) && ship.GainedScore == 0) : null;

    void AddListeners(CoopShip ship)
    {
        _player.tribe!.DataChanged += Tribe_DataChangedHandler;
        _tribeChatController.OnCoopEventStartedNotificationReceived += _ => GetCurrentCoopAfterEventStarted().LogFailure(this);
        _tribeChatController.OnCoopEventEndedNotificationReceived += _ =>
        {
            var hasRaced = AllowedToCooperate();
            EndCurrentCoop();
            if (hasRaced)
                ShowCoopToast("coop_event_result_gathering_ended_message");
        };
        _tribeChatController.OnCoopEventClosingNotificationReceived += _ =>
        {
            HandleShipFullyDelivered();
            waitingForPlayerInfo = true;
            CloseScreen(Navigator.ScreenType.coop);
        };
        dataChatController!.OnCoopRewardReceived += (_, args) => TakeReward(args.coopNotification.CoopReward!);
        dataChatController.OnNewChosenShipProposalReceived += (_, args) => TakeChosenShip(args.coopNotification);
        dataChatController.OnAccomplishedShipProposalReceived += (_, args) =>
            TakeAccomplishedShip(args.coopNotification.AccomplishedShipProposal!);
        ship.DataUpdate += CoopShip_UpdateHanler;
    }

    void ShowCoopToast(string text) => _toastManager.AddToQueue(new(ToastManager.Type.simple, OpenProperView,
        new Dictionary<string, object> { ["text"] = text, ["icon"] = "ship-icon" }));

    /// <summary>Shows a notification if the player's tribe has won a chest that the player has not collected.</summary>
    /// <remarks>Races end at midnight UTC, when few players are in the game. The others would only find the chest at the harbor.</remarks>
    void TellOfChest()
    {
        if (coopState == CoopState.CollectReward && GetChestObtained(coop.GetUncollectedCoopReward()))
            ShowCoopToast("coop_event_result_gathering_ended_message");
    }

    static void CloseScreen(Navigator.ScreenType type)
    {
        if (_navigator.GetLastScreenType() == type)
            _navigator.Pop(quick: false);
    }

    async Task GetCurrentCoopAfterEventStarted()
    {
        Qeltlogger.LogInfo($" Coop state after event started is = {coopState}");
        CloseScreen(Navigator.ScreenType.coopship);
        CloseScreen(Navigator.ScreenType.coop);
        try
        {
            await RequestCurrentCoop();
        }
        catch (NetworkRequestException error)
        {
            Qeltlogger.LogError($"Error in GetCurrentCoopAfterEventStarted: {error.Message}");
            return; // The request has already asked the player to reload the game.
        }
        if (!IsDestroyed)
            ShowCoopToast("coop_event_started_toast_message");
    }

    void EndCurrentCoop()
    {
        StopCountdown();
        if (coop.HasValidId())
            coop.data.EndTime = TimeManagerCore.UtcNowTimestamp;
        if (!AllowedToCooperate())
            coop.ResetData();
        _player.tribe?.tribeData?.HasEnrolledForCoop = 0;
        coop.data.PlayerSwitched = 0;
        SetCoopState();
    }

    /// <summary>Ends the ship race and stores the reward of the player's tribe, so that the player can collect it.</summary>
    /// <remarks>A lower score never replaces a higher one whose reward is not collected yet.</remarks>
    void TakeReward(CoopRewardData reward)
    {
        if (!_player.hasTribe || !_player.IsItMyTribe(reward.AssignedToTribeId))
            return;
        if (coop.version == 1)
            _player.loadedData.UncollectedCoopRewardPoint =
                Math.Max(_player.loadedData.UncollectedCoopRewardPoint, reward.UncollectedScore);
        else if (coop.version == 2 && !(coop.data.CoopReward?.UncollectedScore >= reward.UncollectedScore))
            coop.data.CoopReward = reward;
        coop.ResetData();
        waitingForPlayerInfo = false;
        SetCoopState();
        OnCoopDataUpdated.Raise(handler => handler());
        OnCoopEventFinish.Raise(handler => handler());
        _player.tribe!.ScheduleTribeDataRequest(); // The tribe's data now contains the points from the race.
    }

    void TakeChosenShip(CoopMQTTNotification news)
    {
        if (!ShouldListenToCoopEvents())
        {
            Qeltlogger.LogWarning("Try to handle new ship proposal data received when player not in the coop event.");
            return;
        }
        UpdateShipProposals(news.NewChosenShipProposal!);
        if (!_player.IsItMyTribe(news.NewChosenShipProposal!.AssignedToTribeId) || news.NewChosenShipData is not { } data
            || coopShip is not { } ship)
            return;
        if (ship.shipData?.Id == data.Id)
        {
            ship.dataReader!.PortsUpdate(new() { BaseData = ship.data!.BaseData, CoopShipData = data });
            return;
        }
        ship.UpdateShipData(data);
        if (ship.shipData != null)
            OnNewShipChoosed.Raise(handler => handler());
    }

    void TakeAccomplishedShip(CoopShipProposal proposal)
    {
        if (!ShouldListenToCoopEvents())
        {
            Qeltlogger.LogWarning("Try to handle accomplished ship proposal received when player shouldn't listen to coop events.");
            return;
        }
        UpdateShipProposals(proposal);
        if (coop.data.TribesInvolved is [var mine, ..] tribes && tribes.Exists(tribe => tribe.Id == proposal.AssignedToTribeId))
        {
            mine.Score = (coop.data.ShipProposals ?? []).Where(ship => _player.IsItMyTribe(ship.AssignedToTribeId))
                .Sum(ship => ship.GainedScore);
            OnCoopTribeScoresUpdated.Raise(handler => handler());
        }
        if (!_player.IsItMyTribe(proposal.AssignedToTribeId))
            return;
        HandleShipFullyDelivered();
        // This event must be raised last, because it allows the player to choose the next ship.
        OnCoopScoreChanged.Raise(handler => handler());
    }

    void UpdateShipProposals(CoopShipProposal proposal)
    {
        if (coop.data.ShipProposals?.Find(known => known.Id == proposal.Id) is not { } known)
            return;
        (known.AssignedToTribeId, known.GainedScore) = (proposal.AssignedToTribeId, proposal.GainedScore);
        OnCoopDataUpdated.Raise(handler => handler());
    }

    void Tribe_DataChangedHandler(Tribe sender)
    {
        if (!_player.hasTribe && coopShip is { shipData: not null })
            HandleShipFullyDelivered(); // A player who has left the tribe no longer has its ship.
        GetCurrentCoop();
    }

    /// <summary>Updates the ship of the player's tribe to match the latest data of the ship race.</summary>
    /// <remarks>This is necessary because the live message that the ship was chosen or has left may have been lost.</remarks>
    void SynchronizeShip()
    {
        if (coopShip is not { hasData: true } ship)
            return;
        if (AllowedToCooperate() && !waitingForPlayerInfo && FindMyShip() != null)
        {
            if (ship.shipData == null)
                ship.SendRefereshRequestEvent(null);
            else
                CoopShip_UpdateHanler(ship);
            return;
        }
        if (ship.shipData != null)
            HandleShipFullyDelivered();
        OnCoopScoreChanged.Raise(handler => handler());
    }

    void CoopShip_UpdateHanler(Ship sender)
    {
        if (sender.shipData == null)
            return;
        if (sender.isFullyDelivered)
            HandleShipFullyDelivered();
        else if (portalState != ShipElement.AnimationState.open && AllowedToCooperate() && sender.harbor is { locked: false })
            portalState = ShipElement.AnimationState.open;
    }

    /// <summary>Removes the tribe ship from the harbor, for example after it was completely loaded.</summary>
    /// <remarks>Runs twice if the player loads the last slot: once immediately, and once when the server reports the full ship.</remarks>
    void HandleShipFullyDelivered()
    {
        if (coopShip is not { } ship)
            return;
        ship.UpdateShipData(null);
        if (portalState == ShipElement.AnimationState.open)
            portalState = ShipElement.AnimationState.closing;
        CloseScreen(Navigator.ScreenType.coopship);
        OnCoopShipFullyDelivered.Raise(handler => handler());
    }
}
