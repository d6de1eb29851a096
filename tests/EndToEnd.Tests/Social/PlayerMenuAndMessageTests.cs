/*
 * Checks social screens of the running game: the menu of a player row, the rankings, the league
 * cards, and what inbox messages show and send. Two tables hold the expected values, and the menu
 * test and the message test each walk through their whole table within one session, so state set
 * up beforehand counts for all rows. Buttons are compared as one string joined with spaces, which
 * makes their order part of the expectation. Steps that need the game to react are followed by
 * Pass, which lets game time go on before the result is read.
 */
using static Pellorin.Core.ServerMessageManager.MessageType;
using Relation = Pellorin.Players.PlayerRelation.Type;

namespace Pellorin.EndToEnd;

/// <summary>Tests the menu that opens for a player in a list, and the buttons of the messages in the inbox.</summary>
public sealed class PlayerMenuAndMessageTests : SocialTest
{
    /// <summary>
    /// The buttons in the menu of another player. They depend on the list and on both players' roles. In these tests the player is an elder
    /// of a tribe, which Sahar leads. Marlo is another elder and نیلوفر a member. Juno is the player's friend.
    /// </summary>
    static readonly (Relation Relation, string Name, string Buttons)[] menus =
    [
        (Relation.none, "Elka", ""),
        (Relation.friend, "Juno", "sendGift removeFriend playerProfileView visitMap tribeInvitation"),
        (Relation.friend, "Marlo", "sendGift removeFriend playerProfileView visitMap"),
        (Relation.friend, "Beginner", "sendGift removeFriend playerProfileView visitMap"),
        (Relation.harbor, "Elka", "playerProfileView visitMap report addFriend tribeInvitation"),
        (Relation.liker, "Juno", "playerProfileView visitMap report tribeInvitation"),
        (Relation.discoveredFriend, "Marlo", "playerProfileView visitMap report addFriend"),
        (Relation.otherTribeMember, "Elka", "playerProfileView visitMap report addFriend tribeInvitation"),
        (Relation.tribeCreator, "Marlo", "playerProfileView visitMap report kickFromTribe tribeMemberDemote addFriend"),
        (Relation.tribeCreator, "نیلوفر", "playerProfileView visitMap report kickFromTribe tribeMemberPromote addFriend"),
        (Relation.tribeElder, "Sahar", "playerProfileView visitMap addFriend"),
        (Relation.tribeElder, "Marlo", "playerProfileView visitMap addFriend"),
        (Relation.tribeElder, "نیلوفر", "playerProfileView visitMap kickFromTribe tribeMemberPromote addFriend"),
        (Relation.tribeMember, "نیلوفر", "playerProfileView visitMap report addFriend"),
        (Relation.ranking, "Elka", "visitMap playerProfileView"),
        (Relation.tribeRanking, "Paper Boats", "tribeProfileView"),
        (Relation.tribeRanking, "Night Gardeners", ""),
    ];

    /// <summary>For each type of message, the text keys of its buttons and the request that the pressed button sends.</summary>
    static readonly (ServerMessageManager.MessageType Type, string Url, string Buttons, string Action)[] messages =
    [
        (MESSAGE_ERROR, "", "", "inboxMessageId=9&url=&"),
        (MESSAGE_ANNOUNCEMENT, "", "", "inboxMessageId=9&url=&"),
        (MESSAGE_ANNOUNCEMENT, "sobrel://a?b", "more", "inboxMessageId=9&url=sobrel://a?b&"),
        (MESSAGE_ANNOUNCEMENT, "sobrel://a?b=1&b=2", "more", "inboxMessageId=9&url=sobrel://a?b=1&b=2&"),
        (MESSAGE_ANNOUNCEMENT, "sobrel://a?buttonType=collect", "collect", "inboxMessageId=9&url=sobrel://a?buttonType=collect&"),
        (MESSAGE_EVENT_INVITE_TO_TRIBE, "tribeId=3", "reject_button accept_button",
            "inboxMessageId=9&url=tribe/decideinvite&tribeId=3&decision=accept&"),
        (MESSAGE_EVENT_JOIN_REQUEST, "", "reject_button accept_button",
            "inboxMessageId=9&url=tribe/decidejoin&tribeId=1&decision=accept&applicantId=110&"),
        (MESSAGE_EVENT_GIFT, "", "collect", "inboxMessageId=9&url=&"),
        (MESSAGE_EVENT_FRIEND_REQUEST, "", "reject_button accept_button",
            "inboxMessageId=9&url=relation/decideFriendship&friendPlayerId=110&decision=accept&"),
        (MESSAGE_EVENT_FRIEND_ACCEPTED, "", "ok_button", "inboxMessageId=9&url=inbox/deleteMessage&"),
        (MESSAGE_EVENT_BROADCAST_GIFT, "http://x", "collect", "inboxMessageId=9&url=http://x&"),
        (MESSAGE_EVENT_JOIN_RESULT, "decision=accept", "ok_button", "inboxMessageId=9&url=inbox/deleteMessage&"),
        (MESSAGE_EVENT_INVITE_RESULT, "", "ok_button", "inboxMessageId=9&url=inbox/deleteMessage&"),
        (MESSAGE_EVENT_MAP_VISIT, "sobrel://mapvisit?playerName=Elka", "button_text_visitMap",
            "inboxMessageId=9&url=sobrel://mapvisit?playerName=Elka&"),
        (MESSAGE_ENTER_YOUR_EMAIL, "", "ok_button", "inboxMessageId=9&"),
        (MESSAGE_EVENT_RESOURCE_PACKAGE, "", "collect", "inboxMessageId=9&reason=r&resources={\"carrot\":2}&"),
    ];

