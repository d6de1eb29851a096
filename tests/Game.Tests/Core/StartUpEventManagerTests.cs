/*
 * Checks which popups open by themselves after the game has loaded or the player has reached a
 * level. Each test describes its training events and hands them to StartPlaying, which installs
 * them while the game is loading and returns once the loader is gone. The test then advances the
 * clock with Pass, or raises the end of a level-up, and inspects Popups. Saved preferences and the
 * server's reply must be prepared before StartPlaying, but player values such as the level are
 * changed after it, because it sets them itself.
 */
using Pellorin.LocalServer;
using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Core;

public class StartUpEventManagerTests : SessionTest
{
    static List<BasePopup> Popups => PopupManager.instance!.openPopups;

    /// <summary>
    /// The events replace the training data between the two loading states, so they are in place
    /// before loaderKilled is reached. Level 4 and a last collection at Unix time 0 make the daily
    /// reward due unless a test changes them afterwards.
    /// </summary>
    void StartPlaying(params TrainingEvent[] events)
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaded);
        TrainingManager.instance!.trainingData = new() { events = events };
        Player.instance!.level = 4;
        Player.instance.dailyRewardLastCollected = 0;
        PassUntil(() => Controller.loadingState == loaderKilled);
    }

    static TrainingEvent EachRun(string key, int priority) => new() { type = "each_runs", key = key, priorityValue = priority };

    /// <summary>
    /// An event is left out if its priority is not between 1 and the number of events. Events with the same priority keep their order.
    /// </summary>
    [Theory]
    [InlineData(2, 1, true)]
    [InlineData(1, 1, false)] // "something_else" comes first. It is unknown, so the queue stops there.
    [InlineData(1, 0, false)]
    [InlineData(1, 3, false)]
    public void Startup_events_open_in_the_order_of_their_priority(int other, int reward, bool isShown)
    {
        // With two events, priorities 2 and 1 put the daily reward first, so it opens. Priorities
        // 0 and 3 lie outside 1 to 2 and drop it.
        StartPlaying(EachRun("something_else", other), EachRun("daily_reward", reward));
        // The first popup must not open within 0.9 seconds after loading, but must be there after
        // 3.4.
        Pass(0.9);
        Assert.Empty(Popups);
        Pass(2.5);
        Assert.Equal(isShown, Popups.Count == 1);
    }

    [Theory]
    [InlineData(4, 25, true)]
    [InlineData(3, 25, false)]
    [InlineData(4, 23, false)]
    public void From_level_four_the_daily_reward_opens_a_day_after_the_last_one(int level, int hoursSinceLast, bool isShown)
    {
        // The level and the collection time are set after this call, which would overwrite them.
        // 25 hours are 90000 seconds, more than the 86400 of a day, and 23 hours are 82800.
        StartPlaying(EachRun("daily_reward", 1));
        Player.instance!.level = level;
        Player.instance.dailyRewardLastCollected = (int)Clock.GetUtcNow().ToUnixTimeSeconds() - hoursSinceLast * 3600;
        Pass(3.5);
        Assert.Equal(isShown ? [PopupManager.PopupType.dailyReward] : [], Popups.Select(popup => popup.type));
    }

    [Fact]
    public void Without_a_new_daily_reward_the_next_startup_event_follows()
    {
        // Six earlier runs make this launch the seventh, which is the one that numRunsList names.
        App.Preferences.SetNumber("numberOfRuns", 6);
        StartPlaying(
            EachRun("daily_reward", 1),
            EachRun("notification_and_events_check", 2),
            new TrainingEvent { type = "num_runs", key = "insert_email", numRunsList = [7] });
        // A reward collected just now is not due, and no friend has been invited, so the first two
        // events pass without a popup. The email question has no priority here and still gets its
        // turn after them.
        Player.instance!.dailyRewardLastCollected = (int)Clock.GetUtcNow().ToUnixTimeSeconds();
        Pass(6);
        Assert.Equal("popup_notify_email_message", Assert.Single(Popups).bundle!["message"]);
    }

    /// <summary>
    /// An invited friend has reached the first steps of the game. Each step brings the player a reward, and the player has collected some
    /// of these rewards.
    /// </summary>
    [Theory]
    [InlineData(2, 0, "popup_notify_collect_invitation_reward_message")]
    [InlineData(2, 1, "popup_notify_collect_progression_invitation_reward_message")]
    [InlineData(2, 2, "popup_notify_email_message")]
    public void An_uncollected_invitation_reward_is_announced_before_the_events_of_this_launch(int opened, int collected, string message)
    {
        // With two steps reached, 0 collected announces the invitation reward and 1 collected the
        // progression reward. With 2 collected nothing is left to announce, and the email question
        // opens instead.
        AddInvitedPlayer(opened, collected);
        StartPlaying(
            EachRun("notification_and_events_check", 1),
            new TrainingEvent { type = "num_runs", key = "insert_email", numRunsList = [3, 7] });
        Pass(3.5);
        Assert.Empty(Popups); // The reply with the list of friends has not arrived yet.
        Pass(2);
        Assert.Equal(message, Assert.Single(Popups).bundle!["message"]);
    }

    /// <summary>Each visit to another city starts a new session, which must not announce the reward again.</summary>
    [Fact]
    public void An_invitation_reward_is_announced_only_once_per_launch()
    {
        AddInvitedPlayer(opened: 2, collected: 0);
        StartPlaying(EachRun("notification_and_events_check", 1));
        Pass(5.5);
        Assert.Single(Popups);
        // The second manager stands for the next session. It gets the same 5.5 seconds in which
        // the first one opened its popup, and that popup is closed so that only a new one could
        // fill the list.
        _ = new StartUpEventManager(TrainingManager.instance!);
        ((BaseConfirmPopup)Popups[0]).CallCancelEvent();
        Popups[0].Close();
        Pass(5.5);
        Assert.Empty(Popups);
    }

    /// <summary>
    /// Must run before StartPlaying, so that the run count and the reply are ready when the game
    /// asks for them. The delay of 4.8 seconds lies between the two moments at which the
    /// announcement test looks, 3.5 and 5.5 seconds.
    /// </summary>
    void AddInvitedPlayer(int opened, int collected)
    {
        App.Preferences.SetNumber("numberOfRuns", 6);
        Rules.Instance("club").Set("tileX", 1).Set("tileY", 1);
        Account.Player.Supports.Add(new(1, (int)MapElement.Type.club, 0, 64, 44) { Level = 1 });
        var invitee = new InvitedPlayerRecord { Name = "Bina", InvitedPlayerPhase = opened, InvitationRewardCollectPhase = collected };
        Server.Paths["relation/getAllFriends"] = _ =>
            new Reply(new FriendListData { FriendPlayers = [], InvitedPlayers = [invitee] }) { After = TimeSpan.FromSeconds(4.8) };
    }

    [Theory]
    [InlineData(5, false, true)]
    [InlineData(5, true, false)]
    [InlineData(4, false, false)]
    public void Reaching_a_level_asks_unverified_players_for_their_email_address(int level, bool isVerified, bool isAsked)
    {
        StartPlaying(new TrainingEvent { type = "on_levelup", key = "insert_email", onLevelUp = [5] });
        Player.instance!.level = level;
        UserManager.instance!.loadedData.Verified = isVerified;
        // The question opens during this call, so no frame has to pass before the check.
        TrainingManager.instance!.RaiseLevelupEnds();
        Assert.Equal(isAsked, Popups.Count == 1);
        if (!isAsked)
            return;
        ((BaseConfirmPopup)Popups[0]).CallAcceptEvent(null);
        Assert.Equal(PopupManager.PopupType.userPass, Popups[^1].type);
    }

    /// <summary>Both questions use the same popup.</summary>
    [Fact]
    public void Two_questions_for_the_same_level_are_asked_one_after_the_other()
    {
        // Both events name level 4, which StartPlaying has already set.
        StartPlaying(new() { type = "on_levelup", key = "insert_email", onLevelUp = [4] },
            new() { type = "on_levelup", key = "invite_friends", onLevelUp = [4] });
        SceneManager.instance!.mapElements.Add(new Club { type = MapElement.Type.club, level = 1 });
        TrainingManager.instance!.RaiseLevelupEnds();
        Assert.Equal("popup_notify_email_title", Assert.Single(Popups).bundle!["title"]);
        ((BaseConfirmPopup)Popups[0]).CallCancelEvent();
        // The second question waits until the first popup is closed, and then needs some frames to
        // open.
        Popups[0].Close();
        Pass(1);
        Assert.Equal("popup_notify_invitation_title", Assert.Single(Popups).bundle!["title"]);
    }
}
