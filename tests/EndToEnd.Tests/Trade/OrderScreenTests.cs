/*
 * Plays the order page as a player does, and checks who is served, what is paid and which events
 * the game sends. Many tests first change Account.Orders and then call StartGame, because the game
 * takes the orders from the server when it starts; after that, Open shows the page. Press clicks a
 * button directly, while Touch presses a point on the screen, so tests about a finger that stays
 * in place or hits something else use Touch. Board, Panel and Bubbles are read anew at each use,
 * because customers are replaced while the tests run.
 */
namespace Pellorin.EndToEnd;

public sealed class OrderScreenTests : GameplayTest
{
    /// <summary>
    /// Fails if another page or none is on top, so each use also checks that the order page is
    /// open.
    /// </summary>
    static OrderScreen Screen => Assert.IsType<OrderScreen>(Navigator.instance!.Peek());

    static IReadOnlyList<OrderCharacter> Board => OrderProvider.Instance!.CurrentOrderCharacters;

    /// <summary>The name of the visible panel beside the stage.</summary>
    static string Panel => Assert.Single(Screen.SceneObject.Tree().Single(part => part.Name == "Details").Children,
        part => part.Active && part.Name != "Buttons").Name;

    [Fact]
    public void A_served_customer_pays_the_building_material_at_once()
    {
        // All orders become equal and ready, so the result does not depend on which customer the
        // page selects.
        foreach (var order in Account.Orders)
            (order.FinishTime, order.Requirements, order.Reward) =
                (Server.Now, new() { [(int)Resource.Type.leaves] = 1 }, new() { [(int)Resource.Type.brick] = 2 });
        StartGame();
        Player.AddResource(new Requirement("leaves", 9), Player.ResourceUpdateEvent.OrderFulfilled, "");
        var bricks = Player.storage.Count(Resource.Type.brick);
        Open();
        Press("Fill");
        Pass(1);
        Assert.Equal(bricks + 2, Player.storage.Count(Resource.Type.brick));
        // The restart loads the stock from the server again, which shows that the server has
        // booked the same two bricks.
        StartGame();
        Assert.Equal(bricks + 2, Player.storage.Count(Resource.Type.brick));
    }

    /// <summary>The order requests three leaves. The player has one and buys the others, so the warehouse then contains none.</summary>
    [Fact]
    public void Leaves_bought_for_an_order_are_not_deducted_from_the_warehouse()
    {
        foreach (var order in Account.Orders)
            (order.FinishTime, order.Requirements) = (Server.Now, new() { [(int)Resource.Type.leaves] = 3 });
        // This must be set before StartGame, which loads the stock from the account.
        Account.Storage[(int)Resource.Type.leaves] = 1;
        StartGame();
        Open();
        Press("Fill");
        Pass(1);
        // The popup opens because two of the three leaves are missing. Accepting it buys them and
        // completes the order.
        PopupManager.instance!.openPopups.OfType<BuyRequirementsPopup>().Single().acceptButton!.Click();
        Pass(1);
        // The two bought leaves go straight to the customer and the player's own one is used, so 1
        // - 1 = 0 remain. Deducting the bought ones too would give a wrong stock.
        Assert.Equal(0, Player.storage.Count(Resource.Type.leaves));
        StartGame();
        Assert.Equal(0, Player.storage.Count(Resource.Type.leaves));
    }

    [Fact]
    public void The_order_button_has_a_badge_as_soon_as_a_customer_can_be_served()
    {
        foreach (var order in Account.Orders)
            (order.FinishTime, order.Requirements) = (Server.Now, new() { [(int)Resource.Type.leaves] = 1 });
        // Without any leaves no order can be fulfilled, so the badge must be hidden at first.
        Account.Storage.Remove((int)Resource.Type.leaves);
        StartGame();
        var badge = App.Scenes.Find<OrderIndicator>()!.SceneObject.Find("Button_66")!;
        var station = App.Scenes.Find<OrderDecorator>()!.skeletonAnimation!.Skeleton!;
        Assert.Equal((false, "undeliverable"), (badge.Active, station.Skin));
        // One leaf is enough for any of the orders. No time passes before the next check, so the
        // badge and the station must change at once.
        Player.AddResource(new Requirement("leaves", 1), Player.ResourceUpdateEvent.OrderFulfilled, "");
        Assert.Equal((true, "deliverable"), (badge.Active, station.Skin));
    }

    [Fact]
    public void The_page_shows_what_the_selected_customer_wants_and_pays()
    {
        Open();
        // The page selects the first customer by itself, so choosing the second shows that the
        // panel follows the press. Bubbles and Board have the same order.
        Click(Bubbles().ElementAt(1).SceneObject);
        var order = Board[1].Order;
        Assert.Equal(order.requirements, Screen.SceneObject.GetAllInChildren<RequirementItemRenderer>().Select(row => row.requirement));
        Assert.Equal([Kit.Number(order.money), Kit.Number(order.xp)],
            Screen.SceneObject.Tree().Single(part => part.Name == "Pay").GetAllInChildren<Label>().Select(label => label.Text));
    }