    /// <summary>
    /// Checks the whole table in one run. Assert.All visits every row even after a failure and
    /// reports the failing ones together, so one wrong menu does not hide the others.
    /// </summary>
    [Fact]
    public void The_menu_of_another_player_depends_on_the_relation()
    {
        // The friendship is made on the server, so it must come before the club's update and the
        // two seconds that follow. They give the game time to take it over before the first menu
        // is built.
        Server.Befriend((int)Player.id, Server.FindPlayer("Juno")!.Value);
        SceneManager.instance!.mapElements.Get<Buildings.Club>(MapElement.Type.club)!.InvokeUpdateData();
        Pass(2);
        Assert.All(menus, menu =>
        {
            // A name that the server does not find gets the id 900, which also marks the row as
            // low-level: the record below then has level 3 instead of 10. No player on the server
            // may therefore use this id.
            var id = Server.FindPlayer(menu.Name) ?? 900;
            var row = new Row(new(id, menu.Name) { Level = id == 900 ? 3 : 10, RelationType = (int)menu.Relation });
            // The rows of earlier entries stay in the canvas. That does no harm, because the check
            // below reads the buttons from this row object and does not search the scene.
            App.Scenes.Find<Canvas>()!.SceneObject.Add(new SceneObject("Row", new Box(100, 80)) { row });
            // Calls the handler directly instead of simulating a touch. The list of buttons is
            // read straight afterwards, without a frame in between.
            row.OnPointerUp(null);
            Assert.Equal(menu.Buttons, string.Join(" ", row.buttonTypes));
        });
    }

    /// <summary>
    /// With 10 top players and nobody near, 10 rows are expected and no gap. With 3 near players
    /// there are 10 + 1 + 3 = 14, the extra row being the gap.
    /// </summary>
    [Theory, InlineData(0, 10), InlineData(3, 14)]
    public void A_gap_separates_the_best_players_from_those_around_the_current_player(int near, int rows)
    {
        Open(Navigator.ScreenType.allrankings, ("selectedTab", RankingTab.Types.xp));
        var board = App.Scenes.Find<RankingView>()!;
        var shown = 0;
        // Must be attached before the data is set, because the count is read right after that
        // call. If the event were not raised, the count would stay 0 and the test would fail.
        board.Update += (_, args) => shown = args.data.Count;
        // The near players take the ranks from 11 on, directly after the top 10, and the gap row
        // is expected even so.
        board.SetRankingData(new() { TopPlayers = From(1, 10), NearPlayers = From(11, near) });
        Assert.Equal(rows, shown);

        static List<PlayerRecord> From(int rank, int count) =>
            [.. Enumerable.Range(rank, count).Select(rank => new PlayerRecord(rank, "Elka") { Rank = rank })];
    }

    [Fact]
    public void Each_tab_of_the_rankings_loads_its_own_ranking()
    {
        Open(Navigator.ScreenType.allrankings);
        foreach (var board in (string[])["xp", "tribe", "weeklyLikes"])
        {
            Click("rankings_" + board);
            // Looks at the latest request only, so the click must be the last thing that sent one.
            // The closing & makes the board's name match as a whole, while the parameters after it
            // are left open.
            Assert.StartsWith($"player/leaderboard board={board}&", SentRequests[^1]);
        }
    }

