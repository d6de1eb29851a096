using static Pellorin.Trade.OrderRequestBubble;

namespace Pellorin.Trade;

/// <summary>
/// Where customers are served. It moves goods, money and experience; the order itself only tells the server. The next customer
/// can take a served one's place at any moment, so an order is held in a local variable before anything happens to it.
/// </summary>
public sealed partial class OrderScreen : BaseScreen
{
    public enum OrderDetailsState { Start, Waiting, WaitingForServer, ShowOrder }

    const int maxNumberOfOrders = 12;

    /// <summary>Until a press is for whom the game has chosen. With the engine's, who serves one each second loses every other.</summary>
    const float SecondsToSee = 0.35f;

    /// <summary>The same after somebody was sent away. Whoever presses on wants to be rid of him, and not of the next one.</summary>
    const float SecondsToLeave = 1.1f;

    readonly List<OrderRequestBubble> customerBubbles = [];

    int selectedCustomerIndex = -1;

    /// <summary>Whoever takes the last one's place is chosen first.</summary>
    int lastSelectedOrderIndex = -1;

    OrderCharacter? currentOrderCharacter;

    bool justOpened, lastDelivered;

    /// <summary>Beginners see their city after each customer.</summary>
    int playerLevelOnOpen;

    public OrderDetailsState State
    {
        get;
        set
        {
            field = value;
            startState.Active = value == OrderDetailsState.Start;
            waitingForNewOrder.Active = value == OrderDetailsState.Waiting;
            waitingForServer.Active = value == OrderDetailsState.WaitingForServer;
            orderDetails.Active = value == OrderDetailsState.ShowOrder;
            buttons.Active = value is OrderDetailsState.Start or OrderDetailsState.ShowOrder;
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
        SendOften();
        lastSelectedOrderIndex = -1;
        RemoveBubbles();
        for (var i = 0; i < Math.Min(maxNumberOfOrders, Board.Count); i++)
            CreateBubble(i);
        SetDefaultState();
        ShowFillButton(false);
        PlayVoice(_sceneManager.mapElements.GetAll(MapElement.Type.order).FirstOrDefault()?.assetRules?.selectSFX, ResourceManager.AudioType.mapElements);
        stage.Clear();
    }

    public override void OnPushTransitionCompleted()
    {
        base.OnPushTransitionCompleted();
        Delay(SelectFirst, 0.1f);
        CelebrationManager.instance?.ShowCustomerTrainingIfNecessary();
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
        stage.Show(character, InfoOf(character), justOpened ? 0 : lastDelivered ? 2 : 0.5f);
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

    /// <summary>A new player's only customer explains what to do.</summary>
    static string InfoOf(OrderCharacter character) => Board.Count == 1
        ? $"starting_order_message_{character.Type}"
        : $"character{(int)character.Type}_info_{character.Order.money % character.MessagesCount}";

    static void PlayVoice(string? sound, ResourceManager.AudioType type) =>
        _soundManager.Play(sound, type, 0.8f, stopOtherSounds: true, normalize: true);

    // The customers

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
        // nobody can be chosen while all are on their way
        State = Board.Any(customer => customer.Order.orderDeliveryState == Order.OrderDeliveryState.ready)
            ? OrderDetailsState.Start
            : OrderDetailsState.WaitingForServer;
        SetButtons(false);
        selectedCustomerIndex = -1;
        foreach (var bubble in customerBubbles)
            bubble.IsSelected = false;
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
        if (selectedCustomerIndex < 0)
            SetDefaultState();
        if (index != selectedCustomerIndex)
            return;
        selectedCustomerIndex = -1;
        Select(index);
        OpenButtonsIn(SecondsToSee); // one that sends him away may come under the finger; the other customers stay where they are
    }

    void SelectFirst()
    {
        if (selectedCustomerIndex < 0) // he may have been faster
            SelectAutomatically(SecondsToSee);
    }

    /// <summary>Chooses the next customer. Nobody has asked for just him, so his buttons are pale at first.</summary>
    void SelectAutomatically(float secondsToSee)
    {
        SelectBest();
        OpenButtonsIn(secondsToSee);
    }

    void OpenButtonsIn(float seconds)
    {
        CancelDelay(OpenButtons);
        SetButtons(false);
        Delay(OpenButtons, seconds);
    }

    void OpenButtons() => SetButtons(State == OrderDetailsState.ShowOrder);

    /// <summary>Prefers who can be served, then who lacks something, then who is still on his way.</summary>
    void SelectBest()
    {
        if (_player.level == 1)
        {
            stage.Character.State?.Set(0, "celebrating", loop: false);
            return;
        }
        var customers = Board.Take(maxNumberOfOrders).Select((customer, index) => (customer.Order, Index: index, State: FindStateOfCustomer(customer.Order))).ToList();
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

    /// <summary>They have just learnt how to keep rabbits.</summary>
    static float FitsBeginners(Order order) =>
        order.requirements.Sum(wish => (wish.product.type == Resource.Type.rabbitDNA ? 1f : -1) / wish.count);

    // What happens to them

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
            return; // news have closed the page meanwhile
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
        GUIAnimator.AchieveOneByOne(Resource.Type.money, order.money, moneyZone.Transform.Position, 1.5f);
        _player.xp += order.xp;
        GUIAnimator.AchieveOneByOne(Resource.Type.xp, order.xp, xpZone.Transform.Position, 1.5f);
        foreach (var reward in order.rewards)
        {
            _player.AddResource(reward, Reason, "");
            GUIAnimator.Reward(reward, rewardZone.Transform.Position, 1, 0.5f);
        }
        PlayVoice("order-done", ResourceManager.AudioType.others);
    }

    void OfferMissing(Order order)
    {
        var popup = BuyRequirementsPopup.Offer(order.requirements);
        popup.OnAccept += (_, args) =>
        {
            if (currentOrderCharacter?.Order == order)
                FillOrder(args.Gems, args.VideoGems);
        };
    }

    void RefreshOrder()
    {
        if (selectedCustomerIndex < 0 || currentOrderCharacter is not { Order: { orderDeliveryState: Order.OrderDeliveryState.ready } order })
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
        // the provider has made the whole board anew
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
