/*
 * Plays both sides of the chat: calls on Server act for other members, usually the one with id
 * 102, while Touch, Click and Ask act for the player. Pass gives the game time to receive what has
 * happened, and then its storage, rows and buttons are compared with the server's own records.
 * Several tests need a request by another member that is already in the chat, and they find its
 * row only while the tribe screen is open. Screen positions are often saved before the rows can
 * move, so that later presses hit the same spot as a real finger would.
 */
namespace Pellorin.EndToEnd;

/// <summary>Tests the tribe's chat, while other members use it at the same time.</summary>
public sealed class TribeChatTests : SocialTest
{
    /// <summary>
    /// Looked up on each use, so after MoveTo it means the new tribe. Keep it in a variable to
    /// refer to the former one.
    /// </summary>
    TribeData Mine => Server.TribeOf((int)Player.id)!;

    /// <summary>
    /// Finds the first displayed row with a request whose owner isn't the player. Rows of plain
    /// messages don't match because their DonationRequest is null. First throws if no such row is
    /// displayed.
    /// </summary>
    static ChatItemRenderer RequestOfAnother => App.Scenes.FindAll<ChatItemRenderer>().First(row =>
        row.SceneObject.Parent!.Name == "Rows" && row.messageData.DonationRequest is { } request && request.Owner.Id != Player.id);

    /// <summary>
    /// Measured anew on each use, so comparing it with a saved value shows whether the button has
    /// moved.
    /// </summary>
    static Vector2 GiveButton => MiddleOfButton(RequestOfAnother, "donate_button");

    /// <summary>The player is at the end of the chat, or has scrolled up.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(30)]
    public void The_donate_button_stays_in_place_when_new_messages_arrive(int messagesAfterTheRequest)
    {
        // The count decides how far the request is from the end. With 2 messages the list ends up
        // at its end, with 5 it doesn't, and with 30 the button must keep its place even after the
        // final wait.
        for (var i = 0; i < messagesAfterTheRequest; i++)
            Server.Say(Mine, 102, "before", Server.Now);
        Open(Navigator.ScreenType.tribe);
        var list = App.Scenes.Find<TribeChatBox>()!.SceneObject.GetInChildren<RecyclerVerticalScroll>()!;
        list.ScrollToCell(TribeChatController.instance!.GetChatList().FindIndex(message => message.DonationRequest != null), 10_000);
        Pass(1);
        var (place, request) = (GiveButton, RequestOfAnother.messageData.DonationRequest!.Id);
        for (var i = 0; i < 5; i++)
        {
            // A message arrives right before each press. If the rows moved at once, the press
            // would miss the button and fewer than five pieces would be counted.
            Server.Say(Mine, 102, "meanwhile", Server.Now);
            Touch(place);
        }
        // This is checked before any further time passes, so it holds for all three cases. Later
        // the list may move if it follows the newest message.
        Assert.Equal(place, GiveButton);
        Pass(2);
        Assert.Equal(5, Server.FindRequest(request)!.CurrentValue);
        if (messagesAfterTheRequest == 30)
            Assert.Equal(place, GiveButton);
        else
            Assert.Equal(messagesAfterTheRequest == 2, list.IsAtEnd);
        // The badge announces new messages exactly when the player can't see the end of the list.
        Assert.Equal(!list.IsAtEnd, list.newMessageBadge!.Active);
    }

    [Fact]
    public void A_button_leads_from_older_messages_back_to_the_newest_one()
    {
        // The list must be longer than its visible part, or GoToTop would not leave the end.
        for (var i = 0; i < 30; i++)
            Server.Say(Mine, 102, "before", Server.Now);
        Open(Navigator.ScreenType.tribe);
        var chat = App.Scenes.Find<TribeChatBox>()!.SceneObject;
        var (list, button) = (chat.GetInChildren<RecyclerVerticalScroll>()!, chat.Find("Messages/GoDown/Button")!);
        Assert.False(button.Active);
        list.GoToTop();
        Pass(1);
        Assert.False(list.IsAtEnd);
        Touch(button.Box.WorldRectangle.Middle);
        Pass(2);
        Assert.Equal((true, false), (list.IsAtEnd, button.Active));
    }

