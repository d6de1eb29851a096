using static Pellorin.PlatformServices.AnalyticsService;

namespace Pellorin.PlatformServices;

// The events that the game reports. Most of them go to App Center; other services receive only the events that they need.
public sealed partial class AnalyticController
{
    /// <summary>
    /// The methods that report certain events to further analytics services besides App Center, by the name of the event.
    /// </summary>
    static readonly Dictionary<string, Action<AnalyticController, Dictionary<string, string>>> otherServiceEvents = new()
    {
        ["PurchaseVerificationResult"] = static (controller, parameters) => controller.ReportPurchase(parameters),
        ["levelup"] = static (controller, parameters) => controller.ReportLevel(parameters),
        ["Tutorial Steps"] = static (_, parameters) =>
            SendToGameAnalytics("design", $"TutorialStep:{int.Parse(parameters["StepIndex"]) + 100:000}_{parameters["StepName"]}"),
    };

    /// <summary>Reports an event with its parameters to the analytics services.</summary>
    /// <remarks>Does nothing if the game plays against the local server, or if the parameters are null.</remarks>
    public void LogEvent(string eventName, Dictionary<string, string>? parameters)
    {
        if (AppController.instance is { connection: AppConfig.Connection.local })
            return;
        if (parameters == null)
        {
            Qeltlogger.LogWarning($"The {eventName} hasn't send! Trying to records a custom parameterized event while parameters is null.");
            return;
        }
        Guard(FailureOf(eventName), () =>
        {
            Qeltlogger.LogInfo("Analytic Manager: Log event " + eventName);
            Send(AppCenter, "event", "Event:" + eventName, [.. parameters.Select(pair => (pair.Key, pair.Value))]);
            otherServiceEvents.GetValueOrDefault(eventName)?.Invoke(this, parameters);
        });
    }

    /// <summary>Reports an event without parameters to the analytics service App Center.</summary>
    public void LogEvent(string eventName) => Guard(FailureOf(eventName), () =>
    {
        Qeltlogger.LogInfo("Analytic Manager: Log event " + eventName);
        Send(AppCenter, "event", "Event:" + eventName);
    });

    /// <summary>Reports a reload of the game to the analytics services, with <paramref name="eventName"/> as the reason.</summary>
    public void LogReloadEvent(string eventName) => Tell("LogReloadEvent", eventName, "Reload:" + eventName, "Reload:" + eventName);

    /// <summary>
    /// Reports a click or another action in the user interface to the analytics services, described by up to four words from the general to
    /// the specific.
    /// </summary>
    public void LogUXAction(string action1, string? action2 = null, string? action3 = null, string? action4 = null)
    {
        var action = string.Join(':',
            new[] { action1, action2, action3, action4 }.Where((part, index) => index == 0 || !string.IsNullOrWhiteSpace(part)));
        Tell("LogUXAction", action, "UX:" + action, "UX:" + action);
    }

    /// <summary>
    /// Reports a step of the tutorial to the analytics services. <paramref name="isTutorial2"/> is true for the tutorial that the server's
    /// JavaScript program controls.
    /// </summary>
    public void LogTutorialEvent(string eventName, bool isTutorial2) =>
        Tell("LogTutorialEvent", eventName, "Tutorial:" + eventName, $"Tutorial{(isTutorial2 ? 2 : 1)}:{eventName}");

    public void LogStoryDetailed(string storyPage) => Guard(FailureOf(storyPage), () =>
    {
        var seconds = SecondsSince(lastStoryLog);
        lastStoryLog = App.Clock.GetUtcNow();
        Qeltlogger.LogInfo($"Analytics: LogStory: StoryPageShown:{storyPage}, secondsAfterPreviousStoryPage = {seconds}");
        Send(AppCenter, "event", "StoryPageShown:" + storyPage, ("SecondsAfterPreviousStoryPage", seconds));
    });

    public void LogStoryPageNumberForFunnel(int itemNumber) =>
        SendToGameAnalytics("design", $"TutorialStep:{itemNumber:000}_Story_{itemNumber}");

    /// <summary>Reports to the analytics services how many seconds the game needed to reach the given stage of loading.</summary>
    /// <remarks>One event is sent in each session, and another one only in the first session after the game was opened.</remarks>
    public void LogAppLoadingState(AppController.LoadingStates loadingState)
    {
        if (initializeTime == default)
            return;
        Guard(FailureOf(loadingState.ToString()), () =>
        {
            var seconds = SecondsSince(initializeTime);
            TellState("AppLoadingState:" + loadingState);
            if (oneTimePerSessionLogsSent.Add("SessionStartAppLoadingState:" + loadingState))
                TellState("SessionStartAppLoadingState:" + loadingState);

            void TellState(string name)
            {
                Qeltlogger.LogInfo($"Analytics: {name}, {seconds} seconds after initialize.");
                Send(AppCenter, "event", name, ("SecondsAfterInit", seconds));
            }
        });
    }

