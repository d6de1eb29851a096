namespace Pellorin.PlatformServices;

/// <summary>A service that reaches players on their devices, whether the game runs or not.</summary>
public interface IPushService
{
    /// <summary>This device's address; null until the service gives one.</summary>
    string? UserId { get; }

    /// <summary>The address has changed.</summary>
    event Action? SubscriptionChanged;

    /// <summary>The game was opened from a message, which was shown as told.</summary>
    event Action<string>? NotificationOpened;

    void Start(string appId, bool vibrates);

    void SendTag(string name, string value);
}