    /// <summary>Above player level 1, the game selects a customer a moment after the page has opened.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(12, false)]
    public void The_prompt_to_choose_a_customer_appears_only_if_the_game_selects_none(int level, bool appears)
    {
        StartGame();
        Player.level = level;
        Tap(SceneManager.instance!.mapElements.GetAll(MapElement.Type.order)[0]);
        var prompt = Screen.SceneObject.Tree().Single(part => part.Name == "Start");
        var wasSeen = false;
        // 60 steps of 0.05 seconds watch the prompt for 3 seconds, so that even a short appearance
        // is noticed.
        for (var i = 0; i < 60; i++)
        {
            Pass(0.05);
            // An active prompt can still be fully transparent, so it counts as seen only with an
            // alpha above zero.
            wasSeen |= prompt is { Active: true } && prompt.Get<CanvasGroup>() is { Alpha: > 0 };
        }
        Assert.Equal(appears, wasSeen);
    }

    [Fact]
    public void Two_quick_presses_serve_or_send_away_only_one_customer()
    {
        Open();
        var order = Board[0].Order;
        var (money, xp) = (Player.money, Player.xp);
        Assert.Equal("Order", Panel);

        Press("Fill");
        Press("Fill"); // At this moment no customer is selected, so the second press has no effect.
        Assert.Equal("Start", Panel);
        // If the second press had counted, money and xp of another order would have been added
        // too.
        Assert.Equal((money + order.money, xp + order.xp), (Player.money, Player.xp));
        Pass(2);
        Assert.NotEqual(order.id, Board[0].Order.id);

        // The ids are copied into a list now, because Board shows other customers after the
        // presses.
        var ids = Board.Select(customer => customer.Order.id).ToList();
        // The position is measured once, since the finger of a player stays where it is even if
        // the button moves or disappears.
        var delete = Button("Delete").Box.WorldRectangle.Middle;
        // At the second press the next customer is already selected, but the player has not read the order yet.
        for (var press = 0; press < 2; press++)
        {
            Touch(delete);
            Pass(0.3);
        }
        Pass(8);
        // Except leaves the ids that are no longer on the board, which must be exactly one for two
        // presses.
        Assert.Single(ids.Except(Board.Select(customer => customer.Order.id)));
        Assert.Single(Board, customer => customer.Order.orderDeliveryState == Order.OrderDeliveryState.waiting);
        Assert.Equal(Board.Count, Bubbles().Count());
    }

    /// <summary>
    /// A press must not affect a customer whom the player has not seen yet. But a player who waits for the next customer must not lose a
    /// press.
    /// </summary>
    [Theory]
    [InlineData("Fill", "OnCompleteOrder", 0.5, 2)]
    [InlineData("Fill", "OnCompleteOrder", 0.7, 2)]
    [InlineData("Fill", "OnCompleteOrder", 1, 4)]
    [InlineData("Delete", "OnDeleteOrder", 0.5, 2)]
    [InlineData("Delete", "OnDeleteOrder", 1.2, 4)]
    public void Repeated_presses_affect_only_customers_whom_the_player_has_seen(string button, string told, double pace, int count)
    {
        foreach (var order in Account.Orders)
            (order.FinishTime, order.Requirements) = (Server.Now, new() { [(int)Resource.Type.leaves] = 1 });
        StartGame();
        Player.AddResource(new Requirement("leaves", 9), Player.ResourceUpdateEvent.OrderFulfilled, "");
        Open();
        var finger = Button(button).Box.WorldRectangle.Middle;
        for (var press = 0; press < 4; press++)
        {
            // The time of the next press is set before this press, so the pace runs from press to
            // press. With 0.5, the presses come at about 0, 0.5, 1 and 1.5 seconds, and two of the
            // four count.
            var next = Clock.GetUtcNow().AddSeconds(pace);
            Touch(finger);
            while (Clock.GetUtcNow() < next)
                Frame();
        }
        Assert.Equal(count, SentEvents.Count(action => action.StartsWith(told)));
    }

    [Fact]
    public void The_time_below_the_round_arrow_is_how_long_a_new_customer_takes()
    {
        // The text of the button is compared with a formatted time below, so the language must be
        // fixed before the page opens.
        Localization.instance!.locale = Localization.Locales.en_US;
        Open();
        var text = Button("Delete").SceneObject.Tree().Single(part => part.Name == "Delay").Get<Label>()!.Text;
        // The wait starts with the press, so finishTime minus this moment is its full length:
        // pressed at 1000 and finished at 1300 gives 300 seconds.
        var pressed = Server.Now;
        Press("Delete");
        PassUntil(() => Board[0].Order.orderDeliveryState == Order.OrderDeliveryState.waiting);
        Assert.Contains(Toolbox.ConvertToTimeFormat(Board[0].Order.finishTime - pressed), text);
    }