    /// <summary>Reports to the analytics services that the player has received or spent gems or money.</summary>
    /// <param name="change">The received amount. Negative if the player has spent it.</param>
    /// <param name="reasonId">A detail of the reason, such as the name of an item, or an empty string.</param>
    public void LogResourceEvent(string resourceName, int change, Player.ResourceUpdateEvent reasonEvent, string reasonId)
    {
        var id = string.IsNullOrWhiteSpace(reasonId) ? "---" : reasonId;
        Qeltlogger.LogInfoFormat("Increasing {0} by '{1}', for '{2}', '{3}'", resourceName, change, reasonEvent, id);
        SendToGameAnalytics("resource", change > 0 ? "source" : "sink", ("currency", resourceName),
            ("amount", Math.Abs((long)change).ToString()),
            ("itemType", reasonEvent.ToString()), ("itemId", id));
    }

    /// <summary>Reports the player's level to the analytics service GameAnalytics, which can then group players by level.</summary>
    /// <remarks>The service receives two labels, one for the tens and one for the ones of the level.</remarks>
    public static void SetGameAnalyticsLevel(int level)
    {
        var gaLevel = Math.Clamp(level, 1, 99);
        var (tens, ones) = ($"level_{gaLevel / 10}x", $"level_x{gaLevel % 10}");
        Qeltlogger.LogInfo($"GameAnalytics: Setting CustomDimension01 to '{tens}' and CustomDimension02 to '{ones}' (gaLevel = {gaLevel})");
        SendToGameAnalytics("dimension01", tens);
        SendToGameAnalytics("dimension02", ones);
    }

    void ReportPurchase(Dictionary<string, string> parameters)
    {
        if (!bool.Parse(parameters["Succeed"]))
            return;
        var (currency, price, sku) = (parameters["Currency"], parameters["RealPrice"], parameters.GetValueOrDefault("SKU", ""));
        Qeltlogger.LogInfo("Logging IAP to GameAnalytics");
        SendToGameAnalytics("business", sku, ("currency", currency), ("amount", Math.Round(decimal.Parse(price) * 100).ToString("0")),
            ("itemType", "ShopItem"), ("cartType", "Shop"));
        if (IsMetrixAllowed)
        {
            Qeltlogger.LogInfo("Logging IAP to Metrix");
            metrixManager?.LogPurchaseData(int.Parse(parameters["Revenue"]));
        }
        Send(AppMetrica, "event", "PurchaseVerificationResult",
            ("Currency", currency), ("RealPrice", price), ("SKU", sku), ("Revenue", parameters["Revenue"]),
            ("Succeed", parameters["Succeed"]));
        if (!isAppsFlyerEnabled)
            return;
        Qeltlogger.LogInfo($"Logging IAP to AppsFlyer: quantity=1, price=revenue={price}, currency={currency}");
        Send(AppsFlyer, "event", "af_purchase",
            ("af_currency", currency), ("af_price", price), ("af_revenue", price), ("af_quantity", "1"), ("af_content_type", sku));
    }

    void ReportLevel(Dictionary<string, string> parameters)
    {
        if (!parameters.TryGetValue("level", out var text))
            return;
        var level = int.Parse(text);
        SendToGameAnalytics("progression", level.ToString(), ("status", "complete"));
        SetGameAnalyticsLevel(level);
        if (level is 10 or 20)
            metrixManager?.LogPlayerLevel(level);
        if (!isAppsFlyerEnabled)
            return;
        Send(AppsFlyer, "event", "af_level_achieved", ("af_level", text));
        if (level is 5 or 10 or 20)
            Send(AppsFlyer, "event", "pellorin_levelup_" + level);
    }

    static void Tell(string operation, string name, string toAppCenter, string toGameAnalytics) =>
        Guard($"An exception occurred in AnalyticManager while trying to {operation} : {name}.\n", () =>
        {
            Qeltlogger.LogInfo($"Analytic Manager: {operation}: {name}");
            Send(AppCenter, "event", "Event:" + toAppCenter);
            SendToGameAnalytics("design", toGameAnalytics);
        });

    static string SecondsSince(DateTimeOffset time) => Math.Round((App.Clock.GetUtcNow() - time).TotalSeconds).ToString();

    static string FailureOf(string eventName) => $"An exception occurred in AnalyticManager while trying to log event : {eventName}.\n";
}
