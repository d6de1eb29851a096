namespace Pellorin.PlatformServices;

/// <summary>The device's address at the push service, which the server keeps with the player. It outlives sessions.</summary>
public sealed class PushNotificationManager : Component
{
    static PushNotificationManager() => App.Starting += () => Service = null;

    /// <summary>A computer has none.</summary>
    public static IPushService? Service { get; set; }

    /// <summary>Empty until the push service gives one.</summary>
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

    /// <summary>Players can be written to by their tags.</summary>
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
