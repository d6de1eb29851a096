using static Pellorin.Trade.OrderRequestBubble;

namespace Pellorin.Trade;

/// <summary>The screen of the order station, where the player serves customers.</summary>
/// <remarks>
/// The screen transfers goods, money and experience. The order itself only reports to the server. Another customer can take the position of
/// a served one at any moment, so methods keep the order in a local variable.
/// </remarks>
public sealed partial class OrderScreen : BaseScreen
{
    public enum OrderDetailsState { Start, Waiting, WaitingForServer, ShowOrder }

    const int maxNumberOfOrders = 12;

    /// <summary>How long the buttons are disabled after the game has selected the next customer for the player, in seconds.</summary>
    /// <remarks>With the engine's longer time, a player who serves one customer per second would lose every second press.</remarks>
    const float SecondsToSee = 0.35f;

    /// <summary>How long the buttons are disabled after the player has sent a customer away, in seconds.</summary>
    /// <remarks>Repeated presses are still meant for that customer, not for the next one.</remarks>
    const float SecondsToLeave = 1.1f;

    /// <summary>The delay in seconds before the prompt to choose a customer appears.</summary>
    const float SecondsToPrompt = 1.2f;

    readonly List<OrderRequestBubble> customerBubbles = [];

    int selectedCustomerIndex = -1;

    /// <summary>The position of the customer whom the player has served last, or -1 if there is none.</summary>
    /// <remarks>The next customer at this position is preferred in the automatic selection.</remarks>
    int lastSelectedOrderIndex = -1;

    OrderCharacter? currentOrderCharacter;

    bool justOpened, lastDelivered;

    /// <summary>The player's level when the order station's screen was opened.</summary>
    /// <remarks>Up to level 2, the screen closes after each served customer, so that new players see their city.</remarks>
    int playerLevelOnOpen;

    public OrderDetailsState State
    {
        get;
        set
        {
            field = value;
            startState.Active = value == OrderDetailsState.Start;
            ShowPromptLater();
            waitingForNewOrder.Active = value == OrderDetailsState.Waiting;
            waitingForServer.Active = value == OrderDetailsState.WaitingForServer;
            orderDetails.Active = value == OrderDetailsState.ShowOrder;
            buttons.Active = value is OrderDetailsState.Start or OrderDetailsState.ShowOrder;
            delayText.SetText(true, "new_customer_delay", Toolbox.ConvertToTimeFormat(OrderProvider.Instance!.GetOrderDelayTime()));
        }
    }

    static IReadOnlyList<OrderCharacter> Board => _player.currentOrderCharacters;

    public override void Open(ScreenArgs? args)
    {
        var provider = OrderProvider.Instance!;
        provider.OrderCreated += OrderProvider_OrderCreated;
        provider.OrderRecreated += OrderProvider_OrderRecreated;
        base.Open(args);
        (justOpened, lastDelivered, playerLevelOnOpen) = (true, false, _player.level);
        SendActionsMoreOften();
        lastSelectedOrderIndex = -1;
        RemoveBubbles();
        for (var i = 0; i < Math.Min(maxNumberOfOrders, Board.Count); i++)
            CreateBubble(i);
        SetDefaultState();
        ShowFillButton(false);
        PlayVoice(_sceneManager.mapElements.GetAll(MapElement.Type.order).FirstOrDefault()?.assetRules?.selectSFX,
            ResourceManager.AudioType.mapElements);
        stage.Clear();
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        Delay(SelectFirst, 0.1f);
    }

    public override void Closed()
    {
        base.Closed();
        CancelDelays();
        if (OrderProvider.Instance is { } provider)
        {
            provider.OrderCreated -= OrderProvider_OrderCreated;
            provider.OrderRecreated -= OrderProvider_OrderRecreated;
        }
        RemoveBubbles();
        stage.Clear();
        owner?.DeSelect();
    }

