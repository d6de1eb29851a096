namespace Pellorin.PlatformServices;

/// <summary>The analytics services to which the game can report events.</summary>
/// <remarks>The file app-data contains the keys for Metrix, AppsFlyer, Adjust and Smartlook.</remarks>
public enum AnalyticsService { AppCenter, GameAnalytics, Metrix, AppMetrica, AppsFlyer, Adjust, Smartlook }

/// <summary>The client of an analytics service, which collects and evaluates events of the game.</summary>
public interface IAnalyticsService
{
    /// <summary>
    /// Sends a message of the given type (<paramref name="kind"/>), such as "event" or "initialize", with its name and values to the
    /// analytics service.
    /// </summary>
    /// <param name="kind">Some services have their own types, such as "progression".</param>
    /// <param name="name">
    /// The name of the event, or the key with which the service is started. The key can be empty if this build has no account there.
    /// </param>
    /// <param name="values">Further details, with the names that the service expects.</param>
    void Send(string kind, string name, IReadOnlyDictionary<string, string> values);
}
