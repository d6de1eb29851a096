namespace Pellorin.Map;

/// <summary>Displays the order station, whose board shows whether the player can fulfill a customer's order.</summary>
/// <remarks>The board moves after an order was fulfilled.</remarks>
public sealed class OrderDecorator : BodyDecorator
{
    /// <summary>The number of positions at the order station whose new orders the board observes.</summary>
    /// <remarks>With the current game rules, the order station never has more positions.</remarks>
    const int ObservedOrders = 13;

    /// <summary>Whether the order station's board still has to play its animation for a fulfilled order.</summary>
    /// <remarks>The animation starts when the order screen, which covers the board, is closed.</remarks>
    bool isWaitingToPlayAnimation;

    protected override void OnStarted()
    {
        if (!HasBody)
            return;
        base.OnStarted();
        if (OrderProvider.Instance is { } provider)
        {
            foreach (var character in provider.CurrentOrderCharacters)
                character.Order.StateChange += Order_StateChange;
            provider.OrderCreated += OrderProvider_OrderCreated;
            provider.OrderRecreated += OrderProvider_OrderCreated;
        }
        _player.ResourceChange += Player_ResourceChangeHandler;
        _navigator.OnPop += _navigator_OnPopHandler;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (OrderProvider.Instance is { } provider)
        {
            foreach (var character in provider.CurrentOrderCharacters)
                character.Order.StateChange -= Order_StateChange;
            provider.OrderCreated -= OrderProvider_OrderCreated;
            provider.OrderRecreated -= OrderProvider_OrderCreated;
        }
        if (Player.instance is { } player)
            player.ResourceChange -= Player_ResourceChangeHandler;
        if (Navigator.instance is { } navigator)
            navigator.OnPop -= _navigator_OnPopHandler;
    }

    public override void Refresh()
    {
        base.Refresh();
        ShowWhetherDeliverable();
    }

    void ShowWhetherDeliverable() => ChangeSkin(
        OrderProvider.Instance?.CurrentOrderCharacters.Any(character =>
            character.Order is { orderDeliveryState: Order.OrderDeliveryState.ready, feasible: true }) == true
            ? "deliverable" : "undeliverable");

    void Order_StateChange(Order sender, Order.OrderStateChangeArgs args)
    {
        isWaitingToPlayAnimation |= args.newState == Order.OrderDeliveryState.fulfilled;
        ShowWhetherDeliverable();
    }

    void OrderProvider_OrderCreated(object? sender, OrderProvider.OrderProviderChangeEventArgs args)
    {
        if (args.Index >= ObservedOrders)
            return;
        args.Order.StateChange += Order_StateChange;
        ShowWhetherDeliverable();
    }

    void Player_ResourceChangeHandler(Player sender, PlayerEvent.PlayerChangesArgs args) => ShowWhetherDeliverable();

    void _navigator_OnPopHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (args.type != Navigator.ScreenType.order || !isWaitingToPlayAnimation || skeletonAnimation?.State is not { } state)
            return;
        isWaitingToPlayAnimation = false;
        state.Set(1, "busy", loop: false);
        state.Queue(1, "idle", loop: true).MixDuration = 0;
    }
}
