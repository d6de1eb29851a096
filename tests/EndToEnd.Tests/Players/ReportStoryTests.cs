using System.Text;

namespace Pellorin.EndToEnd;

/// <summary>What reaches the makers of the game when something goes wrong.</summary>
public sealed class ReportStoryTests : LifeTest
{
    string[] CrashReports => [.. Server.Accounts.SelectMany(account => account.Events).Where(action => action.Type == "OnCrashReportReceived")
        .Select(action => action.Parameters["logKey"])];

    [Fact]
    public void OnlyAKilledGameCountsAsACrash()
    {
        Pass(10);
        StartGame(); // killed
        PassUntil(() => CrashReports.Length > 0); // the log is packed on another thread, which may take its time
        Pass(10);
        var key = Assert.Single(CrashReports);
        var log = File.ReadAllBytes(Directory.GetFiles(Path.GetDirectoryName(App.Platform.DataFolder)!, key + ".gz", SearchOption.AllDirectories).Single());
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

    /// <summary>Or nobody would look at the one that matters.</summary>
    [Fact]
    public void WhereNothingGoesWrongTheLogHasNoWarning()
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
