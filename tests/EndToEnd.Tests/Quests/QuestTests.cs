namespace Pellorin.EndToEnd;

/// <summary>Tests quests, tournaments, achievements and daily presents, also across restarts of the game.</summary>
public sealed class QuestTests() : GameplayTest(content)
{
    static readonly GameContent content = Prepare(new(contentFolder, GameContent.SampleCity)
    {
        Program = Content.Program + "Chapters[12] = 'collect 4 algae, serve 8, load 3';",
    });

    static QuestController Quests => QuestController.instance!;

    [Fact]
    public void The_daily_present_opens_when_the_player_returns_the_next_day_and_is_paid_once()
    {
        App.Pause(true);
        Pass(25 * 3600, 3600);
        App.Pause(false);
        PassUntil(() => PopupManager.instance?.openPopups is [DailyRewardPopup]);
        Pass(1);
        NetworkManager.instance!.EventAdded += (_, args) => SentEvents.Add(args.nevent.Type);
        SentEvents.Clear();
        Click("daily_rewards_collect_button");
        Pass(2);
        Assert.Equal(["OnDailyRewardCollect"], SentEvents);
    }

    [Fact]
    public void A_reminder_is_on_time_even_if_the_computer_has_slept()
    {
        Pass(1);
        App.Pause(true);
        Clock.MoveDate(24 * 3600); // While the computer sleeps, the date changes but no timer runs.
        Clock.Advance(TimeSpan.FromMinutes(1));
        Assert.Contains(Device.Notifications,
            reminder => reminder.Message == Localization.instance!.GetString("notification_daily_reward"));
    }

    /// <summary>The next present is available a day after the start of the test.</summary>
    [Fact]
    public void A_new_present_does_not_interrupt_a_player_who_continues_to_play()
    {
        var session = AppController.instance;
        TouchAfter(hours: 23.5);
        TouchAfter(hours: 0.75);
        Assert.Same(session, AppController.instance);
        TouchAfter(hours: 1.25);
        PassUntil(() => PopupManager.instance?.openPopups is [DailyRewardPopup]);

        void TouchAfter(double hours)
        {
            Clock.Advance(TimeSpan.FromHours(hours));
            Touch(new Vector2(5, 300));
            Pass(2);
        }
    }

    /// <summary>The player returns while a page is open, and closes the page just when a new level is reached.</summary>
    [Fact]
    public void The_daily_present_waits_until_the_popup_of_a_new_level_has_closed()
    {
        Navigator.instance!.Push(Navigator.ScreenType.menu);
        Clock.Advance(TimeSpan.FromHours(25));
        App.Pause(false);
        Pass(1);
        Player.xp = Player.maxXp;
        PressBack();
        PassUntil(() => PopupManager.instance?.openPopups is [LevelupPopup]);
        Pass(0.5);
        Click("ok_button");
        PassUntil(() => PopupManager.instance?.openPopups is [DailyRewardPopup]);
    }

