using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.PlatformServices;

/// <summary>Forwards the game's log to the crash-report service.</summary>
public static class SentryLogger
{
    /// <summary>The service's client; without one nothing is sent.</summary>
    public static Action<Qeltlogger.LogLevel, string>? Client { get; set; }

    public static void Init(SceneObject owner, string appVersion)
    {
    }

    public static void SetPlayer(long playerId, string playerName)
    {
    }

    public static void Log(Qeltlogger.LogLevel level, string message) => Client?.Invoke(level, message);
}
