namespace Pellorin.Trade;

// The layout of the screen: the customers at the top, and below them the stage and the order of the selected customer.
public partial class OrderScreen
{
    const float ButtonsHeight = 106;

    readonly OrderStage stage = new();
    readonly OrderWaitProgressbar orderWaitProgressbar = new();
    readonly ListUI requirementsListUI = new(RequirementItemRenderer.Build);
    readonly ItemAmount rewardItem = new();
    readonly TextLocalization moneyText = new(), xpText = new(), explanations = new(), titleText = new(), delayText = new();
    readonly CanvasGroup prompt = new();
    readonly Picture fillPicture = new() { PreservesAspect = true };
    readonly MaskableGraphicButton fillButton = new(), refreshButton = new() { IsCostly = true };
    readonly SceneObject moneyZone, xpZone, rewardZone, startState, orderDetails, waitingForNewOrder, waitingForServer, buttons;

    /// <summary>The objects at the top of the order station's screen that hold the customers' heads.</summary>
    /// <remarks>Only those of occupied positions are visible.</remarks>
    readonly SceneObject[] anchors =
        [.. Enumerable.Range(1, maxNumberOfOrders).Select(number => new SceneObject("Customer" + number, new Box(82, 96), active: false))];

    OrderScreen()
    {
        startState = Panel("Start", ButtonsHeight, Kit.Icon("people", 130), Kit.Paragraph(new("choose_a_order"), 26));
        startState.Add(prompt);
        // Some players click "Send customer away" repeatedly until no customer is left. The button that costs gems must therefore not
        // appear in the same place. It is above "Send customer away", and a second line of text would push it down.
        waitingForNewOrder = Panel("Waiting", ButtonsHeight / 2,
            Kit.Icon("waiting", 90), Kit.Line(explanations, 24, 36, 0.9f, Anchor.Center), orderWaitProgressbar.Build());
        waitingForServer = Panel("WaitingForServer", 0, Kit.Icon("waiting", 110), Kit.Paragraph(new("next_order_is_coming"), 24));
        (moneyZone, xpZone) = (Kit.Amount("money", moneyText), Kit.Amount("xp", xpText));
        orderDetails = Panel("Order", ButtonsHeight,
            Kit.Line(titleText, 25, 34, anchor: Anchor.Center),
            new SceneObject("Wishes", Box.Top()) { RequirementItemRenderer.CreateGrid(), requirementsListUI },
            new SceneObject("Pay", Box.Top(70))
            {
                new Row { Spacing = 14, Align = Anchor.Center }, moneyZone, xpZone, (rewardZone = Kit.Item(rewardItem, 64)),
            });
        buttons = new("Buttons", Box.Bottom(104, 14))
        {
            new Row { Spacing = 24, Align = Anchor.Center },
            new SceneObject("SendAway", new Box(210, 104))
            {
                new SceneObject("Delete", Box.At(0, 0, 62, 62, Anchor.Top))
                {
                    refreshButton, Kit.Picture("refresh"), LineBelowArrow("Name", -21, new("send_customer_away")),
                    LineBelowArrow("Delay", -42, delayText),
                },
            },
            new SceneObject("Fill", new Box(104, 104)) { fillButton, new SceneObject("Picture", Box.Fill()) { fillPicture } },
        };
    }

    public static SceneObject Build()
    {
        var screen = new OrderScreen();
        var customers = new SceneObject("Customers", Box.Top())
        {
            new Grid(82, 96) { Spacing = new(8), Align = Anchor.Center }, new MinimumHeight(108),
        };
        foreach (var anchor in screen.anchors)
            customers.Add(anchor);
        return ScreenFrame.Stage(screen, new("order"), Counters.BuildForPage(), customers, new SceneObject("Board", Box.Fill())
        {
            new Row { Spacing = 20, StacksBelowWidth = ScreenFrame.NarrowWidth },
            screen.stage.Build(),
            new SceneObject("Details", Box.Right(440))
            {
                Kit.Picture("card"), new MinimumHeight(430),
                screen.startState, screen.orderDetails, screen.waitingForNewOrder, screen.waitingForServer, screen.buttons,
            },
        });
    }

    /// <summary>Builds a line of text below the round arrow. A press on the text counts as a press on the arrow.</summary>
    static SceneObject LineBelowArrow(string name, float y, TextLocalization text) => new(name, Box.At(0, y, 210, 22, Anchor.Bottom))
    {
        new Label { FontSize = 19, SmallestSize = 11, Color = Kit.Ink, CatchesTouches = true }, text,
    };

    static SceneObject Panel(string name, float roomBelow, params SceneObject[] parts)
    {
        var panel = new SceneObject(name, Box.Fill(new(22, 18, 22, 18 + roomBelow)), active: false)
        {
            new Column { Spacing = 12, Align = Anchor.Center },
        };
        foreach (var part in parts)
            panel.Add(part);
        return panel;
    }
}