    /// <summary>The player opens the page before the session has shown its first popups.</summary>
    [Fact]
    public void The_present_opens_when_a_page_left_open_overnight_is_closed()
    {
        var session = AppController.instance;
        GameManager.instance!.Reload(newSession: true);
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled } next && next != session);
        Navigator.instance!.Push(Navigator.ScreenType.menu);
        Pass(12);
        Clock.MoveDate(25 * 3600);
        App.Pause(false);
        Navigator.instance.PopAll(quick: false);
        PassUntil(() => PopupManager.instance?.openPopups is [DailyRewardPopup]);
    }

    /// <summary>The sample city starts at level 12, which has its own chapter of quests.</summary>
    [Fact]
    public void A_quest_chapter_survives_a_restart_and_pays_each_reward_once()
    {
        Assert.Equal(["chapter12_1", "chapter12_2", "chapter12_3", "chapter12"], Shown().Skip(1));
        Do("OnCollect", 1, ("product", "algae")); // One harvest yields two algae.
        Do("OnCompleteOrder", 8);
        Pass(1);
        Assert.Equal((0.5, Quest.QuestState.RewardReady), (Ask(Find("chapter12_1").GetProgress()), StateOf("chapter12_2")));

        StartGame();
        Assert.Equal((0.5, Quest.QuestState.RewardReady), (Ask(Find("chapter12_1").GetProgress()), StateOf("chapter12_2")));
        Reload(); // For example because the player has chosen another language. The quests must still count the player's actions.
        Do("OnCollect", 1, ("product", "algae"));
        Do("OnLoadCargo", 3);
        Pass(1);
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        Pass(2);
        var money = Player.money;
        Ask(Task.WhenAll(Quests.QuestRewardCollect("chapter12_1", default), Quests.QuestRewardCollect("chapter12_1", default)));
        Pass(1);
        Assert.Equal((money + 325, 1), (Player.money, SentEvents.Count(told => told == "OnQuestRewardCollected questId=chapter12_1")));
        Assert.Equal(["chapter12_2", "chapter12_3", "chapter12"], Shown().Skip(1));

        Ask(Quests.QuestRewardCollect("chapter12_2", default));
        Ask(Quests.QuestRewardCollect("chapter12_3", default));
        var gems = Player.pearl;
        Ask(Quests.QuestRewardCollect("chapter12", default));
        Pass(1);
        Assert.Equal(gems + 3, Player.pearl);
        Assert.StartsWith("cafebazaar_", Assert.Single(Shown())); // The next chapter starts with the next level.

        var owned = (Player.money, Player.pearl);
        StartGame();
        Assert.Equal(owned, (Player.money, Player.pearl));
        Assert.Single(Shown());
    }

    [Fact]
    public void A_new_level_opens_its_quests_without_a_restart()
    {
        Player.xp = Player.maxXp;
        PassUntil(() => PopupManager.instance!.openPopups is [LevelupPopup]);
        PopupManager.instance!.RemoveLast();
        Pass(2);
        Assert.Contains($"chapter{Player.level}_1", Shown());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Quest_rewards_can_be_collected_in_quick_succession(bool withButton)
    {
        Do("OnCollect", 4, ("product", "algae"));
        Do("OnCompleteOrder", 8);
        Do("OnLoadCargo", 3);
        Pass(1);
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        Pass(2);
        PassUntil(() => App.Scenes.FindAll<QuestItemRenderer>().All(row => row.isAnswered));
        var row = App.Scenes.FindAll<QuestItemRenderer>().Select(row => row.SceneObject)
            .OrderByDescending(row => row.Transform.Position.Y).ElementAt(1); // The first row is the tournament.
        var place = (withButton ? RewardButton! : row).Box.WorldRectangle.Middle;
        for (var collected = 1; collected <= 3; collected++)
        {
            Touch(place);
            Pass(0.2); // Meanwhile, the next reward moves below the pointer.
            Assert.Equal(collected, SentEvents.Count(told => told.StartsWith("OnQuestRewardCollected")));
            Assert.Equal(Shown().Count, App.Scenes.FindAll<QuestItemRenderer>().Count(row => row.SceneObject.Parent!.Name == "Rows"));
            Pass(0.25);
        }
    }

    /// <summary>After the first click, the reward of another quest, which is not ready, moves below the pointer.</summary>
    [Fact]
    public void A_double_click_on_the_reward_of_a_quest_collects_it_without_an_alert()
    {
        Do("OnCompleteOrder", 8);
        PassUntil(() => StateOf("chapter12_2") == Quest.QuestState.RewardReady);
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        Pass(1); // Waits until the page has stopped.
        PassUntil(() => RewardButton != null);
        var place = RewardButton!.Box.WorldRectangle.Middle;
        Touch(place);
        Pass(0.15);
        Touch(place);
        Pass(1);
        Assert.Contains("OnQuestRewardCollected questId=chapter12_2", SentEvents);
        Assert.Null(Alert);
    }

    /// <param name="after">
    /// The time in seconds after which the player clicks the button. After 0 seconds, the button is still widening to show the news.
    /// </param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Opening_the_quests_cancels_the_news_on_their_button_but_not_the_next_news(double after)
    {
        var button = App.Scenes.Find<QuestIndicator>()!.SceneObject.Box;
        var width = button.Width;
        Do("OnCompleteOrder", 8); // Completes a quest.
        PassUntil(() => button.Width > width);
        Pass(after);
        Click("quest");
        Screen<QuestScreen>();
        PressBack();
        Pass(0.8);
        Assert.Equal(width, button.Width);
        Do("OnLoadCargo", 3); // Completes another quest.
        PassUntil(() => button.Width > width);
        Pass(0.5);
        Assert.DoesNotContain(button.SceneObject.Tree(includeInactive: false), part => part.Name == "Badge");
    }

    /// <summary>The tournament is the first row. Its "Start" button is at the end of the row.</summary>
    [Fact]
    public void A_click_on_a_tournament_that_has_not_started_leaves_the_quests_open()
    {
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        Pass(2);
        Touch(App.Scenes.FindAll<QuestItemRenderer>().Select(row => row.SceneObject.Box.WorldRectangle.Middle).MaxBy(place => place.Y));
        Pass(1);
        Screen<QuestScreen>();
    }

    /// <summary>The program of another server may leave the translation to the game.</summary>
    [Fact]
    public void A_quest_whose_program_returns_text_keys_is_translated()
    {
        Ask(JsScriptEngine.instance!.ExecuteRawJsAsync("Goal.prototype.describe = () => 'quest_hint_chapter'"));
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        PassUntil(() => App.Scenes.FindAll<TextLocalization>()
            .Any(text => text is { localizationKey: "quest_hint_chapter", localize: true }));
    }

    /// <summary>The sample city has a tournament in its list of quests, so this test replaces the list with an empty one.</summary>
    [Fact]
    public void A_player_who_has_collected_all_quests_is_told_when_new_ones_come()
    {
        Ask(JsScriptEngine.instance!.ExecuteRawJsAsync("QuestController.getAllQuestIdsToShow = () => []"));
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        PassUntil(() => App.Scenes.FindAll<TextLocalization>().Any(text => text.localizationKey == "quests_empty"));
    }

    [Fact]
    public void The_counters_in_the_upper_left_corner_return_when_the_quests_are_closed()
    {
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        Pass(2);
        Assert.Null(App.Scenes.Find<LevelIndicator>());
        Navigator.instance.Pop(quick: false);
        Pass(1);
        Assert.NotNull(App.Scenes.Find<LevelIndicator>());
    }

    /// <summary>The card of the polar bear is far down in the menu.</summary>
    [Fact]
    public void The_hint_of_a_building_goal_scrolls_to_the_buildings_card()
    {
        Ask(JsScriptEngine.instance!.ExecuteRawJsAsync("new Goal('build polarBear').hint().clicked()"));
        Pass(1.5);
        var card = App.Scenes.FindAll<MenuBuildingItemRenderer>().Single(card => card.GetData()?.rules.name == "polarBear").SceneObject;
        Assert.IsType<MenuScreen>(Navigator.instance!.Peek());
        var middle = card.Box.WorldRectangle;
        Assert.InRange((middle.Top + middle.Bottom) / 2, 0, 720);
        Assert.True(card.GetInChildren<TrainingHintListener>()!.hintObjects[0].ActiveInHierarchy);
    }

    /// <summary>The field makes many products, so the row shows the product instead of the field.</summary>
    [Fact]
    public void The_hint_of_a_product_goal_shows_the_product_and_lets_its_factory_glow_for_a_moment()
    {
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        // The JavaScript program runs on another thread, and may need real time to answer.
        PassUntil(() => App.Scenes.FindAll<Picture>().Any(picture => picture.Sprite == Kit.Sprite("algae")));
        Pass(1);
        Click("algae");
        Pass(1);
        Assert.Null(Navigator.instance.Peek());
        var glow = App.Scenes.Find<SelectGlowDecorator>()!;
        Assert.Equal(MapElement.Type.plantProducer, glow.owner.type);
        Pass(5);
        Assert.False(glow.SceneObject.ActiveInHierarchy);
    }

    [Fact]
    public void A_building_glows_for_the_full_time_after_the_player_follows_the_same_hint_again()
    {
        for (var i = 0; i < 2; i++)
        {
            Ask(JsScriptEngine.instance!.ExecuteRawJsAsync("new Goal('serve 1').hint().clicked()"));
            Pass(4);
        }
        var glow = App.Scenes.Find<SelectGlowDecorator>()!;
        Assert.True(glow.SceneObject.ActiveInHierarchy);
        Pass(2);
        Assert.False(glow.SceneObject.ActiveInHierarchy);
    }

    /// <summary>A field that is growing has no screen, so opening the quests does not deselect it by closing its screen.</summary>
    [Fact]
    public void Only_the_building_of_the_hint_glows_even_if_a_growing_field_was_selected()
    {
        var field = (Factory2)Player.buildings.Values.First(building => building.type == MapElement.Type.plantProducer);
        Assert.True(field.Produce(new("carrot")));
        Tap(field);
        Assert.True(field.selected);
        App.Scenes.Find<QuestIndicator>()!.SceneObject.GetInChildren<Button>()!.Click();
        Pass(2);
        Ask(JsScriptEngine.instance!.ExecuteRawJsAsync("new Goal('serve 1').hint().clicked()"));
        Pass(1);
        Assert.Equal(MapElement.Type.order, Assert.Single(App.Scenes.FindAll<SelectGlowDecorator>()).owner.type);
    }

    /// <summary>The program looks for a home that can be upgraded, or for land that is for sale.</summary>
    [Theory]
    [InlineData("upgrade 2", typeof(ResidencyScreen))]
    [InlineData("clear 1", typeof(ObstacleScreen))]
    public void The_hint_of_a_goal_moves_the_camera_to_a_place_where_the_player_can_reach_the_goal(string goal, Type page)
    {
        Ask(JsScriptEngine.instance!.ExecuteRawJsAsync($"new Goal('{goal}').hint().clicked()"));
        Pass(5);
        Touch(new Vector2(WindowSize.Width, WindowSize.Height) / 2);
        Pass(1);
        var found = Assert.IsAssignableFrom<MapElementScreen>(Navigator.instance!.Peek());
        Assert.IsType(page, found);
        Assert.False(found.building is { isMaxedLevel: true } or { locked: true });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_tournament_is_won_in_time_or_expires(bool isWon)
    {
        var id = Shown()[0];
        Assert.Equal((id, Quest.QuestState.Locked), (Ask(Quests.getCafebazaarInitialQuestId()), StateOf(id)));
        var hub = BazaarGameHub.instance!.gameHub;
        BazaarGameHub.instance.gameHub = new RefusingHub();
        Ask(Quests.UnlockQuest(id));
        Assert.Equal(Quest.QuestState.Locked, StateOf(id));
        BazaarGameHub.instance.gameHub = hub;
        Navigator.instance!.Push(Navigator.ScreenType.quest);
        Pass(1); // Waits until the page has stopped.
        PassUntil(() => App.Scenes.FindAll<TextLocalization>().Any(text => text.localizationKey == "quest_unlock_button"));
        Click("quest_unlock_button");
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(1);
        Click("tournament_start_button");
        Pass(1);
        Assert.Equal((Quest.QuestState.InProgress, ""), (StateOf(id), Ask(Quests.getCafebazaarInitialQuestId())));
        Do("OnCompleteOrder", 9);
        Pass(1);

        StartGame();
        Assert.Equal((0.9, Quest.QuestState.InProgress), (Ask(Find(id).GetProgress()), StateOf(id)));
        var gems = Player.pearl;
        if (isWon)
        {
            Do("OnCompleteOrder", 1);
            Pass(1);
            var before = PlaceInTournaments;
            Ask(Quests.QuestRewardCollect(id, default));
            Pass(1);
            Assert.Equal(gems + 15, Player.pearl);
            PassUntil(() => PlaceInTournaments != before);
            var after = PlaceInTournaments;
            StartGame();
            Assert.Equal(after, PlaceInTournaments);
        }
        else
        {
            Pass(24 * 60 * 60, 3600);
            Pass(3);
            Assert.Equal(Quest.QuestState.Expired, StateOf(id));
            Do("OnCompleteOrder", 1);
            Pass(1);
            StartGame();
            Assert.Single(Server.Accounts[0].Data.Inbox!, letter => letter.Body == "inbox_tournament_lost");
        }
        // The match was started before a restart, but its score still reaches the store's tournament service.
        Assert.EndsWith(isWon ? "=1" : "=0", Assert.Single(Ask(BazaarGameHub.instance!.GetLastTournamentRanking()).Entries!));
        var next = Shown()[^1];
        Assert.Equal(int.Parse(id.Split('_')[1]) + 1, int.Parse(next.Split('_')[1]));
        var following = (TimedQuest)Find(next);
        Assert.False(Ask(following.GetCanBeUnlocked())); // The next tournament cannot be started before its week.
        Ask(Quests.UnlockQuest(next));
        Assert.Equal("quest_can_not_unlock", Alert);
        Assert.InRange(Ask(following.GetMinUnlockTime()) - Clock.GetUtcNow(), TimeSpan.Zero, TimeSpan.FromDays(7));
        StartGame();
        Assert.Equal(next, Shown()[^1]);
    }

    /// <summary>The player returns a little too early each time, and then at the right time or most of a day later.</summary>
    [Fact]
    public void Daily_presents_improve_each_day_until_the_player_misses_one()
    {
        var owned = Owned();
        for (var day = 1; day <= 8; day++)
        {
            ComeBack(23.9);
            Assert.Equal(owned, Owned());
            ComeBack(day % 2 == 1 ? 0.2 : 20); // The player receives the present even if the popup is only closed.
            Assert.Equal((day - 1) % 7 + 1, Player.dailyRewardIteration);
            Assert.NotEqual(owned, owned = Owned());
        }
        ComeBack(72);
        Assert.Equal(1, Player.dailyRewardIteration);
    }

    [Fact]
    public void A_reached_achievement_is_announced_and_its_reward_can_be_collected_once()
    {
        var data = AchievementLoader.instance!.achievementsDataList[AchievementData.Type.achievement_order];
        Do("OnCompleteOrder", 19);
        Pass(1);
        Assert.Equal((19, false, null), (data.progress, data.isCollectable, ToastManager.instance!.liveToast));
        Do("OnCompleteOrder", 1);
        Pass(1);
        Assert.True(data.isCollectable);
        Click(Assert.IsType<AchievementToast>(ToastManager.instance.liveToast).SceneObject);
        Assert.IsType<AchievementPopup>(Assert.Single(PopupManager.instance!.openPopups));

        var income = ProfileKeyValueManager.instance.totalGoldIncome;
        Achievements.CountIncome(Account, 1200); // The server already counts the coins for a new level, which the player has not seen yet.
        // Changing one setting makes the server return all settings with its own values.
        ProfileKeyValueManager.instance.updateKey("sound.MusicStatus", "1");
        Pass(2);
        Assert.Equal((20, income), (ProfileKeyValueManager.instance.totalDeliveredOrders, ProfileKeyValueManager.instance.totalGoldIncome));

        StartGame();
        var popup = PopupManager.instance!.Add(PopupManager.PopupType.achievement);
        Pass(2);
        var gems = Player.pearl;
        // The hall of fame has a balloon as long as any achievement has a reward.
        foreach (var other in AchievementLoader.instance!.achievementsDataList.Values)
            if (other.type != AchievementData.Type.achievement_order)
                other.collectedRewards = 100;
        var hall = SceneManager.instance!.mapElements.GetAll(MapElement.Type.achievementBuilding)[0].SceneObject;
        Assert.NotNull(hall.GetInChildren<ProductBalloonRenderer>());
        var list = popup.SceneObject.GetInChildren<ListUI>()!;
        var row = (AchievementItemRenderer)list.GetRenderer((int)AchievementData.Type.achievement_order)!;
        Assert.NotEmpty(row.SceneObject.GetAllInChildren<RewardItemRenderer>());
        row.CollectButtonPushed();
        Pass(1);
        Assert.Equal((gems + 3, null), (Player.pearl, hall.GetInChildren<ProductBalloonRenderer>()));
        Assert.Contains("OnAchievementRewardCollect type=achievement_order phase=1", SentEvents);

        StartGame();
        data = AchievementLoader.instance!.achievementsDataList[AchievementData.Type.achievement_order];
        Assert.Equal((20, 1, gems + 3), (data.progress, data.collectedRewards, Player.pearl));
    }

    [Fact]
    public void A_visitor_sees_the_achievements_of_the_citys_owner()
    {
        VisitCity("Sahar");
        Pass(2);
        Assert.Empty(Shown());
        var popup = PopupManager.instance!.Add(PopupManager.PopupType.achievement);
        Pass(2);
        Assert.NotEmpty(popup.SceneObject.GetAllInChildren<MapVisitAchievementItemRenderer>());
        Assert.Empty(popup.SceneObject.GetAllInChildren<AchievementItemRenderer>());
        Assert.Equal(2, popup.SceneObject.GetAllInChildren<Picture>().Count(star => star.Sprite == Kit.Sprite("AchievementStar")
            && star.SceneObject.GetInParents<MapVisitAchievementItemRenderer>(
                )!.placeHolder!.index == (int)AchievementData.Type.achievement_plant));
    }

    static string? PlaceInTournaments => Shown<LumbrinRankIndicator>();

    /// <summary>The highest button on the page with which the player can collect a reward, or null if there is none.</summary>
    static SceneObject? RewardButton => App.Scenes.FindAll<Picture>().Where(picture => picture.Sprite == Kit.Sprite("button-green"))
        .MaxBy(picture => picture.Transform.Position.Y)?.SceneObject;

    static (int, int, int, int) Owned() =>
        (Player.money, Player.pearl, Player.storage.Count(Resource.Type.brick), Player.storage.Count(Resource.Type.hammer));

    /// <summary>Restarts the game after the given number of hours.</summary>
    void ComeBack(double hours)
    {
        Clock.Advance(TimeSpan.FromHours(hours));
        StartGame();
    }

    List<string> Shown() => Ask(Quests.GetAllQuestIdsToShow());

    Quest Find(string id) => Ask(Quests.GetQuest(id));

    Quest.QuestState StateOf(string id) => Ask(Find(id).GetState());

    sealed class RefusingHub : IGameHub
    {
        static readonly Task<IGameHub.Result> no = Task.FromResult(new IGameHub.Result(IGameHub.Status.Disconnected));

        public string Version => "";
        public Task<IGameHub.Result> Connect(bool showPrompts) => no;
        public Task<IGameHub.Result> StartTournamentMatch(string tournamentId, string metadata) => no;
        public Task<IGameHub.Result> EndTournamentMatch(string sessionId, float score) => no;
        public Task<IGameHub.Result> ShowLastTournamentRanking() => no;
        public Task<IGameHub.Result> GetLastTournamentRanking() => no;
        public Task<IGameHub.Result> GetTournaments() => no;
    }
}