    [Fact]
    public void A_press_on_the_text_below_the_round_arrow_sends_the_customer_away_but_not_one_beside_the_arrow()
    {
        Open();
        var (text, arrow) = (Button("Delete").SceneObject.Find("Name")!.Box.WorldRectangle, Button("Delete").Box.WorldRectangle);
        // This point is as high as the arrow but near the left end of the text, so it lies beside
        // the arrow.
        Touch(new Vector2(text.Left + 5, arrow.Middle.Y));
        Pass(1);
        Assert.DoesNotContain(SentEvents, action => action.StartsWith("OnDeleteOrder"));
        Touch(text.Middle);
        Pass(1);
        Assert.Contains(SentEvents, action => action.StartsWith("OnDeleteOrder"));
    }

    /// <summary>When the last customer has left, a button that costs gems appears at the same position.</summary>
    [Theory]
    [InlineData(Localization.Locales.fa_IR)]
    [InlineData(Localization.Locales.ru_RU)] // Russian has the longest text above this button.
    public void Extra_presses_after_sending_all_customers_away_cost_no_gems(Localization.Locales language)
    {
        foreach (var order in Account.Orders)
            order.FinishTime = Server.Now;
        Localization.instance!.locale = language;
        StartGame();
        Open();
        // Measured before the first press, because the later presses must hit the same point even
        // when another button has taken its place.
        var button = Button("Delete").Box.WorldRectangle;
        // One press for each customer and four more, which hit whatever appears after the last one
        // has left.
        for (var press = 0; press < Board.Count + 4; press++)
        {
            Touch(new Vector2(button.Middle.X, button.Top - 2));
            Pass(2);
        }
        Assert.Equal(Board.Count, SentEvents.Count(action => action.StartsWith("OnDeleteOrder")));
        Assert.DoesNotContain(SentEvents, action => action.StartsWith("OnSkipOrderDelay"));
    }

    /// <summary>The rewards from the last customer fly over the other customers.</summary>
    [Fact]
    public void Flying_rewards_do_not_block_presses_on_customers()
    {
        foreach (var order in Account.Orders)
            (order.FinishTime, order.Requirements, order.Reward) = (Server.Now, new()
            {
                [(int)Resource.Type.leaves] = 1,
            }, new() { [(int)Resource.Type.brick] = 1 });
        StartGame();
        Player.AddResource(new Requirement("leaves", 9), Player.ResourceUpdateEvent.OrderFulfilled, "");
        Open();
        Touch(Button("Fill").Box.WorldRectangle.Middle);
        for (var press = 0; press < 60; press++)
        {
            // Alternates between positions 2 and 3. Every press must therefore change the
            // selection, and a lost one leaves the other bubble selected.
            var bubble = Bubbles().ElementAt(2 + press % 2);
            Touch(bubble.SceneObject.Box.WorldRectangle.Middle);
            Frame();
            Assert.True(bubble.IsSelected, $"Press {press} was lost.");
        }
    }

    /// <summary>The game must not serve the customer that it would select by itself, or the one that was selected before.</summary>
    [Theory]
    [InlineData("page", 0.5)]
    [InlineData("chosen one", 0)]
    [InlineData("chosen one", 0.2)]
    public void A_customer_pressed_while_the_page_is_changing_is_the_one_served(string comes, double after)
    {
        // The customer at the first position is still on the way for 60 seconds, while the others
        // can be served at once.
        foreach (var order in Account.Orders)
            (order.FinishTime, order.Requirements) = (Server.Now + (order.Index == 0 ? 60 : 0), new() { [(int)Resource.Type.leaves] = 1 });
        StartGame();
        Player.AddResource(new Requirement("leaves", 9), Player.ResourceUpdateEvent.OrderFulfilled, "");
        Open();
        // Both points are measured while the page is at rest, because the presses below come while
        // it is still changing.
        var (place, green) = (Bubbles().ElementAt(3).SceneObject.Box.WorldRectangle.Middle, Button("Fill").Box.WorldRectangle.Middle);
        if (comes == "page")
        {
            Navigator.instance!.PopAll(quick: false);
            Pass(1);
            // Unlike Open, this does not wait for the page, so the press below comes half a second
            // after the selection.
            SceneManager.instance!.mapElements.GetAll(MapElement.Type.order)[0].Select(false);
        }
        else
        {
            Bubbles().First().Button.Click();
            PassUntil(() => Screen.State == OrderScreen.OrderDetailsState.ShowOrder);
        }
        Pass(after);
        var meant = Board[3].Order.id;
        Touch(place);
        Pass(0.6);
        Touch(green);
        // Single also proves that nobody else was served. The space after the id keeps 12 from
        // matching 123.
        Assert.Contains($"orderId={meant} ", Assert.Single(SentEvents, action => action.StartsWith("OnCompleteOrder")));
    }

