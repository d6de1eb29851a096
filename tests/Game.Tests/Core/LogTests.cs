using static Pellorin.Core.Qeltlogger;

namespace Pellorin.Core;

public sealed class LogTests : GameTest
{
    static string[] Files => [.. Directory.GetFiles(LoggerConfig.LogFilePath).Select(path => Path.GetFileName(path)!).Order()];

    [Fact]
    public void Lines_reach_the_days_file_in_order_with_time_and_level()
    {
        Start();
        LogInfo("before the log was started");
        Init();
        Init();
        LogWarningFormat("{0} of {1}", 1, 2);
        LogException(new InvalidOperationException("broken"));
        Log(LogLevel.Fatal, "end");
        Pass(0.1);
        Wait(Task.Run(() => LogFileWriter.semaphoreQueue.Wait()));
        LogFileWriter.semaphoreQueue.Release();

        Assert.Equal("""
            2026-12-24 12:00:00.0000 | INFO | before the log was started
            2026-12-24 12:00:00.0000 | WARN | 1 of 2
            2026-12-24 12:00:00.0000 | ERROR | System.InvalidOperationException: broken
            2026-12-24 12:00:00.0000 | FATAL | end

            """.ReplaceLineEndings("\n"), File.ReadAllText(LoggerConfig.LogFileName));
    }

    [Fact]
    public void A_new_day_begins_a_new_file_also_when_months_have_days_of_the_same_number()
    {
        LogInfo("first");
        Wait(Flush());
        Clock.Advance(TimeSpan.FromDays(31)); // the 24th again
        LogInfo("second");
        Wait(Flush());

        Assert.Equal(["SobrelLog-2026-12-24.log", "SobrelLog-2027-01-24.log"], Files);
    }

    [Fact]
    public void A_launch_keeps_the_two_newest_files_and_what_is_not_a_log()
    {
        Directory.CreateDirectory(LoggerConfig.LogFilePath);
        string[] days = ["2025-12-31", "2026-11-30", "2026-12-01", "2026-12-22", "2026-12-23"];
        foreach (var name in days.Select(day => $"SobrelLog-{day}.log").Append("notes.txt"))
            File.WriteAllText(Path.Combine(LoggerConfig.LogFilePath, name), "");

        Start();
        LoggerConfig.Init();

        Assert.Equal(["SobrelLog-2026-12-22.log", "SobrelLog-2026-12-23.log", "notes.txt"], Files.Order(StringComparer.Ordinal));
    }

    [Fact]
    public void What_the_engine_says_is_logged_with_its_trace_when_it_is_an_error()
    {
        Start();
        LoggerConfig.Init();
        Engine.Log.Warning("careful");
        Engine.Log.Error(new FormatException("bad"), "a hook");

        var lines = LogLines();

        Assert.Contains("WARN | careful", lines);
        Assert.Contains("FATAL | FormatException: bad (in a hook)\r", lines);
        Assert.Contains("Stack Trace:\r\nSystem.FormatException: bad", File.ReadAllText(LoggerConfig.LogFileName));
    }

    [Fact]
    public void A_crash_reporter_that_fails_costs_no_line()
    {
        SentryLogger.Client = new BrokenCrashReports();
        LogInfo("one");
        LogInfo("two");
        Assert.Equal(["INFO | one", "INFO | two"], LogLines().Where(line => line.StartsWith("INFO", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_file_that_cannot_be_written_costs_its_block_and_nothing_else()
    {
        Directory.CreateDirectory(LoggerConfig.LogFileName); // a folder in its place keeps even an administrator out
        LogInfo("lost");
        Wait(Flush());
        Directory.Delete(LoggerConfig.LogFileName);

        LogInfo("kept");
        Assert.Equal(["INFO | kept"], LogLines());
    }

    [Fact]
    public void A_full_disk_pauses_the_file_for_a_minute()
    {
        if (!File.Exists("/dev/full"))
            return;
        Clock = new(Clock.Start.AddDays(-1)); // the pause belongs to the process: other tests come after it
        Start();
        Directory.CreateDirectory(LoggerConfig.LogFilePath);
        File.CreateSymbolicLink(LoggerConfig.LogFileName, "/dev/full");
        LogInfo("lost");
        Wait(Flush());
        File.Delete(LoggerConfig.LogFileName);

        LogInfo("lost too");
        Assert.Empty(LogLines());
        Clock.Advance(TimeSpan.FromMinutes(1));
        LogInfo("kept");
        Assert.Equal(["INFO | kept"], LogLines());
    }

    sealed class BrokenCrashReports : ICrashReports
    {
        public void AddBreadcrumb(string message) => throw new IOException();

        public void Send(string message, string level, string userName, string userId) => throw new IOException();
    }
}
