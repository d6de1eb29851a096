/*
 * Shows the caravans of one caravansary as a list of rows, next to an animated merchant and the
 * state of the boost. Open and Set connect the screen to the caravansary that owns it, and Closed
 * takes these handlers off again. After that, LinesUpdated leads to UpdateLines and BoostUpdated
 * to UpdateBoost, which also decides whether the pulse of each second refreshes the boost's
 * remaining time. The handler for network events follows the life of the object instead, from
 * OnCreated to OnDestroyed, so it can also run while the screen is closed.
 */
namespace Pellorin.Trade;

/// <summary>The screen of the caravansary, with all caravans and a merchant who celebrates each loaded wagon.</summary>
public sealed class CaravansaryScreen : BaseScreen
{
    /// <summary>The index of the store's tab that sells items for gems.</summary>
    const int ExchangesTab = 2;

    static Events.NetworkAgileFlushingRequirementEndHandler? onCaravansaryScreenClosed;

    readonly ListUI linesListUI = new(CaravansaryItemRenderer.Build);
    readonly SkeletonGraphic bubbySkeleton = new() { Data = ResourceManager.GetSkeleton("merchant", ResourceManager.SkeletonType.overlay) };
    readonly Button boostButton = new();
    readonly TextLocalization boostText = new();
    /// <summary>
    /// Build assigns both, not the constructor, so an instance must come from Build before
    /// UpdateBoost or OnCreated can use them.
    /// </summary>
    SceneObject boostOffer = null!, boostTime = null!;

    public static event Events.NetworkAgileFlushingRequirementEndHandler? OnCaravansaryScreenClosed
    {
        add => Subscribers.AddOnce(ref onCaravansaryScreenClosed, value);
        remove => Subscribers.Remove(ref onCaravansaryScreenClosed, value);
    }

    /// <summary>
    /// Read from owner on each use, and null if the owner is missing or of another type. The screen
    /// then shows no rows and no boost.
    /// </summary>
    Caravansary? caravan => owner as Caravansary;