    public void ShowOrderDetails()
    {
        var (character, order) = (currentOrderCharacter!, currentOrderCharacter!.Order);
        stage.Leave(lastDelivered);
        PlayVoice(_appController.assetsData.GetBuilding(character.Type)?.selectSFX, ResourceManager.AudioType.characters);
        requirementsListUI.data = [.. order.requirements];
        stage.Show(character, GetMessageKey(character), justOpened ? 0 : lastDelivered ? 2 : 0.5f);
        (justOpened, lastDelivered) = (false, false);
        titleText.SetText(true, "order_details");
        moneyText.SetText(false, Kit.Number(order.money));
        xpText.SetText(false, Kit.Number(order.xp));
        rewardZone.Active = order.rewards.Count > 0;
        if (order.rewards is [var reward, ..])
            rewardItem.Set(reward.name, reward.count);
        ShowFillButton(FindStateOfCustomer(order) == OrderRequestBubbleState.CanFulfill);
    }

    protected override void OnStarted()
    {
        fillButton.Clicked += () => FillOrder(gemCount: 0, adsGemGain: 0);
        refreshButton.Clicked += RefreshOrder;
    }

    static OrderRequestBubbleState FindStateOfCustomer(Order order) => order.orderDeliveryState switch
    {
        Order.OrderDeliveryState.ready => order.feasible ? OrderRequestBubbleState.CanFulfill : OrderRequestBubbleState.CannotFulfill,
        Order.OrderDeliveryState.fulfilled => OrderRequestBubbleState.NotAvailable,
        _ => OrderRequestBubbleState.Waiting,
    };

    /// <summary>Returns the text key of the message that the given customer says.</summary>
    /// <remarks>If there is only one customer, as for new players, the customer explains what to do.</remarks>
    static string GetMessageKey(OrderCharacter character) => Board.Count == 1
        ? $"starting_order_message_{character.Type}"
        : $"character{(int)character.Type}_info_{character.Order.money % character.MessagesCount}";

    static void PlayVoice(string? sound, ResourceManager.AudioType type) =>
        _soundManager.Play(sound, type, 0.8f, stopOtherSounds: true, normalize: true);

    // Showing and selecting customers.

    void CreateBubble(int index)
    {
        var anchor = anchors[index];
        anchor.Active = true;
        var view = OrderRequestBubble.Build(() => Select(index));
        anchor.Add(view);
        customerBubbles.Add(view.Get<OrderRequestBubble>()!);
        UpdateBubble(index);
        Board[index].Order.StateChange += Order_StateChange;
    }

    void RemoveBubbles()
    {
        foreach (var customer in Board)
            customer.Order.StateChange -= Order_StateChange;
        foreach (var bubble in customerBubbles)
            bubble.SceneObject.Destroy();
        customerBubbles.Clear();
        foreach (var anchor in anchors)
            anchor.Active = false;
    }

    void UpdateBubble(int index)
    {
        customerBubbles[index].state = FindStateOfCustomer(Board[index].Order);
        customerBubbles[index].SetCharacterImage(Board[index].Type);
    }

    void SetDefaultState()
    {
        State = OrderDetailsState.Start;
        SetButtons(false);
        selectedCustomerIndex = -1;
        foreach (var bubble in customerBubbles)
            bubble.IsSelected = false;
    }

    /// <summary>Shows the prompt to choose a customer only if the game does not select one for the player within a moment.</summary>
    void ShowPromptLater()
    {
        prompt.Alpha = 0;
        App.Tweens.Fade(startState, 1, 0.3f, delay: SecondsToPrompt);
    }

    void SetButtons(bool interactable) => fillButton.Interactable = refreshButton.Interactable = interactable;

    void ShowFillButton(bool canFulfill) => fillPicture.Sprite = Kit.Sprite(canFulfill ? "Button_49" : "Button_70");

