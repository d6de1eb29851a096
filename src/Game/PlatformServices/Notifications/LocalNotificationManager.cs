namespace Pellorin.PlatformServices;

/// <summary>
/// Reminders that the system shows while the game is minimised. They end with the process: after that nothing of the game runs that
/// could show them.
/// </summary>
public static class LocalNotificationManager
{
    /// <param name="Delay">Seconds from now.</param>
    /// <param name="Expiry">Seconds after which the reminder is worth nothing.</param>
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

    /// <param name="title">Empty for the game's name.</param>
    public static void ScheduleLocalNotification(string message, long delayTime, string title, long expireTime, bool soundOn)
    {
        if (title == "")
            title = Localization.instance!.GetString("app_name");
        Qeltlogger.LogInfoFormat(" A local notification with title : {0} and delayTime : {1}", title, delayTime);
        var (device, clock) = (App.Platform.Device, App.Clock);
        var due = clock.GetUtcNow().AddSeconds(Math.Max(0, delayTime));
        // not the game's own delays, which need frames: a minimised window may have none
        ITimer timer = null!;
        timer = clock.CreateTimer(_ => Look(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        Look();
        scheduled.Add((new(message, delayTime, title, expireTime, soundOn), timer));

        // again and again: while the machine sleeps a timer stands still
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

    /// <summary>Takes away those that were shown already. On a computer people do that themselves.</summary>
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
