namespace Pellorin.PlatformServices;

/// <summary>A push notification service, which can notify players even while the game is closed.</summary>
public interface IPushService
{
    /// <summary>
    /// The address under which the push notification service reaches this device. Null until the service has assigned one.
    /// </summary>
    string? UserId { get; }

    /// <summary>Raised when the push notification service has assigned a new address to this device.</summary>
    event Action? SubscriptionChanged;

    /// <summary>
    /// Raised when the player opens the game by clicking a notification. The argument says how the notification was displayed.
    /// </summary>
    event Action<string>? NotificationOpened;

    void Start(string appId, bool vibrates);

    void SendTag(string name, string value);
}
