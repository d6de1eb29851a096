namespace Pellorin.EndToEnd;

/// <summary>Tests buttons with real clicks. Most other tests call the methods behind these buttons instead.</summary>
public sealed class ButtonTests : SocialTest
{
    /// <summary>The newest open popup, or the open page if there is no popup. Null if neither is open.</summary>
    static object? Opened => PopupManager.instance!.openPopups.LastOrDefault() ?? (object?)Screens.Peek();

    [Theory]
    [InlineData("plus", typeof(PurchaseScreen))]
    [InlineData("tribe-chat", typeof(TribeScreen))]
    [InlineData("Order-Bubble-Character-emobot", typeof(OrderScreen))]
    [InlineData("Button_113", typeof(CaravansaryScreen))]
    public void Each_button_at_the_edges_of_the_window_opens_its_page(string button, Type page) =>
        Press(button, () => Opened?.GetType() == page);

    [Fact]
    public void The_button_of_the_special_offer_opens_the_tab_that_sells_it()
    {
        Player.level = 13; // Special offers are not available at lower levels.
        Player.xp++; // Updates the button.
        Pass(0.5);
        Press("Icon_Purchase_tab3", () => Opened is PurchaseScreen { currentTab: PurchaseScreen.ViewTypes.Bundles });
    }

    [Fact]
    public void A_visitor_can_open_the_profile_of_the_citys_owner()
    {
        VisitCity("Sahar");
        Pass(1);
        Press("Sahar", () => Opened is PlayerProfilePopup);
    }

    [Fact]
    public void Buttons_that_concern_other_players_have_an_effect()
    {
        Press("xp", () => Opened is AllRankingsScreen);
        Press("rankings_league", () => Shows("all_leagues_button"));
        Press("all_leagues_button", () => Opened is BoardLeaguesPopup);
        Press("close", () => Opened is AllRankingsScreen);
        Click("rankings_tribe");
        Choose("Paper Boats", ListButtonData.Type.tribeProfileView);
        Press("back_button", () => Shows("ranking_header_tribe"));
        Close();

        Press("profile", () => Opened is PlayerProfilePopup);
        Press("heart", () => App.Scenes.Find<LikersListItemRenderer>() != null);
        PopupManager.instance!.RemoveAll();

        Open(Navigator.ScreenType.tribe);
        Press("donation_request_button", () => Opened is DonateRequestPopup);
        Click("algae"); // Selects the item that the player wants to request.
        Press("donate_request_button", () => Server.World.Requests.Exists(request => request.Owner.Id == Player.id));

        Open(Navigator.ScreenType.club, ("selectedTab", (int)FriendListView.Type.invitedFriends));
        Press("invite_button", () => Device.Clipboard.Contains(Account.InvitationCode));

        Write(ServerMessageManager.MessageType.MESSAGE_EVENT_FRIEND_REQUEST, "Juno");
        Pass(1);
        Open(Navigator.ScreenType.inbox);
        Press("reject_button", () => SentRequests.Exists(asked => asked.EndsWith("&decision=reject")));
    }

    /// <summary>The tutorial opens this popup after the friends' club.</summary>
    [Fact]
    public void The_popup_for_inviting_friends_shares_the_players_code_and_accepts_the_code_of_a_friend()
    {
        PopupManager.instance!.Add(PopupManager.PopupType.invitationMentor);
        Pass(1);
        Press("invite_button", () => Device.Clipboard.Contains(Account.InvitationCode));
        Press("enter_code_button", () => Opened is InsertInvitationPopup);
        Question.SceneObject.GetInChildren<TextInput>()!.Text = "Sahar";
        Press("ok_button", () => Opened == null);
    }

    [Fact]
    public void Buttons_that_concern_the_players_own_city_have_an_effect()
    {
        Press("level", () => Opened is NextLevelInfoPopup);
        Press("close", () => Opened == null);

        Open(Navigator.ScreenType.menu);
        Press("cate_3", () => Shows("body"));
        Press("info", () => Shows("mental_back_info"));
        Press("next", () => Shows("cate_0"));
        Press("cate_0", () => Shows("smallHut"));
        Close();

        TapAt(SceneManager.instance!.mapElements.GetAll(MapElement.Type.storage)[0]);
        Press("carrot", () => Opened is SystemSellPopup);
        var trader = (SystemSellPopup)Opened!;
        var price = trader.GetSellPrice();
        Press("system_sell_all", () => trader.GetSellPrice() > price);
        Press("system_sell_button", () => Player.storage.Count(Resource.Type.carrot) == 0);
    }

    [Fact]
    public void The_button_of_an_achievement_collects_its_reward()
    {
        TapAt(SceneManager.instance!.mapElements.GetAll(MapElement.Type.achievementBuilding)[0]);
        // Click("achievement_collect_button") would click the last of these buttons, which is outside the visible part of the list.
        Click(App.Scenes.FindAll<TextLocalization>().First(text => text.localizationKey == "achievement_collect_button").SceneObject);
        Assert.StartsWith("OnAchievementRewardCollect", Assert.Single(SentEvents));
    }

    static bool Shows(string text) => App.Scenes.FindAll<TextLocalization>().Any(part => part.localizationKey == text);

    /// <summary>Clicks the button with the given text key or image, and fails the test if the click has no effect.</summary>
    void Press(string button, Func<bool> hasEffect)
    {
        Click(button);
        Assert.True(hasEffect(), $"The button \"{button}\" has no effect.");
    }
}
