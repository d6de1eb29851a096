namespace Pellorin.PlatformServices;

/// <summary>Those who hear of what players do. Which builds have an account with whom says app-data.</summary>
public enum AnalyticsService { AppCenter, GameAnalytics, Metrix, AppMetrica, AppsFlyer, Adjust, Smartlook }

/// <summary>A service's client.</summary>
public interface IAnalyticsService
{
    /// <param name="kind">Which of the service's calls: "event", or one of its own such as "progression".</param>
    /// <param name="name">What happened, or the key to begin with.</param>
    /// <param name="values">The rest, by the service's names.</param>
    void Send(string kind, string name, IReadOnlyDictionary<string, string> values);
}
