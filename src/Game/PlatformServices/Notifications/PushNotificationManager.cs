using Pellorin.Engine;

namespace Pellorin.PlatformServices;

/// <summary>The device's address at the push service. It outlives sessions.</summary>
public sealed class PushNotificationManager : Component
{
    /// <summary>Empty until the push service gives one.</summary>
    public static string pushToken => "";

    public static PushNotificationManager instance()
    {
        if (Single<PushNotificationManager>.Instance is { } found)
            return found;
        var manager = new PushNotificationManager();
        App.Scenes.Keep(new SceneObject("PushNotificationManager") { manager });
        return manager;
    }

    /// <summary>What the service may choose receivers by.</summary>
    public void SetTag(string key, string value)
    {
    }

    public static void UpdatePushToken()
    {
    }
}