    /// <summary>The button that sends customers away appears together with the new customer.</summary>
    [Fact]
    public void A_press_just_after_the_next_customer_has_arrived_does_not_send_them_away()
    {
        Open();
        Press("Delete");
        PassUntil(() => Board[0].Order.orderDeliveryState == Order.OrderDeliveryState.waiting);
        // Selects the position of the customer who is on the way, so that the panel with the
        // waiting time appears.
        Bubbles().First().Button.Click();
        Pass(2);
        var wait = Screen.SceneObject.GetInChildren<OrderWaitProgressbar>()!;
        wait.Finish(); // The first press only asks the player to press again.
        var paid = Player.pearl;
        wait.Finish();
        Assert.True(Player.pearl < paid);
        PassUntil(() => Screen.State == OrderScreen.OrderDetailsState.ShowOrder);
        Pass(0.3);
        // The new customer has been visible for only 0.3 seconds, so this press must be ignored
        // and the order stay ready.
        Touch(Button("Delete").Box.WorldRectangle.Middle);
        Pass(1);
        Assert.Equal(Order.OrderDeliveryState.ready, Board[0].Order.orderDeliveryState);
        StartGame(); // The server also knows that the player has paid.
        Assert.Equal(Order.OrderDeliveryState.ready, Board[0].Order.orderDeliveryState);
    }

    /// <summary>The wait at the first position can be skipped for free, because it ends soon.</summary>
    [Fact]
    public void The_price_for_the_next_customer_is_that_of_the_selected_position()
    {
        foreach (var order in Account.Orders)
            order.FinishTime = Server.Now + (order.Index == 0 ? 35 : 600);
        StartGame();
        Open();
        // Another position with a much longer wait is selected first. If its price were kept, the
        // event below would not report zero gems.
        Bubbles().ElementAt(1).Button.Click();
        Bubbles().First().Button.Click();
        Pass(2);
        // Open and the pause above take 2 seconds each, so at most 35 - 4 = 31 seconds remain. One
        // press is enough here, as nothing has to be paid.
        Screen.SceneObject.GetInChildren<OrderWaitProgressbar>()!.Finish();
        Pass(1);
        Assert.Contains(SentEvents, action => action.StartsWith("OnSkipOrderDelay orderIndex=0") && action.EndsWith("gems=0"));
    }

    /// <summary>When the server replaces all customers at the order station, the heads of the previous customers must disappear.</summary>
    [Fact]
    public void A_recreated_board_shows_one_head_for_each_customer()
    {
        // The shorter list below is meant to cause this error, so the test announces it
        // beforehand.
        ExpectedErrors = "Received orders have less";
        Open();
        // Keeps the customers at positions 0 to 2. Those with a negative index do not stand at the
        // station.
        var fewer = Account.Orders.Where(order => order.Index is >= 0 and < 3).ToList();

        OrderProvider.Instance!.UpdateOrders(fewer);
        Pass(1);

        Assert.Equal(3, Board.Count);
        Assert.Equal(3, Bubbles().Count());
    }

    [Fact]
    public void The_page_waits_for_a_customer_while_all_are_on_their_way()
    {
        foreach (var order in Account.Orders)
            order.FinishTime = Server.Now + 60;
        StartGame();
        Tap(SceneManager.instance!.mapElements.GetAll(MapElement.Type.order)[0]);
        Pass(2);
        Assert.Equal("Waiting", Panel);
        // Nobody presses anything here: the page has to change to the order by itself when the
        // first customer arrives.
        PassUntil(() => Panel == "Order");
    }

    void Open()
    {
        // The two seconds give the game time to select a customer, which happens a moment after
        // the page has opened. Without a selected customer, a press on a button has no effect.
        Tap(SceneManager.instance!.mapElements.GetAll(MapElement.Type.order)[0]);
        Pass(2);
    }

    static void Press(string button) => Button(button).Click();

    /// <summary>
    /// Single fails if the name is missing or occurs twice, so a test cannot press the wrong button
    /// unnoticed.
    /// </summary>
    static MaskableGraphicButton Button(string name) =>
        Screen.SceneObject.GetAllInChildren<MaskableGraphicButton>().Single(one => one.SceneObject.Name == name);

    /// <summary>
    /// Hidden bubbles are left out, so the count is the number of heads that the player sees.
    /// </summary>
    static IEnumerable<OrderRequestBubble> Bubbles() => Screen.SceneObject.GetAllInChildren<OrderRequestBubble>(includeInactive: false);
}
