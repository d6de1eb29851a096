/*
 * Raises the player's experience in a simulated game and checks what follows: the level popup, the
 * money, newly unlocked buttons, the messages that come after the popup, and its tooltips. Some
 * tests change Player.xp in the running game, while others write Account.Level and Account.Xp
 * first and then call StartGame, so that the game begins at the chosen level. Time moves on
 * through Pass and PassUntil, so the waits between steps are part of what is tested. The expected
 * amounts come from the game's own data, through helpers that switch the player's level during a
 * query.
 */
namespace Pellorin.EndToEnd;

/// <summary>Tests how the game celebrates and rewards a new level.</summary>
public sealed class LevelUpTests : GameplayTest
{
    [Fact]
    public void Two_levels_gained_at_once_are_celebrated_in_turn_and_rewarded_once()
    {
        var (level, money) = (Player.level, Player.money);
        // The reward is looked up at the level that is completed, not at the one that is reached.
        // A player who goes from 5 to 7 gets the rewards of 5 and 6, hence the range of two that
        // starts at the current level.
        var presents = Enumerable.Range(level, 2).Sum(passed => RewardOf(passed));
        // This is the limit of the level after the current one, so a single assignment completes
        // two levels.
        var enough = MaxXpOf(level + 1);

        Player.xp = enough;
        Player.xp = enough + 1; // Reports the level-up a second time before the player's level has changed.

        // Both levels are already earned here, yet the level must rise by one per round, with one
        // popup at a time. The second popup may appear only after the first one is closed.
        for (var next = level + 1; next <= level + 2; next++)
        {
            Pass(2);
            Assert.Equal(next, Player.level);
            var popup = Assert.IsType<LevelupPopup>(Assert.Single(PopupManager.instance!.openPopups));
            var ok = popup.SceneObject.GetAllInChildren<Button>().Single(button => button.SceneObject.Name == "Button");
            // The position is noted before the click, because the comparison a tenth of a second
            // later checks that the button has not moved sideways.
            var place = ok.SceneObject.Box.WorldRectangle.Middle.X;
            ok.Click();
            // The second click must change nothing. If it counted, the next popup could be skipped
            // or a reward paid twice, and the checks of level and money would fail.
            ok.Click();
            Pass(0.1);
            Assert.Equal(place, ok.SceneObject.Box.WorldRectangle.Middle.X, tolerance: 0.1);
            Pass(1.9);
        }
        // This leaves time for a surplus third popup, which the repeated report above could cause.
        Pass(3);
        Assert.Empty(PopupManager.instance!.openPopups);
        Assert.Equal((level + 2, money + presents), (Player.level, Player.money));
    }

    [Fact]
    public void A_building_whose_opening_completes_a_level_opens_and_the_reward_is_paid_once()
    {
        var house = Build(MapElement.Type.rabbit);
        // One second more than the remaining time completes the construction. The building then
        // stays in the opening state until it is tapped.
        Pass(house.constructionRemainingTime + 1, 0.25);
        Assert.Equal(Building.State.opening, house.state);
        // The player and the account get the same value, one point below the limit. Any experience
        // from the opening then completes the level, and the two sides can be compared at the end.
        Account.Xp = Player.xp = Player.maxXp - 1;
        var (level, money) = (Player.level, Player.money);

        Tap(house);
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(1);
        Assert.IsType<LevelupPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Click("ok_button");
        Pass(30);

        Assert.Equal((Building.State.normal, 1), (house.state, house.level));
        Assert.Equal((level + 1, money + RewardOf(level)), (Player.level, Player.money));
        // The account must agree with what the player sees, so a reward that is booked on one side
        // only would be noticed here.
        Assert.Equal((Player.level, Player.money, Player.xp), (Account.Level, Account.Money, Account.Xp));
    }

    [Fact]
    public void The_second_level_brings_the_button_that_opens_the_quests()
    {
        (Account.Level, Account.Xp) = (1, 1); // Without any experience, the game would hide all buttons at first.
        StartGame();
        Assert.Null(App.Scenes.Find<QuestIndicator>());
        Player.xp = Player.maxXp;
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(2);
        Click("ok_button");
        Pass(5);
        Click("quest");
        Screen<QuestScreen>();
    }

