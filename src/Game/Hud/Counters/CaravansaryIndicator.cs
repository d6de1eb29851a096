namespace Pellorin.Hud;

/// <summary>The button that opens the caravansary, the building from which the player sends caravans for building materials.</summary>
/// <remarks>Badges show when a caravan has brought something and when the player can load a caravan.</remarks>
public sealed class CaravansaryIndicator : Indicator
{
    const float UpdateInterval = 30;

    readonly SceneObject rewardBadge = OrderIndicator.Mark("box"), deliverableBadge = OrderIndicator.Mark("Button_66", Anchor.BottomRight);
    readonly SceneObject badgeObjects, button;
    readonly Picture icon = new();
    Caravansary? caravansary;

    public CaravansaryIndicator()
    {
        badgeObjects = new("Badges", Box.Fill()) { deliverableBadge, rewardBadge };
        button = new("Button", new Box(72, 72), active: false) { icon, new MaskableGraphicButton(OnButtonClick), badgeObjects };
    }

    /// <summary>Creates the button that opens the caravansary.</summary>
    /// <remarks>
    /// The button is in a container that stays active while the button is hidden. This component is in the container, because a component
    /// on an inactive object never starts.
    /// </remarks>
    public SceneObject Build() => new(nameof(CaravansaryIndicator), new Box()) { this, new Row(), button };

    public void OnButtonClick()
    {
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        _navigator.Pop(quick: false);
        caravansary?.Select(false);
    }

    /// <summary>Shows the button as soon as the caravansary has been built and opened.</summary>
    /// <remarks>Other buttons appear at a certain level of the player instead.</remarks>
    protected override Task OnMapLoaded()
    {
        caravansary = Caravansary.instance;
        if (caravansary == null)
            return Task.CompletedTask;
        if (caravansary.IsOpened())
            Begin();
        else
            caravansary.StateChanged += Caravansary_StateChangedHandler;
        UpdateIconBasedOnBoost();
        OrderIndicator.Pulse(badgeObjects);
        caravansary.BoostUpdated += CaravansaryIndicator_BoostActivated;
        return Task.CompletedTask;
    }

    protected override void OnDestroyed()
    {
        if (Player.instance is { } player)
        {
            player.ResourceChange -= Player_ResourceChangeHandler;
            player.LevelUp -= Player_ResourceChangeHandler;
        }
        Navigator.instance?.OnPop -= _navigator_OnPopHandler;
    }

    void Begin()
    {
        button.Active = true;
        AddListeners();
    }

    void AddListeners()
    {
        _player.ResourceChange += Player_ResourceChangeHandler;
        _player.LevelUp += Player_ResourceChangeHandler;
        _navigator.OnPop += _navigator_OnPopHandler;
        Repeat(UpdateBadge, 0, UpdateInterval);
    }

    void UpdateBadge()
    {
        rewardBadge.Active = caravansary!.HasReward();
        deliverableBadge.Active = caravansary.HasFeasibleOrder();
    }

    void UpdateIconBasedOnBoost() => icon.Sprite = Kit.Sprite(caravansary!.boostEnabled ? "Button_113_boost" : "Button_113");

    void CaravansaryIndicator_BoostActivated(object? sender, EventArgs args) => UpdateIconBasedOnBoost();

    void Caravansary_StateChangedHandler(Building sender, BuildingEvent.StateArgs args)
    {
        if (!caravansary!.IsOpened())
            return;
        sender.StateChanged -= Caravansary_StateChangedHandler;
        Begin();
    }

    void _navigator_OnPopHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (args.type == Navigator.ScreenType.caravansary)
            UpdateBadge();
    }

    void Player_ResourceChangeHandler(Player sender, PlayerEvent.PlayerChangesArgs args) => UpdateBadge();
}