    [Fact]
    public void The_tribe_button_shows_how_many_messages_are_new()
    {
        Assert.Equal(0, CountAfter(0)); // The messages from before the first session on this device are not new.
        Assert.Equal(2, CountAfter(2));
        // Opening the chat marks its messages as seen, and one that arrives while it is open isn't
        // counted either. After closing, the count therefore starts from zero: three more messages
        // give 3, not 6.
        Open(Navigator.ScreenType.tribe);
        Assert.Equal(0, CountAfter(1));
        Close();
        Assert.Equal(3, CountAfter(3));

        // Adds messages and returns the number on the badge. The number carries over between calls
        // until the chat is opened. Inactive badges are included in the search, so a hidden one
        // can be read too.
        int CountAfter(int messages)
        {
            for (var i = 0; i < messages; i++)
                Server.Say(Mine, 102, "new", Server.Now);
            Pass(1);
            return App.Scenes.Find<TribeIndicator>()!.SceneObject.GetInChildren<Badge>(includeInactive: true)!.Number;
        }
    }

    /// <summary>The list must also be at its end when it opens, although the height of an upright page is not known yet.</summary>
    [Fact]
    public void The_chat_stays_at_its_end_when_the_window_changes_its_shape()
    {
        for (var i = 0; i < 20; i++)
            Server.Say(Mine, 102, "before", Server.Now);
        // The game must have received the messages before the stored id is overwritten.
        Pass(1);
        // No message has this id, so the list can't find the last seen message and must open at
        // its end nevertheless.
        UserPrefs.SetString(UserPrefs.prefKey.last_seen_chat_message_id, "long gone");
        // The window is upright before the chat opens and wide afterwards, so the end is checked
        // both for the first layout and for a changed one.
        WindowSize = (800, 1000);
        Open(Navigator.ScreenType.tribe);
        var list = App.Scenes.Find<TribeChatBox>()!.SceneObject.GetInChildren<RecyclerVerticalScroll>()!;
        Assert.True(list.IsAtEnd);
        WindowSize = (1280, 720);
        Pass(1);
        Assert.True(list.IsAtEnd);
    }

    /// <summary>The first response is lost, and meanwhile the player's own messages move the rows.</summary>
    [Fact]
    public void Two_quick_presses_donate_two_pieces()
    {
        Open(Navigator.ScreenType.tribe);
        LoseFirstResponse("donation/donateOneItem");
        var (place, request) = (GiveButton, RequestOfAnother.messageData.DonationRequest!.Id);
        // The second press follows without waiting for the answer to the first one.
        Touch(place);
        Touch(place);
        for (var line = 0; line < 12; line++)
            TribeChatController.instance!.SendChatMessage($"{line}", withPostCaching: true).LogFailure(this);
        Pass(10);
        // A result of 1 would mean that the second press was ignored, and 3 that the repeated
        // request was counted again.
        Assert.Equal(2, Server.FindRequest(request)!.CurrentValue);
    }

    [Fact]
    public void A_donation_takes_one_piece_which_returns_if_the_server_refuses_the_donation()
    {
        Open(Navigator.ScreenType.tribe);
        // The product is taken from the request, because that is the one which leaves the player's
        // storage.
        var (place, product) = (GiveButton, (Resource.Type)RequestOfAnother.messageData.DonationRequest!.Product);
        var before = Player.storage.Count(product);
        Touch(place);
        Pass(1);
        Assert.Equal(before - 1, Player.storage.Count(product));

        // From now on the server refuses every donation with 409.
        Server.Paths["donation/donateOneItem"] = _ => new(409);
        Touch(place);
        Pass(1);
        // The second piece must be back in the storage: a player with 5 pieces has 4 after the
        // first donation and 4 again after the refused one.
        Assert.Equal(("donation_not_successful", before - 1), (Alert, Player.storage.Count(product)));
    }

    [Fact]
    public void A_double_click_collects_a_donation_only_once()
    {
        DonationRequestManager.SendDonationRequst(new("carrot", 1)).LogFailure(this);
        Pass(1);
        // One carrot fulfils the whole request, so it is ready to be collected.
        Server.Donate(Mine, 102, Server.FindRequest(DonationRequestManager.lastDoantionRequestOfCurrentPlayer!.Id)!, Server.Now);
        Pass(1);
        Open(Navigator.ScreenType.tribe);
        // A row must both belong to the player's request and show the collect button. Last chooses
        // the newest such row if there are several.
        var row = App.Scenes.FindAll<ChatItemRenderer>().Last(row => row.messageData.DonationRequest?.Owner.Id == Player.id
            && row.SceneObject.GetAllInChildren<TextLocalization>().Any(text => text.localizationKey == "collect_button"));
        var (place, carrots, asked) = (MiddleOfButton(row, "collect_button"), Player.storage.Count(Resource.Type.carrot), 0);
        var collect = Server.Paths["donation/collectById"];
        // Counts the requests that reach the server. The storage alone would not reveal a second
        // request which the server answers without giving another carrot.
        Server.Paths["donation/collectById"] = request =>
        {
            asked++;
            return collect(request);
        };
        Player.storageMaxCapacity = Player.storage.sum + 1; // The carrot exactly fills the warehouse.
        Touch(place);
        Touch(place);
        Pass(2);
        Assert.Equal((carrots + 1, 1), (Player.storage.Count(Resource.Type.carrot), asked));
    }

