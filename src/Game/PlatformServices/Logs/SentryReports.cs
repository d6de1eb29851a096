using Sentry;

namespace Pellorin.PlatformServices;

/// <summary>Sends the game's log messages to the crash reporting service Sentry.</summary>
/// <remarks>The Sentry library is loaded only when the first object of this class is created.</remarks>
sealed class SentryReports : ICrashReports
{
    public SentryReports(string dsn, string release) => SentrySdk.Init(options =>
    {
        options.Dsn = dsn;
        options.Release = release;
        options.AutoSessionTracking = false;
        options.IsGlobalModeEnabled = true;
    });

    public void AddBreadcrumb(string message) => SentrySdk.AddBreadcrumb(message);

    public void Send(string message, string level, string userName, string userId) =>
        SentrySdk.CaptureEvent(new()
        {
            Message = message, Level = Enum.Parse<SentryLevel>(level, ignoreCase: true), User = new() { Username = userName, Id = userId },
        });
}
