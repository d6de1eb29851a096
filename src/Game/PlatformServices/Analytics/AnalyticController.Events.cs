using static Pellorin.PlatformServices.AnalyticsService;

namespace Pellorin.PlatformServices;

// What can be told. All of it goes to App Center; the others hear what concerns them.
public sealed partial class AnalyticController
{
    /// <summary>The events of which others than App Center hear, too.</summary>
    static readonly Dictionary<string, Action<AnalyticController, Dictionary<string, string>>> alsoTold = new()
    {
        ["PurchaseVerificationResult"] = static (controller, parameters) => controller.TellPurchase(parameters),
        ["levelup"] = static (controller, parameters) => controller.TellLevel(parameters),
        ["Tutorial Steps"] = static (_, parameters) =>
            SendToGameAnalytics("design", $"TutorialStep:{int.Parse(parameters["StepIndex"]) + 100:000}_{parameters["StepName"]}"),
    };

    /// <summary>Not told on the local connection.</summary>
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
            alsoTold.GetValueOrDefault(eventName)?.Invoke(this, parameters);
        });
    }

    public void LogEvent(string eventName) => Guard(FailureOf(eventName), () =>
    {
        Qeltlogger.LogInfo("Analytic Manager: Log event " + eventName);
        Send(AppCenter, "event", "Event:" + eventName);
    });

    /// <summary>Why the game begins anew.</summary>
    public void LogReloadEvent(string eventName) => Tell("LogReloadEvent", eventName, "Reload:" + eventName, "Reload:" + eventName);

    /// <summary>What people do in the user interface, from the general to the particular.</summary>
    public void LogUXAction(string action1, string? action2 = null, string? action3 = null, string? action4 = null)
    {
        var action = string.Join(':', new[] { action1, action2, action3, action4 }.Where((part, index) => index == 0 || !string.IsNullOrWhiteSpace(part)));
        Tell("LogUXAction", action, "UX:" + action, "UX:" + action);
    }

    /// <param name="isTutorial2">It belongs to the tutorial that the script program leads.</param>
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

    /// <summary>How long the start takes, for each session and once for the process.</summary>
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

    /// <summary>Gems or money came, or went with a negative change.</summary>
    public void LogResourceEvent(string resourceName, int change, Player.ResourceUpdateEvent reasonEvent, string reasonId)
    {
        var id = string.IsNullOrWhiteSpace(reasonId) ? "---" : reasonId;
        Qeltlogger.LogInfoFormat("Increasing {0} by '{1}', for '{2}', '{3}'", resourceName, change, reasonEvent, id);
        SendToGameAnalytics("resource", change > 0 ? "source" : "sink", ("currency", resourceName), ("amount", Math.Abs((long)change).ToString()),
            ("itemType", reasonEvent.ToString()), ("itemId", id));
    }

    /// <summary>Two marks by which players are grouped: the tens and the ones.</summary>
    public static void SetGameAnalyticsLevel(int level)
    {
        var gaLevel = Math.Clamp(level, 1, 99);
        var (tens, ones) = ($"level_{gaLevel / 10}x", $"level_x{gaLevel % 10}");
        Qeltlogger.LogInfo($"GameAnalytics: Setting CustomDimension01 to '{tens}' and CustomDimension02 to '{ones}' (gaLevel = {gaLevel})");
        SendToGameAnalytics("dimension01", tens);
        SendToGameAnalytics("dimension02", ones);
    }

    void TellPurchase(Dictionary<string, string> parameters)
    {
        if (!bool.Parse(parameters["Succeed"]))
            return;
        var (currency, price, sku) = (parameters["Currency"], parameters["RealPrice"], parameters.GetValueOrDefault("SKU", ""));
        SendToGameAnalytics("business", sku, ("currency", currency), ("amount", Math.Round(decimal.Parse(price) * 100).ToString("0")),
            ("itemType", "ShopItem"), ("cartType", "Shop"));
        metrixManager?.LogPurchaseData(int.Parse(parameters["Revenue"]));
        Send(AppMetrica, "event", "PurchaseVerificationResult",
            ("Currency", currency), ("RealPrice", price), ("SKU", sku), ("Revenue", parameters["Revenue"]), ("Succeed", parameters["Succeed"]));
        if (isAppsFlyerEnabled)
            Send(AppsFlyer, "event", "af_purchase",
                ("af_currency", currency), ("af_price", price), ("af_revenue", price), ("af_quantity", "1"), ("af_content_type", sku));
    }

    void TellLevel(Dictionary<string, string> parameters)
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
