/*
 * Forwards level milestones and purchases to Metrix through AnalyticController.Send, which drops
 * them if no client is registered. Event names come from the app configuration, looked up by
 * GetSlug.
 */
namespace Pellorin.PlatformServices;

/// <summary>Reports purchases and reached levels to the analytics service Metrix.</summary>
/// <remarks>Metrix identifies each event by a short name, which is defined in the game's account there.</remarks>
sealed class MetrixManager
{
    public void Initialize(string appID) => Send("initialize", appID);

    public void LogPlayerLevel(int playerLevel)
    {
        // GetSlug knows just these two levels: level 10 becomes "reach_level_10", while level 11
        // sends nothing and logs a warning. A further level needs a case there too.
        if (playerLevel is 10 or 20)
            Send("event", GetSlug("reach_level_" + playerLevel));
        else
            Qeltlogger.LogWarning("Trying to log undefined player level in Metrix");
    }

    public void LogPurchaseData(double revenue)
    {
        Send("event", GetSlug("has_purchased"));
        Send("revenue", GetSlug("purchase"), ("revenue", revenue.ToString()));
    }

    static string GetSlug(string eventName)
    {
        var config = AppController.instance!.appConfig;
        switch (eventName)
        {
            case "reach_level_10": return config.metrix_reach_level_10;
            case "reach_level_20": return config.metrix_reach_level_20;
            case "has_purchased": return config.metrix_has_purchased;
            case "purchase": return config.metrix_purchase;
        }
        Qeltlogger.LogWarning($"Trying to log an undefined event ({eventName}) in Metrix!");
        // Callers send the result unchecked, so an unknown name would reach Metrix as this text.
        return "wrong_event_name";
    }

    static void Send(string kind, string name, params (string Name, string Value)[] values) =>
        AnalyticController.Send(AnalyticsService.Metrix, kind, name, values);
}