    void Select(int index)
    {
        if (index == selectedCustomerIndex || index >= Board.Count)
            return;
        selectedCustomerIndex = index;
        currentOrderCharacter = Board[index];
        for (var i = 0; i < customerBubbles.Count; i++)
            customerBubbles[i].IsSelected = i == index;
        Qeltlogger.Log($"PurchaseRequestBubble #{index} was clicked.");
        switch (currentOrderCharacter.Order.orderDeliveryState)
        {
            case Order.OrderDeliveryState.ready:
                ShowOrderDetails();
                State = OrderDetailsState.ShowOrder;
                SetButtons(true);
                break;
            case Order.OrderDeliveryState.waiting:
                stage.Leave(lastDelivered);
                explanations.SetText(true, "remaining_time_to_next_order");
                State = OrderDetailsState.Waiting;
                orderWaitProgressbar.Init(currentOrderCharacter);
                orderWaitProgressbar.AskForNextOrder += AskForNextOrderHandler;
                SetButtons(false);
                break;
            case Order.OrderDeliveryState.deleted or Order.OrderDeliveryState.dead:
                stage.Leave(lastDelivered);
                State = OrderDetailsState.WaitingForServer;
                SetButtons(false);
                break;
        }
    }

    void Reselect(int index)
    {
        if (index != selectedCustomerIndex)
            return;
        selectedCustomerIndex = -1;
        Select(index);
        // The button that sends the new customer away may have appeared under the pointer, so the buttons must not react at once. The
        // customers' heads have not moved and need no delay.
        EnableButtonsAfter(SecondsToSee);
    }

    void SelectFirst()
    {
        if (selectedCustomerIndex < 0) // The player may have selected a customer already, and keeps that selection.
            SelectAutomatically(SecondsToSee);
    }

    /// <summary>Selects the next customer for the player, and disables the buttons for the given number of seconds.</summary>
    /// <remarks>The buttons are disabled because the player has not chosen this customer.</remarks>
    void SelectAutomatically(float secondsToSee)
    {
        SelectBest();
        EnableButtonsAfter(secondsToSee);
    }

    void EnableButtonsAfter(float seconds)
    {
        CancelDelay(EnableButtons);
        SetButtons(false);
        Delay(EnableButtons, seconds);
    }

    void EnableButtons() => SetButtons(State == OrderDetailsState.ShowOrder);

    /// <summary>
    /// Selects a customer whom the player can serve now. If there is none, selects one whose goods are missing, or one who is still on the
    /// way.
    /// </summary>
    /// <remarks>Selects nobody at player level 1.</remarks>
    void SelectBest()
    {
        if (_player.level == 1)
        {
            stage.Character.State?.Set(0, "celebrating", loop: false);
            return;
        }
        var customers = Board.Take(maxNumberOfOrders)
            .Select((customer, index) => (customer.Order, Index: index, State: FindStateOfCustomer(customer.Order))).ToList();
        var candidates = customers.Where(customer => customer.State == OrderRequestBubbleState.CanFulfill)
            .OrderByDescending(customer => customer.Index == lastSelectedOrderIndex).ToList();
        if (_player.level == 2)
            candidates = [.. candidates.OrderByDescending(customer => FitsBeginners(customer.Order))];
        if (candidates.Count == 0)
            candidates = [.. customers.Where(customer => customer.State == OrderRequestBubbleState.CannotFulfill)
                .OrderByDescending(customer => customer.Index == lastSelectedOrderIndex)];
        if (candidates.Count == 0)
            candidates = [.. customers.Where(customer => customer.State == OrderRequestBubbleState.Waiting)];
        if (candidates.Count > 0)
            Select(candidates[0].Index);
        else if (!justOpened)
            Close();
        justOpened = false;
    }

    /// <summary>Returns how well an order suits players of level 2, as a number that is higher for better orders.</summary>
    /// <remarks>These players have just learned to keep rabbits, so orders of rabbit DNA suit them best.</remarks>
    static float FitsBeginners(Order order) =>
        order.requirements.Sum(wish => (wish.product.type == Resource.Type.rabbitDNA ? 1f : -1) / wish.count);

    // Serving customers and sending them away.

    void FillOrder(int gemCount, int adsGemGain)
    {
        if (selectedCustomerIndex >= 0 && currentOrderCharacter is { Order: { orderDeliveryState: Order.OrderDeliveryState.ready } order })
            Fill(order, gemCount, adsGemGain).LogFailure(this);
    }