    [Fact]
    public void A_new_level_brings_the_request_for_a_rating_and_the_answer_is_saved()
    {
        (Account.Level, Account.Xp) = (15, MaxXpOf(15) - 1);
        StartGame();
        // The account was set one point below the limit of level 15, so a single point completes
        // it.
        Player.xp++;
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Pass(2);
        Click("ok_button");
        Pass(1);
        Assert.Equal(PopupManager.PopupType.rateUsConfirm, Assert.Single(PopupManager.instance!.openPopups).type);
        Click("yes_button");
        Assert.Single(Device.OpenedLinks);
        Pass(10);
        // The restart makes the check depend on the saved answer and not on what the running game
        // remembers.
        StartGame();
        Assert.Equal(1, ProfileKeyValueManager.instance.rateUsDone);
    }

    [Fact]
    public void Flying_rewards_reach_their_counters_before_the_level_popup_opens()
    {
        GUIAnimator.Reward(Resource.Type.brick, 2, default, 1, 0.5f);
        Player.xp = Player.maxXp;
        // The wait ends as soon as a popup is open, so the next line checks that very moment: no
        // reward may still be flying.
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Assert.Null(App.Scenes.Find<RewardItem>());
    }

    [Fact]
    public void A_message_that_appears_only_once_waits_for_the_level_popup_to_close()
    {
        GUIAnimator.AchieveOneByOne(Resource.Type.carrot, 4, default, 1.5f);
        Player.xp = Player.maxXp;
        // The alert is requested while the level-up is pending. It must neither replace the level
        // popup nor get lost, but follow once that is closed.
        GUIUtils.ShowStorageOverFlowAlert();
        Pass(5);
        Assert.IsType<LevelupPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Click("ok_button");
        Pass(2);
        Assert.IsType<SimpleMentorPopup>(Assert.Single(PopupManager.instance.openPopups));
    }

    /// <summary>
    /// During the celebration the game ignores the release of the pointer, so a product that is picked up now would stay at the pointer.
    /// </summary>
    [Theory]
    [InlineData(MapElement.Type.plantProducer)]
    [InlineData(MapElement.Type.ecosystem)]
    public void No_product_can_be_picked_up_while_a_new_level_is_celebrated(MapElement.Type kind)
    {
        Tap(SceneManager.instance!.mapElements.GetAll(kind)[0]);
        PopupManager.instance!.RemoveAll(); // Closes the popup that explains how to use a laboratory.
        Pass(1);
        Player.xp = Player.maxXp;
        // A tenth of a second is enough for the celebration to begin, and the product row is
        // touched right then.
        Pass(0.1);
        // The two row types cover the two cases of this theory, the field and the laboratory.
        var row = App.Scenes.FindAll<BaseItemRenderer>()
            .First(row => row is FactoryAvailabledSingleItemRenderer or FactoryAvailabledQueueItemRenderer);
        Touch(row.SceneObject.Box.WorldRectangle.Middle);
        Assert.Empty(App.Scenes.FindAll<BaseProductDraggable>());
        Assert.False(CameraPan.instance!.lockForProductDrag);
    }

    /// <summary>For example, the Back key closes the popup without a click on its button.</summary>
    [Fact]
    public void The_level_reward_is_paid_however_the_popup_is_closed()
    {
        var (level, money) = (Player.level, Player.money);
        Player.xp = Player.maxXp;
        Pass(2);
        PopupManager.instance!.RemoveLast();
        Pass(4);
        // The last value checks that the game accepts input again after the popup has gone without
        // a click.
        Assert.Equal((level + 1, money + RewardOf(level), false), (Player.level, Player.money, InputManager.disableForTutorial));
        Assert.Equal(Kit.Number(level + 1), Shown<LevelIndicator>());
    }

