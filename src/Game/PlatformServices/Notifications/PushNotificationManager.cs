namespace Pellorin.PlatformServices;

/// <summary>Registers this device for push notifications from the game server.</summary>
/// <remarks>
/// Sends the address that the notification service has assigned to this device to the game server. This object is kept when the game
/// reloads.
/// </remarks>
public sealed class PushNotificationManager : Component
{
    static PushNotificationManager() => App.Starting += () => Service = null;

    /// <summary>The client of the push notification service. Null on a computer, which has no such service.</summary>
    public static IPushService? Service { get; set; }

    /// <summary>
    /// The address under which the push notification service reaches this device, or an empty string if there is none yet.
    /// </summary>
    public static string pushToken => Service?.UserId ?? "";

    public bool vibrationState { get; init; }

    public static PushNotificationManager instance()
    {
        if (Single<PushNotificationManager>.Instance is { } found)
            return found;
        var manager = new PushNotificationManager();
        App.Scenes.Keep(new SceneObject("PushNotificationManager") { manager });
        return manager;
    }

    public static void UpdatePushToken()
    {
        if (pushToken != "")
            ProfileKeyValueManager.instance.updateKey(ProfileKeyValueManager.SETTINGS_PUSH_TOKEN, pushToken);
    }

    /// <summary>Attaches a tag with a value to this device, so that the developers can notify all players who have that tag.</summary>
    public void SetTag(string tagName, int value) => Service?.SendTag(tagName, value.ToString());

    protected override void OnStarted()
    {
        if (Service == null || AppController.instance?.appConfig.onesignal_appID is not { Length: > 0 } appId)
            return;
        Qeltlogger.LogInfo("PushNotificationManager - Initializing OneSignal instance...");
        Service.NotificationOpened += display => Qeltlogger.LogInfo("Game opened by notification type : " + display);
        Service.SubscriptionChanged += UpdatePushToken;
        Service.Start(appId, vibrationState);
    }
}
