using System.ComponentModel;
using System.Diagnostics;

namespace Pellorin.Desktop;

/// <summary>Displays notifications of the operating system.</summary>
/// <remarks>Each system provides a program for this purpose.</remarks>
static class SystemNotification
{
    // The texts are passed in environment variables. They may contain anything that players write, and must not become part of the command.
    // Windows ignores notifications from unknown applications, so PowerShell is the sender.
    const string OnWindows = """
        [void][Windows.UI.Notifications.ToastNotificationManager, Windows.UI.Notifications, ContentType = WindowsRuntime]
        $toast = [Windows.UI.Notifications.ToastNotificationManager]::GetTemplateContent([Windows.UI.Notifications.ToastTemplateType]::ToastText02)
        $texts = $toast.GetElementsByTagName('text')
        [void]$texts[0].AppendChild($toast.CreateTextNode($env:TITLE))
        [void]$texts[1].AppendChild($toast.CreateTextNode($env:MESSAGE))
        [Windows.UI.Notifications.ToastNotificationManager]::CreateToastNotifier('{1AC14E77-02E7-4E5D-B744-2EB1AE5198B7}\WindowsPowerShell\v1.0\powershell.exe').Show($toast)
        """;

    // On macOS, environment variables would lose characters that are not English, so the texts are passed as arguments.
    static readonly string[] onMac =
        ["-e", "on run argv", "-e", "display notification (item 2 of argv) with title (item 1 of argv)", "-e", "end run"];

    static readonly TimeSpan timeout = TimeSpan.FromSeconds(5);

    /// <summary>Displays a notification.</summary>
    /// <returns>Whether the notification was displayed. On Windows this is unknown, so the result is false.</returns>
    public static async Task<bool> Show(string title, string message)
    {
        var start = OperatingSystem.IsWindows() ? new ProcessStartInfo("powershell", ["-NoProfile", "-Command", OnWindows])
            : OperatingSystem.IsMacOS() ? new("osascript", [.. onMac, title, message])
            : new("notify-send", ["--app-name=Pellorin", "--", title, message]);
        (start.Environment["TITLE"], start.Environment["MESSAGE"], start.CreateNoWindow) = (title, message, true);
        try
        {
            using var program = Process.Start(start)!;
            return !OperatingSystem.IsWindows() && await Task.Run(() => program.WaitForExit(timeout)) && program.ExitCode == 0;
        }
        catch (Win32Exception error)
        {
            Log.Warning($"No notification can be shown: {error.Message}");
            return false;
        }
    }
}
