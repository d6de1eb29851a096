namespace Pellorin.Trade;

/// <summary>Shows how long the next customer takes to arrive, with a button that ends the wait for gems.</summary>
/// <remarks>The player has to confirm the price.</remarks>
public sealed class OrderWaitProgressbar : DravelObject
{
    public delegate void AskForNextOrderHandler();

    readonly CustomSlider slider = new() { format = CustomSlider.labelFormat.Time, reverseMode = true };
    readonly Button gemButton = new();
    readonly TextLocalization gemText = new();
    readonly SceneObject face, gemImage, freeLabel, price, confirmation;

    /// <summary>Makes the button ask for a second click, which confirms the price in gems.</summary>
    readonly StateButton state;

    OrderCharacter? orderCharacter;

    /// <summary>The price in gems to end the wait for the customer, or null until the price has been calculated.</summary>
    int? skipGemCost;

    AskForNextOrderHandler? askForNextOrder;

    public OrderWaitProgressbar()
    {
        gemImage = Kit.Icon("gem", 40);
        price = new("Price", new Box(null, 44)) { Kit.Caption(27), gemText };
        freeLabel = new("Free", new Box(null, 44), active: false) { Kit.Caption(27), new TextLocalization("skip_free") };
        confirmation = new("Confirmation", Box.Fill(), active: false)
        {
            new Label { FontSize = 21, SmallestSize = 13, Wraps = true, Color = Kit.Ink }, new TextLocalization("skip_confirm"),
        };
        face = new("Face", Box.Fill())
        {
            Kit.Picture("button-green"),
            new SceneObject("Cost", Box.Fill(new(20, 4, 20, 14)))
            {
                new Row { Spacing = 8, Align = Anchor.Center }, gemImage, price, freeLabel,
            },
        };
        state = new(confirmation, face);
        gemButton.Clicked += Finish;
    }

    /// <summary>Raised when the player has ended the wait for the next customer.</summary>
    public event AskForNextOrderHandler? AskForNextOrder
    {
        add => askForNextOrder ??= value;
        remove => askForNextOrder -= value;
    }

    public SceneObject Build() => new("Wait", Box.Top())
    {
        this, new Column { Spacing = 16, Align = Anchor.Top }, Kit.Bar(slider, 320),
        new SceneObject("Skip", new Box(200, 76)) { state, gemButton, face },
        // The space for the question is always reserved. Otherwise the button would move when the question appears.
        new SceneObject("Question", Box.Top(32)) { confirmation },
    };

    public void Init(OrderCharacter character)
    {
        Reset();
        SceneObject.Active = true;
        orderCharacter = character;
        var order = character.Order;
        if (order.orderDeliveryState != Order.OrderDeliveryState.waiting)
            return;
        (slider.Min, slider.Max) = (0, Math.Max(1, order.deleteTime));
        var now = TimeManagerCore.UtcNowTimestamp;
        Order_TimeChangeHandler(order, new(order.finishTime - now, now - order.startTime, order.finishTime - order.startTime));
        order.TimeChange += Order_TimeChangeHandler;
    }

    /// <summary>Ends the wait for the next customer, or first asks the player to confirm the price in gems.</summary>
    /// <remarks>If the player has to confirm, the second call pays.</remarks>
    public void Finish()
    {
        if (orderCharacter is not { Order: var order } || skipGemCost is not { } cost)
            return;
        if (!state.buttonActivation && cost > 0)
        {
            state.buttonActivation = true;
            return;
        }
        Reset();
        SceneObject.Active = false;
        order.SkipGems(cost);
        askForNextOrder?.Invoke();
    }

    protected override void OnDeactivated() => Reset();

    void Reset()
    {
        if (orderCharacter != null)
            orderCharacter.Order.TimeChange -= Order_TimeChangeHandler;
        (orderCharacter, skipGemCost, state.buttonActivation) = (null, null, false);
    }

    void Order_TimeChangeHandler(Order sender, Order.OrderTimeChangeArgs args)
    {
        if (args.remaining <= 0)
        {
            sender.TimeChange -= Order_TimeChangeHandler;
            return;
        }
        slider.value = args.elapsed;
        // The slider updates its label only when its value changes, but the total time may have changed instead.
        slider.OnValueChanged(slider.value);
        var cost = _timeManager.CalculateTimeToGem(args.totalTime, args.remaining, isConstruction: false);
        skipGemCost = Math.Max(0, cost);
        gemText.SetText(false, Kit.Number(cost));
        gemImage.Active = price.Active = cost > 0;
        freeLabel.Active = cost <= 0;
        if (cost <= 0)
            state.buttonActivation = false;
    }
}
