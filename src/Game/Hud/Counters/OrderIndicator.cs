/*
 * Shows a badge on a button while at least one current customer has an order that is both ready
 * and feasible. Once the map has loaded, the code subscribes to order states, new or recreated
 * orders and the player's resources. The handlers recompute the badge from the player's current
 * customers, so no result is kept between events.
 */
namespace Pellorin.Hud;

/// <summary>The button that opens the order station, where customers leave their orders.</summary>
/// <remarks>A badge appears when the player can fulfill an order.</remarks>
public sealed class OrderIndicator : Indicator
{
    readonly SceneObject deliverableBadge = Mark("Button_66");

    public SceneObject Build() => new(nameof(OrderIndicator), new Box(72, 72))
    {
        this, Kit.Picture("Order-Bubble-Character-emobot"), new MaskableGraphicButton(Open), deliverableBadge,
    };

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        AddListeners();
        UpdateBadge();
        Pulse(deliverableBadge);
    }

    protected override void OnDestroyed()
    {
        // The provider may be gone by the time the button is destroyed, whereas AddListeners
        // requires it to exist.
        if (OrderProvider.Instance is { } provider)
        {
            provider.OrderCreated -= OrderProvider_OrderCreated;
            provider.OrderRecreated -= OrderProvider_OrderCreated;
        }
        Player.instance?.ResourceChange -= Player_ResourceChangeHandler;
    }

    /// <summary>Creates a small badge, hidden at first, at a corner of a button.</summary>
    internal static SceneObject Mark(string picture, Anchor corner = Anchor.TopRight) =>
        new(picture, Box.At(8, corner == Anchor.TopRight ? 8 : -8, 36, 36, corner), active: false) { Kit.Picture(picture) };

    /// <summary>
    /// Swings the scale between its present value and 1.2 without end, so one call is enough, even
    /// while the badge is hidden.
    /// </summary>
    internal static void Pulse(SceneObject badge) =>
        App.Tweens.Scale(badge, new Vector3(1.2f, 1.2f, 1), 1, Ease.InOutSine, loop: Loop.PingPong);

    static void Open()
    {
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        // If the map has no order element, the click only sends the earth touch.
        _sceneManager.mapElements.GetAll(MapElement.Type.order).FirstOrDefault()?.Select(false);
    }

    void AddListeners()
    {
        // Covers the orders that exist at this moment; later ones are subscribed in
        // OrderProvider_OrderCreated.
        foreach (var customer in _player.currentOrderCharacters)
            customer.Order.StateChange += Order_StateChangeHandler;
        OrderProvider.Instance!.OrderCreated += OrderProvider_OrderCreated;
        OrderProvider.Instance.OrderRecreated += OrderProvider_OrderCreated;
        _player.ResourceChange += Player_ResourceChangeHandler;
    }

    /// <summary>
    /// One match is enough: a ready order that is not feasible leaves the badge hidden, but a
    /// second one that is both shows it.
    /// </summary>
    void UpdateBadge() => deliverableBadge.Active = _player.currentOrderCharacters
        .Any(customer => customer.Order is { orderDeliveryState: Order.OrderDeliveryState.ready, feasible: true });

    void Order_StateChangeHandler(Order sender, Order.OrderStateChangeArgs args) => UpdateBadge();

    void OrderProvider_OrderCreated(object? sender, OrderProvider.OrderProviderChangeEventArgs args)
    {
        args.Order.StateChange += Order_StateChangeHandler;
        UpdateBadge();
    }

    void Player_ResourceChangeHandler(Player sender, PlayerEvent.PlayerChangesArgs args) => UpdateBadge();
}
