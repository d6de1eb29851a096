using Pellorin.Core;
using Pellorin.Players;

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

    public void LogEvent(string eventName, Dictionary<string, string>? parameters = null) =>
        Qeltlogger.LogInfo("Analytic Manager: Log event " + eventName);

    /// <summary>Gems or money came, or went with a negative change.</summary>
    public void LogResourceEvent(string resourceName, int change, Player.ResourceUpdateEvent reason, string reasonId) =>
        Qeltlogger.LogInfoFormat("Increasing {0} by '{1}', for '{2}', '{3}'", resourceName, change, reason,
            string.IsNullOrWhiteSpace(reasonId) ? "---" : reasonId);

    /// <summary>What people do in the user interface, from the general to the particular.</summary>
    public void LogUXAction(string action, string detail) => Qeltlogger.LogInfo($"Analytic Manager: LogUXAction: {action}:{detail}");

    public void LogReloadEvent(string eventName) => Qeltlogger.LogInfo("Analytic Manager: LogReloadEvent: " + eventName);

    /// <summary>Real money that the player has paid.</summary>
    public void TrackRevenueByAdjust(int price, string currency) => Qeltlogger.LogInfo($"Analytic Manager: Revenue: {price} {currency}");

    public void LogAppLoadingState(AppController.LoadingStates loadingState)
    {
    }
}