    /// <summary>In the tests' window, all cards fit into the popup.</summary>
    [Fact]
    public void The_cards_of_the_leagues_lean_while_the_player_drags_them()
    {
        var popup = (BoardLeaguesPopup)PopupManager.instance!.Add(PopupManager.PopupType.leagues);
        Pass(1);
        var (card, angles) = (App.Scenes.Find<BoardLeaguesItemRenderer>()!, new List<float>());
        popup.ScrollChanged += _ => angles.Add(card.Transform.LocalRotation);
        var place = card.SceneObject.Box.WorldRectangle.Middle;
        // Drags from the middle of the card to the left in 20 points, 10 apart, so the last one
        // lies 190 from the start.
        Touch([.. Enumerable.Range(0, 20).Select(step => place - new Vector2(step * 10, 0))]);
        // Also checks the number of scroll changes: exactly two, the first with the card turned by
        // 10, the second with it upright again.
        Assert.Equal([10, 0], angles);
        Pass(1);
    }

    [Fact]
    public void A_player_who_has_joined_the_sky_cup_can_open_its_ranking()
    {
        // Set before the start of the game, so that the new session begins with this event.
        Account.CurrentEventName = "vandrel_free";
        StartGame();
        Click(App.Scenes.Find<Hud.VandrelIndicator>()!.SceneObject);
        Click("vandrel_board_button");
        Pass(1);
        Assert.Empty(PopupManager.instance!.openPopups);
        // The text key ends with the event's name, which proves that the ranking belongs to this
        // event and not just that some ranking has opened.
        Assert.Contains(App.Scenes.FindAll<TextLocalization>(), text => text.localizationKey == "ranking_header_vandrel_free");
    }

    /// <summary>
    /// One renderer shows all the messages in turn, as a reused list row would. A button or text
    /// left over from the previous message would therefore fail the next check.
    /// </summary>
    [Fact]
    public void Each_type_of_message_has_its_own_buttons_and_request()
    {
        var view = InboxItemRenderer.Build();
        App.Scenes.Find<Canvas>()!.SceneObject.Add(view);
        var item = view.Get<InboxItemRenderer>()!.inboxMessageItem;
        Assert.All(messages, message =>
        {
            // The ids 9 and 110 reappear in the expected requests, as inboxMessageId and as the
            // applicant or friend. All messages carry the same data, but only the resource package
            // is expected to pass on its reason and resources.
            view.Get<InboxItemRenderer>()!.SetData(
                new InboxMessage(9, 110, "Juno", (short)message.Type, message.Url, "", "inbox_package", 0, 0)
                {
                    Data = """{"reason":"r","resources":{"carrot":2}}""",
                });
            // Buttons without a localized text are left out of the comparison.
            Assert.Equal(message.Buttons, string.Join(" ", item.SceneObject.GetAllInChildren<Button>()
                .Select(button => button.SceneObject.GetInChildren<TextLocalization>()?.localizationKey).Where(text => text != null)));
            // Builds the request without pressing anything. "accept" is passed for every type, but
            // only invitations, join requests and friend requests put a decision into the result:
            // "tribeId=3" becomes "url=tribe/decideinvite&tribeId=3&decision=accept&" after the
            // message id.
            Assert.Equal(message.Action, Toolbox.ConvertDicToKeyValueString(item.GenerateButtonAction("accept")));
            // Works in both directions: the text must be empty for the error type and must not be
            // empty for any other.
            Assert.Equal(message.Type == MESSAGE_ERROR, item.SceneObject.GetInChildren<PersianText>()!.Text == "");
        });
    }

    [Fact]
    public void A_gift_from_the_harbor_master_shows_the_harbor_master()
    {
        PopupManager.instance!.Add(PopupManager.PopupType.giftMessage, new Dictionary<string, object>
        {
            ["inboxMessage"] = new InboxMessage(9, 1, "harborman", (short)MESSAGE_EVENT_BROADCAST_GIFT, "", "gift", "inbox_package", 0, 0),
            ["rewards"] = new Requirements { new("gem", 5) },
        });
        // Leaves the popup time to build its content before the skeleton's data is read.
        Pass(3);
        Assert.NotNull(App.Scenes.Find<GiftMessagePopup>()!.SceneObject.GetInChildren<SkeletonGraphic>()!.Data);
    }

    /// <summary>
    /// Feeds a record of the test's choice to the menu code of the base class, so that a menu can
    /// be opened without the list it normally belongs to.
    /// </summary>
    sealed class Row(PlayerRecord player) : FriendItemButtonListTooltipTrigger
    {
        protected override PlayerRecord? GetPlayerRecord() => player;
    }
}
