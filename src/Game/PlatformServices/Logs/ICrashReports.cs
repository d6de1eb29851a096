namespace Pellorin.PlatformServices;

/// <summary>The crash-report service.</summary>
public interface ICrashReports
{
    /// <summary>Goes along with the next report.</summary>
    void AddBreadcrumb(string message);

    /// <param name="message">What happened.</param>
    /// <param name="level">As the service calls it, such as "warning".</param>
    /// <param name="userName">"" before a player is loaded.</param>
    /// <param name="userId">Likewise.</param>
    void Send(string message, string level, string userName, string userId);
}
