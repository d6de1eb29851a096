namespace Pellorin.PlatformServices;

/// <summary>The client of a service that collects crash reports and errors.</summary>
public interface ICrashReports
{
    /// <summary>Adds a message to the history that is sent together with the next crash report.</summary>
    void AddBreadcrumb(string message);

    /// <summary>Sends an error to the service that collects crash reports.</summary>
    /// <param name="level">The severity, with the name that the service uses, such as "warning".</param>
    /// <param name="userName">The player's name, or an empty string before a player is loaded.</param>
    /// <param name="userId">The player's id, or an empty string before a player is loaded.</param>
    void Send(string message, string level, string userName, string userId);
}