    async Task Fill(Order order, int gemCount, int adsGemGain)
    {
        if (!order.feasible && adsGemGain == 0)
        {
            if (_scriptEngine.EvaluateFormula("can_fill_orders_by_gem").AsBool)
                OfferMissing(order);
            else
                LogManager.Alert("no_doable_order", alertPosiotion: LogManager.AlertPosition.middle);
            return;
        }
        var served = selectedCustomerIndex;
        order.Fill(gemCount, adsGemGain);
        lastDelivered = true;
        Deliver(order);
        lastSelectedOrderIndex = served;
        SetDefaultState();
        for (var i = 0; i < customerBubbles.Count; i++)
            customerBubbles[i].state = FindStateOfCustomer(Board[i].Order);
        if (playerLevelOnOpen <= 2)
        {
            Close();
            return;
        }
        if (customerBubbles.Count == 0)
            // New data from the server has closed the screen while the order was being served, so there is no next customer to show.
            return;
        await customerBubbles[served].SwitchToNewOrderAnimation();
        if (opened && selectedCustomerIndex < 0)
            SelectAutomatically(SecondsToSee);
    }

    void Deliver(Order order)
    {
        const Player.ResourceUpdateEvent Reason = Player.ResourceUpdateEvent.OrderFulfilled;
        foreach (var wish in order.requirements)
            _player.RemoveResource(wish, Reason, "");
        _player.UpdateResourceGUI(false);
        _player.AddMoney(order.money, Reason, "");
        _player.xp += order.xp;
        // The experience flies above the money, so that neither icon covers the other.
        var above = new Vector3(0, xpZone.Box.WorldRectangle.Top - xpZone.Box.WorldRectangle.Bottom, 0);
        GUIAnimator.AchieveOneByOne(Resource.Type.xp, order.xp, xpZone.Transform.Position + above, 1.5f);
        GUIAnimator.AchieveOneByOne(Resource.Type.money, order.money, moneyZone.Transform.Position, 1.5f);
        foreach (var reward in order.rewards)
        {
            _player.AddResource(reward, Reason, "");
            GUIAnimator.Reward(reward, rewardZone.Transform.Position, 1, 0.5f);
        }
        PlayVoice("order-done", ResourceManager.AudioType.others);
    }

    void OfferMissing(Order order)
    {
        var popup = _purchaseManager.OfferMissing(order.requirements);
        popup.OnAccept += (_, args) =>
        {
            if (currentOrderCharacter?.Order == order)
                FillOrder(args.Gems, args.VideoGems);
        };
    }

    void RefreshOrder()
    {
        if (selectedCustomerIndex < 0
            || currentOrderCharacter is not { Order: { orderDeliveryState: Order.OrderDeliveryState.ready } order })
            return;
        Qeltlogger.Log($"RefreshOrder {selectedCustomerIndex}");
        var deleted = selectedCustomerIndex;
        State = OrderDetailsState.WaitingForServer;
        order.Delete();
        customerBubbles[deleted].state = OrderRequestBubbleState.Waiting;
        SetButtons(false);
        SelectAutomatically(SecondsToLeave);
    }

    void AskForNextOrderHandler()
    {
        orderWaitProgressbar.AskForNextOrder -= AskForNextOrderHandler;
        if (selectedCustomerIndex >= 0)
            UpdateBubble(selectedCustomerIndex);
    }

    void OrderProvider_OrderCreated(object? sender, OrderProvider.OrderProviderChangeEventArgs args)
    {
        // If this position already has a customer's head, the order provider has replaced all customers, so all heads are removed first.
        if (args.Index < customerBubbles.Count)
        {
            RemoveBubbles();
            SetDefaultState();
        }
        if (args.Index < maxNumberOfOrders)
            CreateBubble(args.Index);
    }

    void OrderProvider_OrderRecreated(object? sender, OrderProvider.OrderProviderChangeEventArgs args)
    {
        if (args.Index >= customerBubbles.Count)
            return;
        args.Order.StateChange += Order_StateChange;
        UpdateBubble(args.Index);
        Reselect(args.Index);
    }

    void Order_StateChange(Order sender, Order.OrderStateChangeArgs args)
    {
        if (sender.index >= customerBubbles.Count || Board[sender.index].Order != sender)
        {
            Qeltlogger.LogError("Order_StateChange: Order not found.");
            return;
        }
        UpdateBubble(sender.index);
        Reselect(sender.index);
    }
}
