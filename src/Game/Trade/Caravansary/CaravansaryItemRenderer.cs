/*
 * Draws one caravan as a row that shows a lock with the needed level, the wagons, or a journey
 * with or without a button to end it. Build makes the row, SetData ties it to a PortLine, and
 * RefreshElements picks the visible group anew whenever that line raises OnUpdate. Clicks do not
 * switch the groups themselves: they lead to ForcedArrival or RequestChangeState, and the line's
 * event comes back to RefreshElements when the caravan leaves or arrives. While the caravan
 * travels, a countdown refreshes the time and the price and ends the journey at zero.
 */
namespace Pellorin.Trade;

/// <summary>
/// A row of the caravansary's screen with one caravan: its wagons, its remaining travel time, or the player level that unlocks it.
/// </summary>
public sealed class CaravansaryItemRenderer : BaseItemRenderer
{
    /// <summary>The height of a caravan's row on the caravansary's screen, in design units.</summary>
    /// <remarks>Three rows fill the screen.</remarks>
    public const float Height = 172;

    /// <summary>The travel time of a caravan in seconds, if the game rules do not define one.</summary>
    const int DefaultArrivalTime = 1800;

    readonly ListUI ordersListUI = new(PortOrderItemRenderer.Build);
    readonly TextLocalization unavailableText = new(), arrivalTimeText = new(), gemCountText = new();
    readonly Button finishButton = new();
    readonly SceneObject wagons, locked, waitingForServerImage, waitForArrival, gemImage, instantImage;
    /// <summary>
    /// Null before SetData and after OnDestroyed. The accept handler in AskToLoad takes null as the
    /// sign that the row is gone.
    /// </summary>
    PortLine? portLine;

    CaravansaryItemRenderer()
    {
        // The insets of 8 and 14 leave 172 - 22 = 150 of the row's height, which is exactly
        // PortOrderItemRenderer.Height, so these numbers must change together.
        wagons = new("Wagons", Box.Fill(new(14, 8, 14, 14)))
        {
            new Grid(PortOrderItemRenderer.Width, PortOrderItemRenderer.Height) { Spacing = new(14, 0), Align = Anchor.Center },
            ordersListUI,
        };
        locked = Group("Locked", Kit.Icon("level", 76), Text(unavailableText, 430));
        waitingForServerImage = Group("WaitingForServer", Kit.Icon("Button_113", 100), Text(new("caravan_leaves"), 400));
        gemImage = Kit.Icon("gem", 40);
        instantImage = new("Instant", new Box(36, 30)) { Kit.Picture("instant") };
        waitForArrival = Group("WaitForArrival", Kit.Icon("Button_113", 100),
            new SceneObject("Times", new Box(230, 100))
            {
                new Column { Align = Anchor.Center },
                Kit.Line(new("caravan_travels"), 21, 44, anchor: Anchor.Center),
                new SceneObject("Time", Box.Top(44)) { Kit.Caption(30), arrivalTimeText },
            },
            new SceneObject("Finish", new Box(170, 76))
            {
                Kit.Picture("button-green"), finishButton, new Row { Padding = new(18, 4, 18, 14), Spacing = 8, Align = Anchor.Center },
                instantImage, gemImage, new SceneObject("Price", new Box(null, 44)) { Kit.Caption(27), gemCountText },
            });
    }

    public int totalArrivalTime
    {
        get
        {
            // A missing line and a time of 0 or less both fail this pattern and lead to the logged
            // default, so the price is never calculated from a total of 0.
            if (portLine?.totalArrivalTime is > 0 and var seconds)
                return seconds;
            Qeltlogger.LogWarning($"There is a problem while trying to get the total arrival time for line {portLine?.position}. "
                + $"return {DefaultArrivalTime} as a default value");
            return DefaultArrivalTime;
        }
    }

    /// <summary>
    /// In seconds, and negative once the arrival time has passed. It reads portLine without a
    /// check, so SetData must have run.
    /// </summary>
    public int remainingTime => portLine!.arrivalTime - TimeManagerCore.UtcNowTimestamp;

    int Price => _timeManager.CalculateTimeToGem(totalArrivalTime, remainingTime, isConstruction: false);

    public static SceneObject Build()
    {
        var row = new CaravansaryItemRenderer();
        return new("Line", Box.Fill())
        {
            row, Kit.Picture("card"), row.wagons, row.locked, row.waitingForServerImage, row.waitForArrival,
        };
    }

    public override void SetData(object data)
    {
        portLine = (PortLine)data;
        portLine.OnUpdate += PortLine_OnUpdateHandler;
        RefreshElements();
    }

    public void RefreshElements()
    {
        if (portLine is not { } line)
            return;
        var isTravelling = !line.locked && line.waiting;
        // The method runs again on each update of the line, so the countdown of an earlier call
        // has to stop before a new one starts.
        StopCountdown();
        locked.Active = line.locked;
        wagons.Active = !line.locked && !isTravelling;
        // LeaveIfLoaded clears gemConsumeAllowed, so a caravan that has just left shows only this
        // group. When the server's data arrives, PortLine sets the flag again, and with new wagons
        // that are not loaded the row switches to the time and the finish button.
        waitingForServerImage.Active = isTravelling && !line.gemConsumeAllowed;
        waitForArrival.Active = isTravelling && line.gemConsumeAllowed && !line.accomplished;
        // Hidden wagons get null instead of a list, and wagons that the server has not sent yet
        // give an empty one.
        ordersListUI.data = wagons.Active ? [.. line.orders ?? []] : null;
        if (line.locked)
            unavailableText.SetText(true, "locked_building_with_name", _localization.GetString("locked_caravansary_nextLine"),
                Kit.Number(line.unlockLevel));
        else if (isTravelling)
            StartCountdown(remainingTime, CountdownCallback, autoStop: true);
    }