    [Fact]
    public void A_piece_donated_during_the_collection_is_collected_too()
    {
        // Five carrots are requested so that the request stays open for a second piece after the
        // first donation.
        Ask(DonationRequestManager.SendDonationRequst(new("carrot", 5)));
        var request = Server.FindRequest(DonationRequestManager.lastDoantionRequestOfCurrentPlayer!.Id)!;
        Server.Donate(Mine, 102, request, Server.Now);
        Pass(1);
        // This message knows of one donated piece only, as the game isn't told about the next one.
        var row = TribeChatController.instance!.GetChatList()
            .Find(message => message.DonationRequest != null && message.Player.Id == Player.id)!;
        var carrots = Player.storage.Count(Resource.Type.carrot);
        request.CurrentValue++; // Another piece has been donated, but the game has not been notified yet.
        // A later request of another member must not delete the donated pieces.
        Server.AddRequest(Mine, 102, (int)Resource.Type.carrot, 1, Server.Now + Server.RequestDelayTime);
        // The collection must bring what the server has, which is 2 pieces, and not the 1 that the
        // game knows of.
        Ask(DonationRequestManager.TryToCollectDonation(row, default));
        Assert.Equal(carrots + 2, Player.storage.Count(Resource.Type.carrot));
        // The restart shows that the server has stored the same amount, not just the running game.
        StartGame();
        Assert.Equal(carrots + 2, Player.storage.Count(Resource.Type.carrot));
    }

    [Fact]
    public void The_server_refuses_donations_to_the_players_own_request()
    {
        Ask(DonationRequestManager.SendDonationRequst(new("carrot", 5)));
        Pass(1);
        var row = TribeChatController.instance!.GetChatList().Find(message => message.DonationRequest?.Owner.Id == Player.id)!;
        // The donation is sent directly instead of through a button, so the refusal has to come
        // from the answer to the request.
        Assert.False(Ask(DonationRequestManager.SendDonation(row)));
        Assert.Equal(0, Server.FindRequest(row.DonationRequest!.Id)!.CurrentValue);
    }

    [Fact]
    public void A_donation_counts_in_the_tribes_profile_at_once()
    {
        // The number is read before the donation, and the profile opened afterwards must show
        // exactly one more.
        var before = Player.tribe!.tribeData!.DonatesNumber;
        Open(Navigator.ScreenType.tribe);
        Touch(GiveButton);
        Pass(1);
        Click("tribe_profile");
        Assert.Equal(before + 1, App.Scenes.Find<MyTribeProfileView>()!.tribeData!.DonatesNumber);
    }

    [Fact]
    public void A_chat_message_is_sent_only_by_Enter_or_the_send_button()
    {
        Open(Navigator.ScreenType.tribe);
        var chat = App.Scenes.Find<TribeChatBox>()!.SceneObject;
        Click(chat.GetInChildren<TextInput>()!.SceneObject);
        Type("one", Key.Enter);
        // This text stays in the field without Enter. The click on the list takes the focus away,
        // which must not send it.
        Type("two");
        Click(chat.GetInChildren<RecyclerVerticalScroll>()!.SceneObject); // The player clicks the list to continue reading.
        Assert.Equal(["one"], SaidByHim());
        // Sends "two", which must have survived the loss of focus. Then "three" is typed without
        // another click on the field, so the field must accept text again after the button was
        // used.
        Click("send_button");
        Type("three", Key.Enter);
        Assert.Equal(["one", "two", "three"], SaidByHim());

        // Returns the player's own messages in the order of the chat, so the assertions also check
        // the order.
        static List<string> SaidByHim() =>
            TribeChatController.instance!.GetChatList().FindAll(message => message.Player.Id == Player.id)
                .ConvertAll(message => message.Message);
    }

