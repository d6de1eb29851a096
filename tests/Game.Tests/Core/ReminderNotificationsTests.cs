/*
 * Checks which local notifications the game plans when the player leaves it, and for what time.
 * StartPlaying sets the rules for the time ranges and starts a session, then each test places Site
 * objects or sets the time of the last reward. Pausing, quitting or a direct call fills the static
 * list LocalNotificationManager.Scheduled, which Planned filters by message.
 */
using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Core;

public class ReminderNotificationsTests : SessionTest
{
    /// <summary>
    /// Delays of notifications and countdowns are in seconds, whereas the rules below give minutes.
    /// </summary>
    const int Minute = 60, Hour = 3600;

    /// <summary>
    /// A building whose construction ends after the given number of seconds. The countdown starts
    /// on creation, so a Site is made just before the pause.
    /// </summary>
    sealed class Site : Building
    {
        public Site(int seconds)
        {
            state = State.underConstruction;
            StartCountdown(seconds, null, autoStop: true);
        }
    }

    void StartPlaying()
    {
        // The ranges end after 30 minutes, 10 hours and 50 hours. The rules must be set before
        // StartGame, which writes them for the server and adds shipped rules only for names that
        // are still free.
        foreach (var (slot, minutes) in (ReadOnlySpan<(string, int)>)[("near", 30), ("medium", 600), ("far", 3000)])
            Rules.Formula(slot + "_slot_notification_time", Return(minutes));
        // Switches off the general reminders, which these tests do not examine.
        foreach (var kind in (string[])["short", "medium", "long"])
            Rules.Formula(kind + "_term_reminder_notifications_enabled", Return(0));
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        Player.instance!.level = 4; // The player gets daily presents from level 4.
    }

    static IEnumerable<LocalNotificationManager.Notification> Planned(string text) =>
        LocalNotificationManager.Scheduled.Where(notification => notification.Message == text);

    [Fact]
    public void Leaving_the_game_plans_one_building_reminder_for_each_of_three_time_ranges()
    {
        StartPlaying();
        // Two buildings fall into each of the first two ranges, and the one that is ready first
        // wins: 10 minutes, not 20, and 2 hours, not 3. The building at 20 hours is alone in its
        // range, and 100 hours lies beyond all of them.
        int[] seconds = [10 * Minute, 20 * Minute, 2 * Hour, 3 * Hour, 20 * Hour, 100 * Hour];
        foreach (var (i, delay) in seconds.Index())
            Player.instance!.buildings[i] = new Site(delay);
        GameManager.instance!.OnAppPause(true);
        Assert.Equal([10 * Minute, 2 * Hour, 20 * Hour], Planned("notification_factory").Select(notification => notification.Delay));

        // Returning must clear the plan. Otherwise the second pause would add three more reminders
        // to the first three.
        GameManager.instance.OnAppPause(false);
        Assert.Empty(LocalNotificationManager.Scheduled);
        GameManager.instance.OnAppPause(true);
        Assert.Equal(3, Planned("notification_factory").Count());
    }

    /// <summary>The buildings of a visited city must cause no reminders.</summary>
    [Fact]
    public void Visiting_another_city_keeps_the_reminders_of_the_players_city()
    {
        StartPlaying();
        Player.instance!.buildings[1] = new Site(10 * Minute);
        var home = Controller;
        GameManager.instance!.VisitMap("Sahar", flushEvents: false);
        PassUntil(() => home.IsDestroyed && AppController.instance is { loadingState: loaderKilled });
        // A different delay from the one at home, so the result shows which city a reminder came
        // from: 10 minutes for home, 20 for the visited one.
        Player.instance!.buildings[1] = new Site(20 * Minute);
        GameManager.instance!.OnAppPause(true);
        GameManager.instance.OnAppPause(false);
        GameManager.instance.ForceExit();
        GameManager.instance.OnAppQuit();
        Assert.Equal(10 * Minute, Assert.Single(Planned("notification_factory")).Delay);
        Assert.Single(Planned("notification_daily_reward"));
    }

    [Fact]
    public void Pausing_and_then_quitting_plans_each_reminder_only_once()
    {
        StartPlaying();
        Player.instance!.buildings[1] = new Site(10 * Minute);
        // Both the pause and the quitting can plan reminders, so the later one must not add to the
        // earlier.
        GameManager.instance!.OnAppPause(true);
        GameManager.instance.ForceExit();
        GameManager.instance.OnAppQuit();
        Assert.Single(Planned("notification_factory"));
        Assert.Single(Planned("notification_daily_reward"));
    }

    /// <summary>These tests start at noon.</summary>
    [Theory]
    [InlineData(1, 23 * Hour, 21 * Hour, 44 * Hour)]
    [InlineData(30, 3 * Hour, 12 * Hour, 15 * Hour)]
    [InlineData(50, 3 * Hour, 60 * 24 * Hour, null)]
    public void Reminders_come_when_the_daily_reward_is_ready_and_before_its_chain_breaks(int hoursSinceLast, int due, int expiry,
        int? chainBreaks)
    {
        StartPlaying();
        // The reward is ready 24 hours after the last one: collected 1 hour ago, it is due in 23.
        // If it has long been ready, as after 30 or 50 hours, the reminder comes in 3 hours.
        Player.instance!.dailyRewardLastCollected = (int)Clock.GetUtcNow().ToUnixTimeSeconds() - hoursSinceLast * Hour;
        GameManager.instance!.ScheduleLocalNotifications();
        var reward = Assert.Single(Planned("notification_daily_reward"));
        // The expiry counts from the reminder, not from now. In the first row 23 + 21 hours give
        // 44, just when the warning about the chain takes over.
        Assert.Equal((due, expiry, true), (reward.Delay, reward.Expiry, reward.SoundOn));
        var warning = Planned("notification_breakchain_daily_reward").SingleOrDefault();
        // The warning comes 45 hours after the last reward: 44 hours from now if that was 1 hour
        // ago, 15 if it was 30. After 50 hours it is too late, and none is planned.
        Assert.Equal(chainBreaks, warning?.Delay);
        // This warning is due at three in the morning, so it makes no sound.
        Assert.Equal(chainBreaks == 15 * Hour, warning is { SoundOn: false });
    }
}
