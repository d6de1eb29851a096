using System.Text;

namespace Pellorin.EndToEnd;

/// <summary>Tests the crash reports and logs that the game sends to its developers.</summary>
public sealed class ReportStoryTests : GameplayTest
{
    string[] CrashReports =>
        [.. Server.Accounts.SelectMany(account => account.Events).Where(action => action.Type == "OnCrashReportReceived")
        .Select(action => action.Parameters["logKey"])];

    [Fact]
    public void Only_a_killed_game_counts_as_a_crash()
    {
        Configure = _ => App.Focus(true); // The window can get the focus while the game is loading.
        Pass(10);
        StartGame(); // Simulates that the process was killed.
        PassUntil(() => CrashReports.Length > 0); // The log is compressed on another thread, which may take a while.
        Pass(10);
        var key = Assert.Single(CrashReports);
        var log = File.ReadAllBytes(
            Directory.GetFiles(Path.GetDirectoryName(App.Platform.DataFolder)!, key + ".gz", SearchOption.AllDirectories).Single());
        Assert.Contains("CrashMonitoringManager", Encoding.UTF8.GetString(Toolbox.GZipDecompress(log)));

        Action[] orderly =
        [
            App.Quit,
            () => App.Pause(true),
            () => App.Focus(false),
            QuitBetweenTwoSessions,
        ];
        foreach (var end in orderly)
        {
            end();
            StartGame();
            Pass(10);
            Assert.Single(CrashReports);
        }
    }

    [Fact]
    public void The_game_uploads_its_log_when_the_server_requests_it()
    {
        var request = new UserMQTTNotification { Type = (int)UserMQTTNotificationManager.UserMQTTNotifType.autoLogUploadRequest };
        Server.Notify((int)Account.Id, request, Server.Now);
        PassUntil(() => SentEvents.Count > 0); // The log is compressed on another thread, which may take a while.
        Assert.Matches("^OnAutoLogUploadFinish logKey=.{36} status=Success$", Assert.Single(SentEvents));
    }

    /// <summary>Needless warnings would hide the warnings that matter.</summary>
    [Fact]
    public void The_log_contains_no_warnings_when_nothing_goes_wrong()
    {
        Pass(600, 0.25);
        App.Quit();
        StartGame();
        Ask(Qeltlogger.Flush());
        Assert.DoesNotContain(File.ReadLines(LoggerConfig.LogFileName), line => line.Contains("| WARN |") || line.Contains("| ERROR |"));
    }

    static void QuitBetweenTwoSessions()
    {
        GameManager.instance!.Reload(newSession: false);
        while (AppController.instance != null)
            App.Frame();
        App.Quit();
    }
}
