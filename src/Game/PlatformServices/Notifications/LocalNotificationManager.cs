using Pellorin.Core;

namespace Pellorin.PlatformServices;

/// <summary>Reminders that the system shows while the game does not run.</summary>
public static class LocalNotificationManager
{
    /// <param name="Delay">Seconds from now.</param>
    /// <param name="Expiry">Seconds after which the reminder is worth nothing.</param>
    public sealed record Notification(string Message, long Delay, string Title, long Expiry, bool SoundOn);

    static readonly List<Notification> scheduled = [];

    public static IReadOnlyList<Notification> Scheduled => scheduled;

    public static void Init()
    {
        CancelAllLocalNotifications();
        ClearLocalNotifications();
    }

    /// <param name="title">Empty for the game's name.</param>
    public static void ScheduleLocalNotification(string message, long delayTime, string title, long expireTime, bool soundOn) =>
        scheduled.Add(new(message, delayTime, title, expireTime, soundOn));

    public static void CancelAllLocalNotifications()
    {
        scheduled.Clear();
        GameManager.instance?.ResetNotificationSettings();
        Qeltlogger.Log("All Notifications Canceled ...");
    }

    /// <summary>Takes away those that were shown already.</summary>
    public static void ClearLocalNotifications()
    {
    }
}
