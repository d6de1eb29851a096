using Pellorin.Engine;

namespace Pellorin.Protocol;

/// <summary>The game's time, which is the server's: the device's clock, corrected.</summary>
public static class TimeManagerCore
{
    public static DateTime UtcNow => App.Clock.GetUtcNow().UtcDateTime;

    /// <summary>Whole seconds since 1970.</summary>
    public static int UtcNowTimestamp => (int)new DateTimeOffset(UtcNow).ToUnixTimeSeconds();

    public static Task Initialize() => Task.CompletedTask;

    public static void OnApplicationSuspend()
    {
    }

    public static void OnApplicationResume()
    {
    }
}
