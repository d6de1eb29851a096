namespace Pellorin.PlatformServices;

/// <summary>Shows reminders to the player as system notifications while the game is minimized.</summary>
/// <remarks>Reminders are lost when the game is closed, because no part of the game is left that could show them.</remarks>
public static class LocalNotificationManager
{
    /// <summary>A reminder that is shown to the player while the game is minimized.</summary>
    /// <param name="Delay">The delay in seconds between scheduling and showing the reminder.</param>
    /// <param name="Expiry">The time in seconds after which a late reminder is no longer shown.</param>
    public sealed record Notification(string Message, long Delay, string Title, long Expiry, bool SoundOn);

    static readonly TimeSpan longestWait = TimeSpan.FromMinutes(1);

    static readonly List<(Notification Notification, ITimer Timer)> scheduled = [];

    static LocalNotificationManager() => App.Starting += Drop;

    public static IEnumerable<Notification> Scheduled => scheduled.Select(entry => entry.Notification);

    public static void Init()
    {
        CancelAllLocalNotifications();
        ClearLocalNotifications();
    }

    /// <summary>
    /// Schedules a reminder that appears after <paramref name="delayTime"/> seconds if the game is minimized then. It is dropped if it
    /// would be <paramref name="expireTime"/> seconds late.
    /// </summary>
    /// <param name="title">The title, or an empty string for the name of the game.</param>
    public static void ScheduleLocalNotification(string message, long delayTime, string title, long expireTime, bool soundOn)
    {
        if (title == "")
            title = Localization.instance!.GetString("app_name");
        Qeltlogger.LogInfoFormat(" A local notification with title : {0} and delayTime : {1}", title, delayTime);
        var (device, clock) = (App.Platform.Device, App.Clock);
        var due = clock.GetUtcNow().AddSeconds(Math.Max(0, delayTime));
        // The game's own delays need frames, which a minimized window may not have. So the reminder uses a timer of the system.
        ITimer timer = null!;
        timer = clock.CreateTimer(_ => Look(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        Look();
        scheduled.Add((new(message, delayTime, title, expireTime, soundOn), timer));

        // Timers stand still while the computer sleeps, so the time that is left is checked at least once a minute.
        void Look()
        {
            var left = due - clock.GetUtcNow();
            if (left > TimeSpan.Zero)
                timer.Change(left < longestWait ? left : longestWait, Timeout.InfiniteTimeSpan);
            else if (-left.TotalSeconds < expireTime)
                Show(device, title, message);
        }
    }

    public static void CancelAllLocalNotifications()
    {
        Drop();
        GameManager.instance?.ResetNotificationSettings();
        Qeltlogger.Log("All Notifications Canceled ...");
    }

    /// <summary>Does nothing, because players close visible reminders by themselves on a computer.</summary>
    public static void ClearLocalNotifications() => Qeltlogger.LogInfo("All fired notifications now cleared ... ");

    static void Drop()
    {
        scheduled.ForEach(entry => entry.Timer.Dispose());
        scheduled.Clear();
    }

    static void Show(IDevice device, string title, string message)
    {
        if (App.IsPaused)
            device.Notify(title, message);
    }
}
