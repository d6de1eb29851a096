/*
 * Checks the log file that Qeltlogger and LogFileWriter produce: its lines, its daily change, the
 * deletion of old files, and its behavior when the disk or the crash reporter fails. The tests log
 * through static methods, wait until the background writer is done, and then read the files in
 * LoggerConfig.LogFilePath. The test clock supplies the date, so file names and times are fixed.
 */
using static Pellorin.Core.Qeltlogger;

namespace Pellorin.Core;

public sealed class LogTests : GameTest
{
    /// <summary>
    /// Sorted, because Directory.GetFiles promises no order.
    /// </summary>
    static string[] Files => [.. Directory.GetFiles(LoggerConfig.LogFilePath).Select(path => Path.GetFileName(path)!).Order()];

    [Fact]
    public void Log_lines_are_written_to_the_days_file_in_order_with_time_and_level()
    {
        Start();
        // Logged before Init, yet expected as the first line of the file, so early lines must be
        // held back and not dropped.
        LogInfo("before the log was started");
        Init();
        // The second call must not write any line twice.
        Init();
        LogWarningFormat("{0} of {1}", 1, 2);
        LogException(new InvalidOperationException("broken"));
        Log(LogLevel.Fatal, "end");
        Pass(0.1);
        // Taking the semaphore waits for a write in progress to end. It is given back at once, as
        // the writer needs it for later lines.
        Wait(Task.Run(() => LogFileWriter.semaphoreQueue.Wait()));
        LogFileWriter.semaphoreQueue.Release();

        // The log ends its lines with \n on each system, while the literal has the line endings of
        // this source text. Its empty last line stands for the line break after the last entry.
        Assert.Equal("""
            2026-12-24 12:00:00.0000 | INFO | before the log was started
            2026-12-24 12:00:00.0000 | WARN | 1 of 2
            2026-12-24 12:00:00.0000 | ERROR | System.InvalidOperationException: broken
            2026-12-24 12:00:00.0000 | FATAL | end

            """.ReplaceLineEndings("\n"), File.ReadAllText(LoggerConfig.LogFileName));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(LoggerConfig.LogFileName));
    }

    [Fact]
    public void The_same_day_of_the_next_month_starts_a_new_log_file()
    {
        LogInfo("first");
        // The first line must reach the disk before the clock moves on, or it could end up in the
        // file of the later day.
        Wait(Flush());
        Clock.Advance(TimeSpan.FromDays(31)); // It is the 24th again, but of the next month.
        LogInfo("second");
        Wait(Flush());

        Assert.Equal(["SobrelLog-2026-12-24.log", "SobrelLog-2027-01-24.log"], Files);
    }

    [Fact]
    public void Starting_the_game_deletes_all_but_the_two_newest_log_files()
    {
        Directory.CreateDirectory(LoggerConfig.LogFilePath);
        // The dates cross a month and a year, so comparing only the day would wrongly keep the
        // 31st and the 30th. The text file must survive because it is not a log.
        string[] days = ["2025-12-31", "2026-11-30", "2026-12-01", "2026-12-22", "2026-12-23"];
        foreach (var name in days.Select(day => $"SobrelLog-{day}.log").Append("notes.txt"))
            File.WriteAllText(Path.Combine(LoggerConfig.LogFilePath, name), "");

        Start();
        LoggerConfig.Init();

        // Ordinal order puts capitals before small letters, so notes.txt comes last whatever the
        // culture of the machine.
        Assert.Equal(["SobrelLog-2026-12-22.log", "SobrelLog-2026-12-23.log", "notes.txt"], Files.Order(StringComparer.Ordinal));
    }

    [Fact]
    public void Engine_messages_are_logged_and_engine_errors_include_a_stack_trace()
    {
        Start();
        LoggerConfig.Init();
        Engine.Log.Warning("careful");
        Engine.Log.Error(new FormatException("bad"), "a hook");

        var lines = LogLines();

        Assert.Contains("WARN | careful", lines);
        // The carriage return belongs to the \r\n that separates the message from its stack trace.
        // LogLines leaves it at the end of the line.
        Assert.Contains("FATAL | FormatException: bad (in a hook)\r", lines);
        Assert.Contains("Stack Trace:\r\nSystem.FormatException: bad", File.ReadAllText(LoggerConfig.LogFileName));
    }

    [Fact]
    public void A_failing_crash_reporter_loses_no_log_line()
    {
        SentryLogger.Client = new BrokenCrashReports();
        LogInfo("one");
        LogInfo("two");
        Assert.Equal(["INFO | one", "INFO | two"], LogLines().Where(line => line.StartsWith("INFO", StringComparison.Ordinal)));
    }

    [Fact]
    public void Lines_after_a_failed_write_to_the_log_file_are_written_again()
    {
        // A folder of the same name makes writing fail even for an administrator, who could write to a read-only file.
        Directory.CreateDirectory(LoggerConfig.LogFileName);
        // This line is gone for good: the check below finds only the later one, so a failed write
        // is not repeated.
        LogInfo("lost");
        Wait(Flush());
        Directory.Delete(LoggerConfig.LogFileName);

        LogInfo("kept");
        Assert.Equal(["INFO | kept"], LogLines());
    }

    [Fact]
    public void A_full_disk_pauses_writing_to_the_log_file_for_a_minute()
    {
        // On Linux, each write to this device fails as if the disk were full. Systems without it
        // skip the test.
        if (!File.Exists("/dev/full"))
            return;
        // The pause is stored in a static field, so it could affect later tests. This test runs one day earlier, so that the pause has
        // ended when they start.
        Clock = new(Clock.Start.AddDays(-1));
        Start();
        Directory.CreateDirectory(LoggerConfig.LogFilePath);
        File.CreateSymbolicLink(LoggerConfig.LogFileName, "/dev/full");
        LogInfo("lost");
        Wait(Flush());
        // Removes only the link, not the device. From here on the file could be written, so only
        // the pause can hold back the next line.
        File.Delete(LoggerConfig.LogFileName);

        LogInfo("lost too");
        Assert.Empty(LogLines());
        // Exactly one minute must be enough. The line logged during the pause does not turn up
        // afterwards.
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
