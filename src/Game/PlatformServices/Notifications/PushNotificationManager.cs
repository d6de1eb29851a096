namespace Pellorin.PlatformServices;

/// <summary>
/// Sends the address of this device at the notification service to the game server, so that the server can notify the player. Kept when the
/// game reloads.
/// </summary>
public sealed class PushNotificationManager : Component
{
    static PushNotificationManager() => App.Starting += () => Service = null;

    /// <summary>The client of the notification service. Null on a computer, which has no such service.</summary>
    public static IPushService? Service { get; set; }

    /// <summary>
    /// The address of this device at the notification service, or an empty string if the service has not assigned one yet.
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

    /// <summary>
    /// Attaches a tag to this device at the notification service. The developers can then notify all players with a certain tag.
    /// </summary>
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
