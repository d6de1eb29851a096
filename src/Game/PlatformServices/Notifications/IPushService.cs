namespace Pellorin.PlatformServices;

/// <summary>A service that sends notifications to players' devices, whether the game is running or not.</summary>
public interface IPushService
{
    /// <summary>The address of this device at the notification service. Null until the service has assigned one.</summary>
    string? UserId { get; }

    /// <summary>Raised when the notification service has assigned a new address to this device.</summary>
    event Action? SubscriptionChanged;

    /// <summary>
    /// Raised when the player has opened the game by clicking a notification. The argument says how the notification was displayed.
    /// </summary>
    event Action<string>? NotificationOpened;

    void Start(string appId, bool vibrates);

    void SendTag(string name, string value);
}