    [Fact]
    public void A_rude_message_can_be_reported()
    {
        Server.Say(Mine, 102, "rude", Server.Now);
        Open(Navigator.ScreenType.tribe);
        Click(App.Scenes.FindAll<ChatItemRenderer>().Last(row => row.messageData.Message == "rude").SceneObject);
        Click("button_text_report");
        // SocialTest records the requests, and the report must be the last one recorded. The name
        // is that of the message's sender, not the player's.
        Assert.StartsWith("report/userReport userReportType=ChatMessage&name=Marlo&", SentRequests[^1]);
        Assert.Contains("&message=rude&", SentRequests[^1]);
    }

    [Fact]
    public void The_next_request_is_allowed_after_the_wait()
    {
        // Collecting the donated piece starts the wait, which the button shows first.
        CollectRequestedItems();
        Open(Navigator.ScreenType.tribe);
        Assert.Equal(TribeChatView.RequestButtonStates.Waiting, App.Scenes.Find<TribeChatView>()!.RequestButtonState);
        Close();
        // The whole wait passes while the screen is closed. The button must have its new state
        // when the screen opens again.
        Pass(Server.RequestDelayTime, frame: 60);
        Open(Navigator.ScreenType.tribe);
        // The click must open the popup for a new request, which would not happen if the button
        // were still waiting.
        Click("donation_request_button");
        Assert.IsType<DonateRequestPopup>(Question);
    }

    [Fact]
    public void Changing_the_tribe_ends_the_wait_before_the_next_request()
    {
        CollectRequestedItems();
        MoveTo(Server.World.Tribes.Find(tribe => tribe.Name == "Paper Boats")!);
        Open(Navigator.ScreenType.tribe);
        Assert.Equal(TribeChatView.RequestButtonStates.NoRequest, App.Scenes.Find<TribeChatView>()!.RequestButtonState);
        // Only requests of the tribe's other members are in the chat.
        var others = Mine.Members.Select(member => member.Id).Where(id => id != Player.id);
        // OfType drops the nulls of messages without a request. The player's id isn't among the
        // others, so a request of his own left over from the former tribe would fail here too.
        Assert.Empty(TribeChatController.instance!.GetChatList().Select(message => message.DonationRequest?.Owner.Id)
            .OfType<int>().Except(others));
        Ask(DonationRequestManager.SendDonationRequst(new("carrot", 3)));
        // The new request must not inherit the collected state of the one from the former tribe.
        Assert.False(DonationRequestManager.lastDoantionRequestOfCurrentPlayer!.IsCollected);
    }

    /// <summary>The chat history of the first tribe still contains the request as it was before the collection.</summary>
    [Fact]
    public void Items_collected_in_another_tribe_do_not_prevent_the_next_request()
    {
        Ask(DonationRequestManager.SendDonationRequst(new("carrot", 3)));
        // The tribe is saved before the move, because Mine changes with it and the player has to
        // return here.
        var (home, request) = (Mine, Server.FindRequest(DonationRequestManager.lastDoantionRequestOfCurrentPlayer!.Id)!);
        Server.Donate(home, 102, request, Server.Now);
        MoveTo(Server.World.Tribes.Find(tribe => tribe.Name == "Paper Boats")!);
        Ask(DonationRequestManager.SendCollectRequest(request.Id));
        MoveTo(home);
        // The wait has to be over, or the button could be blocked for that reason instead of the
        // old request.
        Pass(Server.RequestDelayTime, 60);
        // After the restart the game has to rebuild its state from what the server sends,
        // including the outdated request in the history.
        StartGame();
        Open(Navigator.ScreenType.tribe);
        Assert.Equal(TribeChatView.RequestButtonStates.NoRequest, App.Scenes.Find<TribeChatView>()!.RequestButtonState);
    }

    [Fact]
    public void A_request_in_an_empty_tribe_is_fulfilled_once_a_member_joins()
    {
        Mine.Members.RemoveAll(member => member.Id != Player.id);
        Ask(DonationRequestManager.SendDonationRequst(new("carrot", 1)));
        // Nobody is there to donate during this time, and the request must outlast it.
        Pass(600, 10);
        Server.Join(Mine, 102, Tribe.TribeRole.MEMBER);
        // The test itself never donates. The piece has to come from the simulated member who has
        // just joined.
        Pass(200, 10);
        Assert.Equal(1, Server.FindRequest(DonationRequestManager.lastDoantionRequestOfCurrentPlayer!.Id)!.CurrentValue);
    }

