/*
 * Writes the names of events and reloads to the game's log and sends nothing itself; the setup and
 * loading-state methods have empty bodies, so callers need no particular order.
 */
using Pellorin.Core;

namespace Pellorin.PlatformServices;

/// <summary>Tells the analytics services what happens. Never fails its caller.</summary>
public sealed class AnalyticController
{
    public static AnalyticController Instance { get; } = new();

    public void Initialize()
    {
    }

    public void InitAdjust()
    {
    }

    /// <summary>
    /// Only the name is logged, so null and filled parameters give the same line.
    /// </summary>
    public void LogEvent(string eventName, Dictionary<string, string>? parameters = null) =>
        Qeltlogger.LogInfo("Analytic Manager: Log event " + eventName);

    public void LogReloadEvent(string eventName) => Qeltlogger.LogInfo("Analytic Manager: LogReloadEvent: " + eventName);

    public void LogAppLoadingState(AppController.LoadingStates loadingState)
    {
    }
}