    protected override void OnStarted()
    {
        ordersListUI.Change += Wagon_ClickHandler;
        finishButton.Clicked += FinishButton_ClickHandler;
    }

    protected override void OnDestroyed()
    {
        StopCountdown();
        portLine?.OnUpdate -= PortLine_OnUpdateHandler;
        portLine = null;
        if (!IsDestroyed)
            ordersListUI.data = null;
    }

    static SceneObject Group(string name, params SceneObject[] parts)
    {
        var group = new SceneObject(name, Box.Fill()) { new Row { Padding = new(20, 8, 20, 14), Spacing = 24, Align = Anchor.Center } };
        foreach (var part in parts)
            group.Add(part);
        return group;
    }

    static SceneObject Text(TextLocalization text, float width) => new("Text", new Box(width, 100))
    {
        new Label { FontSize = 25, SmallestSize = 15, Wraps = true, Color = Kit.Ink, Anchor = Anchor.Left }, text,
    };

    void PortLine_OnUpdateHandler(PortLine sender) => RefreshElements();

    /// <summary>
    /// Runs in both travelling groups, even while the time is hidden. At 0 it calls ForcedArrival
    /// without gems, which clears arrivalTime and raises OnUpdate, so RefreshElements stops the
    /// countdown and shows the wagons.
    /// </summary>
    void CountdownCallback(int remaining, int elapsed, int total)
    {
        var price = Price;
        arrivalTimeText.SetText(false, Toolbox.ConvertToTimeFormat(Math.Max(0, remaining)));
        gemImage.Active = instantImage.Active = price > 0;
        // The first argument is true for a localization key and false for finished text: a price
        // of 0 looks up "skip_free", while a price of 5 is shown as a number.
        gemCountText.SetText(price <= 0, price > 0 ? Kit.Number(price) : "skip_free");
        if (remaining <= 0)
            portLine?.ForcedArrival(null, 0);
    }

    /// <summary>Ends the journey of the caravan at once, after the player has confirmed the price in gems.</summary>
    /// <remarks>If the price is 0, the player is not asked. Until the player confirms, the caravan travels on.</remarks>
    void FinishButton_ClickHandler()
    {
        if (portLine is not { waiting: true } line)
            return;
        // The price is read once, so that the check and the popup use the same amount although the
        // time runs on.
        var price = Price;
        if (price <= 0)
        {
            line.ForcedArrival(null, 0);
            return;
        }
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.consumeGem, new Dictionary<string, object>
        {
            ["gemCount"] = price,
            ["wait"] = remainingTime,
            ["title"] = "caravan_call_message",
            ["reasonEvent"] = Player.ResourceUpdateEvent.CaravansaryForceArrival,
        });
        // The handler captures line, not portLine, so accepting still works after OnDestroyed has
        // cleared the field.
        popup.OnAccept += (_, args) => line.ForcedArrival(args.VideoGems, args.Gems);
    }

    void Wagon_ClickHandler(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        if (args.selectedItem is not PortOrder wagon)
            return;
        sender.selectedIndex = -1; // Without this reset, the player could not select the same wagon again.
        // A loaded wagon matches neither case, so a click on it does nothing.
        if (wagon.state == PortOrder.State.loading)
            AskToLoad(wagon);
        else if (wagon.state == PortOrder.State.hasReward)
            Collect(wagon);
    }

    void AskToLoad(PortOrder wagon)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.portConfirm, new Dictionary<string, object>
        {
            ["order"] = wagon,
            ["overlayEnabled"] = true,
            ["payload"] = new Dictionary<string, object> { ["order"] = wagon },
        });
        popup.OnAccept += (_, popupArgs) =>
        {
            // The state may have changed while the popup was open. RequestChangeState does not
            // refuse a repeated call: for a wagon that is already loaded it would reach
            // LeaveIfLoaded again, which could restart the travel time.
            if (wagon.state != PortOrder.State.loading)
                return;
            wagon.RequestChangeState(PortOrder.State.loaded, popupArgs);
            PortOrderItemRenderer.PlayOrderDoneSound();
            // New data from the server has closed the screen while the popup was open. The money and experience counters at the edge of the
            // window are updated here, because no items fly to them, which would otherwise update them.
            if (portLine == null)
            {
                _player.UpdateMoneyGUI(true);
                _player.UpdateXPGUI(true);
            }
        };
    }

    static void Collect(PortOrder wagon)
    {
        // Filling the storage exactly is allowed: with a capacity of 100 and 95 items stored, a
        // reward of 5 is collected and one of 6 brings the alert. While the training is locked,
        // the capacity is not checked. The change of state does not hand out the reward itself;
        // the wagon's row does that in its StateChange handler.
        if (!_trainingManager.locked && _player.storage.sum + wagon.rewards.sum > _player.storageMaxCapacity)
            GUIUtils.ShowStorageOverFlowAlert();
        else
            wagon.RequestChangeState(PortOrder.State.loading, null);
    }
}