    public static SceneObject Build()
    {
        var screen = new CaravansaryScreen();
        screen.boostOffer = new("BoostOffer", Box.Top())
        {
            new Column { Spacing = 2, Align = Anchor.Center },
            Kit.Button("orange", new("boost_button"), screen.boostButton, 210),
            new SceneObject("Limit", Box.Top(26))
            {
                new Label { FontSize = 20, SmallestSize = 12, Color = Kit.Paper }, new TextLocalization("boost_desc"),
            },
        };
        screen.boostTime = new("BoostTime", Box.Top(44)) { Kit.Caption(22), screen.boostText };
        return ScreenFrame.Stage(screen, new("caravansary"), Counters.BuildForPage(), new SceneObject("Yard", Box.Fill())
        {
            new Row { Spacing = 20, StacksBelowWidth = ScreenFrame.NarrowWidth },
            new SceneObject("Merchant", Box.Left(270))
            {
                Kit.Picture("stage"),
                new Column { Padding = new(14, 18, 14, 18), Spacing = 10, Align = Anchor.Center },
                new SceneObject("Bubby", Box.Fill()) { new MinimumHeight(220), screen.bubbySkeleton },
                screen.boostTime, screen.boostOffer,
                new CaravansaryStorageIndicator().Build("storage", 190),
            },
            Kit.List(screen.linesListUI, new(0, CaravansaryItemRenderer.Height) { Columns = 1, Spacing = new(12) }),
        });
    }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        caravan?.LinesUpdated += Caravansary_LinesUpdatedHandler;
        SendActionsMoreOften();
    }

    public override void Set(ScreenArgs? args)
    {
        // The handler is removed before base.Set, while caravan still refers to the owner to which
        // it was added. This also keeps a repeated Set from adding it twice.
        caravan?.BoostUpdated -= Caravansary_BoostUpdatedHandler;
        base.Set(args);
        UpdateLines();
        Play("opening");
        UpdateBoost();
        caravan?.BoostUpdated += Caravansary_BoostUpdatedHandler;
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        linesListUI.SetVisibilityForScrollableItems(0);
    }

    public override void Closed()
    {
        base.Closed();
        // With the data gone, the next UpdateLines fills the whole list instead of comparing rows.
        linesListUI.data = null;
        onCaravansaryScreenClosed.Raise(handler => handler());
        caravan?.LinesUpdated -= Caravansary_LinesUpdatedHandler;
        caravan?.BoostUpdated -= Caravansary_BoostUpdatedHandler;
        // UpdateBoost may have added this handler. Without the removal, a closed screen would go
        // on updating its text each second.
        _timeManager.SecondPulse -= TimeManager_SecondPulseHandler;
        owner?.DeSelect();
    }

    /// <summary>Shows the current caravans of the caravansary.</summary>
    /// <remarks>If their number is the same, only the rows of replaced caravans are updated.</remarks>
    public void UpdateLines()
    {
        var lines = caravan?.lines ?? [];
        if (linesListUI.data is not { } shown || shown.Count != lines.Count)
        {
            // The list gets a copy, because replacing a row changes the list's data.
            linesListUI.data = [.. lines];
            return;
        }
        // The comparison is by reference: if the list shows A, B, C and the caravansary now has A,
        // D, C, only row 1 is replaced. A caravan that has changed in place is skipped here,
        // because its row listens to OnUpdate itself.
        foreach (var (index, line) in lines.Index())
            if (line != shown[index])
                linesListUI.Replace(index, line);
    }

    public void UpdateBoostText()
    {
        // Clamped, so the text stays at zero when the expiry time has passed. The text disappears
        // only when UpdateBoost runs again and finds the boost off.
        var left = Math.Max(0, _profileKeyValueManager.rovuvBoostExpireDate - TimeManagerCore.UtcNowTimestamp);
        boostText.SetText(true, "rovuv_boost_countdown_text", Toolbox.ConvertToTimeFormat(left));
    }

    public void GoToBundleView()
    {
        // With the market disabled, the boost button does nothing.
        if (_appController.market != AppConfig.Market.Disabled)
            _navigator.Push(Navigator.ScreenType.purchase, new("CaravansaryScreen"));
    }

    protected override async Task OnCreated()
    {
        await base.OnCreated();
        _networkManager.EventAdded += NetworkManager_EventAddedHandler;
        boostButton.Clicked += GoToBundleView;
        try
        {
            // The handlers above are added before this wait, so the button already works while the
            // answer is pending. If the request fails, the error is only logged and the boost
            // offer keeps the visibility it had.
            var tabs = await JsScript.Shop.ShopController.getTabsVisibilityStatesAsync();
            boostOffer.Active = tabs.Items[ExchangesTab].AsBoolean();
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"The caravansary cannot ask for the store's tabs: {error.Message}");
        }
    }

    protected override void OnDestroyed() => NetworkManager.instance?.EventAdded -= NetworkManager_EventAddedHandler;

    /// <summary>
    /// Plays the animation once on track 0 and queues the endless idle animation behind it, so the
    /// merchant never stops in the last pose. Without a loaded state, nothing happens.
    /// </summary>
    void Play(string animation)
    {
        bubbySkeleton.State?.Set(0, animation, loop: false);
        bubbySkeleton.State?.Queue(0, "idle", loop: true);
    }

    void UpdateBoost()
    {
        var isBoosted = caravan?.boostEnabled == true;
        // A permanent boost has no end to count down to, so it changes the merchant's skin below
        // but shows no time.
        boostTime.Active = isBoosted && _scriptEngine.GetVariable("@boostIsPermanent", new("caravansary")).AsInt != 1;
        // Removed first in every case: a second call would otherwise add the handler twice, and a
        // boost that has ended would keep it.
        _timeManager.SecondPulse -= TimeManager_SecondPulseHandler;
        if (boostTime.Active)
        {
            UpdateBoostText();
            _timeManager.SecondPulse += TimeManager_SecondPulseHandler;
        }
        bubbySkeleton.Skeleton?.SetSkin(isBoosted ? "perma-boost" : "default");
        bubbySkeleton.Step(0);
    }

    void Caravansary_LinesUpdatedHandler(object? sender, EventArgs args) => UpdateLines();

    void Caravansary_BoostUpdatedHandler(object? sender, EventArgs args) => UpdateBoost();

    void TimeManager_SecondPulseHandler(TimeManager sender, Events.TimeChangeEventArgs args) => UpdateBoostText();

    void NetworkManager_EventAddedHandler(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        // The event can also be added while the screen is closed, hence the check of opened.
        if (args.nevent.Type == "OnLoadCargo" && opened)
            Play("laughing");
    }
}