    /// <summary>The longer a product takes to make, the fewer pieces can be requested.</summary>
    [Fact]
    public void Every_product_can_be_requested_from_the_tribe()
    {
        var popup = PopupManager.instance!.Add(PopupManager.PopupType.donateRequest);
        Pass(1);
        // ToDictionary throws on a repeated key, so this also checks that no product is offered
        // twice.
        var offers = popup.SceneObject.GetInChildren<ListUI>()!.data!.Cast<Requirement>()
            .ToDictionary(offer => offer.product.type, offer => offer.count);
        // The limits fall from 10 carrots to 5 chickens and 2 bamboos.
        Assert.Equal((10, 5, 2), (offers[Resource.Type.carrot], offers[Resource.Type.chicken], offers[Resource.Type.bamboo]));
        Assert.Contains(offers.Keys, type => !type.isFood);
        Assert.DoesNotContain(offers.Keys, type => type.isToken);
    }

    /// <summary>In the popup, a click selects a product. Its tooltip therefore opens only after a long press.</summary>
    [Fact]
    public void The_products_of_requests_have_tooltips_and_can_still_be_selected()
    {
        Open(Navigator.ScreenType.tribe);
        // In the chat a simple click on the product opens the tooltip, as there is nothing to
        // select.
        Click(RequestOfAnother.SceneObject.GetInChildren<ItemAmount>()!.SceneObject);
        Assert.IsType<ResourceTooltip>(ToolTipManager.instance!.toolTip);

        var list = PopupManager.instance!.Add(PopupManager.PopupType.donateRequest).SceneObject.GetInChildren<ListUI>()!;
        Pass(1);
        var place = list.SceneObject.GetInChildren<DonateRequestItemRenderer>()!.SceneObject.Box.WorldRectangle.Middle;
        // The press lasts 60 frames. It must open the tooltip and leave the selection at -1, which
        // means none.
        Touch(place, frames: 60);
        Pass(0.5);
        Assert.Equal(-1, list.selectedIndex);
        Assert.IsType<ResourceTooltip>(ToolTipManager.instance.toolTip);
        // A short touch at the same place selects the first product and also closes the tooltip.
        Touch(place);
        Pass(0.5);
        Assert.Equal(0, list.selectedIndex);
        Assert.Null(ToolTipManager.instance.toolTip);
    }

    [Fact]
    public void Searches_find_names_with_digits_from_any_keyboard()
    {
        Mine.Name = "Boats 27";
        // Each callback adds its number of results. Both searches must answer within the Pass
        // below, or the list would be too short.
        var found = new List<int>();
        // The query is 27 in Persian digits and must match the Latin digits in the tribe's name.
        SocialRequest.Post("tribe/search", result => found.Add(ThriftCodec.FromBytes<TribeList>(result.data!).Tribes.Count),
            ("query", "۲۷"));
        // Here the query means -1001 and must find exactly one player.
        SocialRequest.Post("relation/search", result => found.Add(ThriftCodec.FromBytes<PlayerRecordList>(result.data!).Players.Count),
            ("query", "-۱۰۰۱"));
        Pass(1);
        Assert.Equal([1, 1], found);
        // The check for taken names must treat both kinds of digits alike, or two names could
        // differ in their digits only.
        Assert.True(Server.IsTaken("player-۱۰۰۱"));
    }

    /// <summary>
    /// Moves the player to another tribe. Leaving isn't awaited, so time must pass before he joins
    /// the next one. The server adds him directly, without a request from the game, which therefore
    /// has to ask for its tribe's data afterwards.
    /// </summary>
    void MoveTo(TribeData tribe)
    {
        Player.tribe!.Leave().LogFailure(this);
        Pass(3);
        Server.Join(tribe, (int)Player.id, Tribe.TribeRole.MEMBER);
        Player.tribe.RequestTribeData();
        Pass(2);
    }

    /// <summary>Requests carrots from the tribe, and collects the first donated one.</summary>
    void CollectRequestedItems()
    {
        Ask(DonationRequestManager.SendDonationRequst(new("carrot", 3)));
        var request = DonationRequestManager.lastDoantionRequestOfCurrentPlayer!;
        // One of the three carrots is enough, since collecting it already starts the wait.
        Server.Donate(Mine, 102, Server.FindRequest(request.Id)!, Server.Now);
        Ask(DonationRequestManager.SendCollectRequest(request.Id));
    }
}