    /// <summary>
    /// The tooltip names the building that makes the product. It must not lead the player to that building while the popup is open.
    /// </summary>
    [Fact]
    public void Tooltips_in_the_level_popup_explain_what_the_level_brings()
    {
        // The level is set directly and the popup is added by hand, so no experience is needed to
        // see it.
        Player.level = 2;
        PopupManager.instance!.Add(PopupManager.PopupType.levelup);
        Pass(2);
        Click(App.Scenes.FindAll<LevelupProductItemRenderer>().First(row => row.product != null).SceneObject);
        var card = Assert.IsType<ResourceTooltip>(ToolTipManager.instance!.toolTip);
        // Both ways to the building are called directly. Afterwards the popup must still be open
        // and no screen may have been pushed.
        card.OnBuildingClicked();
        card.ViewBuildingInMap();
        Pass(1);
        Assert.IsType<LevelupPopup>(Assert.Single(PopupManager.instance.openPopups));
        Assert.False(Navigator.instance!.IsAnyScreenOpen());
        card.RemoveMe();
        Pass(0.5);
        Click(App.Scenes.FindAll<LevelupBuildingItemRenderer>()
            .First(row => row is { dataInfo: not null, newBadge: not null }).SceneObject);
        Assert.IsType<BuildingTooltip>(ToolTipManager.instance.toolTip);
    }

    /// <summary>The experience bar is animated at the first of these levels, and changes without an animation at the second.</summary>
    [Theory, InlineData(6), InlineData(12)]
    public void The_experience_bar_grows_when_the_player_gains_experience(int level)
    {
        (Account.Level, Account.Xp) = (level, MaxXpOf(level - 1));
        StartGame();
        var bar = App.Scenes.Find<LevelIndicator>()!.SceneObject.Find("Bar/Fill")!.Box;
        // The account starts with the limit of the previous level, which is where the current
        // level begins, so the bar is empty.
        Assert.Equal(0, bar.AnchorMax.X);
        // If a level runs from 100 to 300, half of it is 100, and the bar must end near 0.5. The
        // tolerance also covers the rounding of an odd span.
        var half = (Player.maxXp - Player.minXp) / 2;
        Player.xp += half;
        GUIAnimator.AchieveOneByOne(Resource.Type.xp, half, default, duration: 1.5f);
        Pass(5);
        Assert.Equal(0.5f, bar.AnchorMax.X, tolerance: 0.05f);
    }

    /// <summary>Some levels bring nothing new, and the last level has no next one.</summary>
    /// <param name="lists">The number of visible lists in the popup, or null if no popup opens.</param>
    [Theory]
    [InlineData(12, 2)]
    [InlineData(58, 0)]
    [InlineData(60, null)]
    public void A_click_on_the_level_star_shows_what_the_next_level_brings(int level, int? lists)
    {
        (Account.Level, Account.Xp) = (level, MaxXpOf(level - 1) + 1);
        StartGame();
        Click(App.Scenes.Find<LevelIndicator>()!.SceneObject);
        // The null-conditional access keeps two cases apart: null means that no popup opened,
        // while 0 means that it opened without a visible list.
        Assert.Equal(lists, App.Scenes.Find<NextLevelInfoPopup>()?.SceneObject.GetAllInChildren<ListUI>().Count(list => list.IsActive));
    }

    /// <summary>
    /// Evaluates the game's reward script as if the player had the given level, and adds up the
    /// money entries. Other rewards are left out, and the result is 0 if there is no money.
    /// </summary>
    static int RewardOf(int level) => AtLevel(level, () =>
        new Requirements(Scripting.ScriptEngine.instance!.GetVariable("@levelUpRewards", new("player")).AsMap!)
            .Where(reward => reward.name == "money").Sum(reward => reward.count));

    /// <summary>
    /// The experience that completes the level. It is also where the next level starts, which is
    /// why tests pass level - 1 to begin a level.
    /// </summary>
    static int MaxXpOf(int level) => AtLevel(level, () => Player.maxXp);

    /// <summary>
    /// Asks a question at another level and then restores the player's own. The question must be
    /// answered completely inside the call, as Sum does, because a lazy query would run after the
    /// level has been restored.
    /// </summary>
    static int AtLevel(int level, Func<int> ask)
    {
        var now = Player.level;
        Player.level = level;
        var answer = ask();
        Player.level = now;
        return answer;
    }
}
