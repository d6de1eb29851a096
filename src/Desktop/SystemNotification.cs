using System.ComponentModel;
using System.Diagnostics;

namespace Pellorin.Desktop;

/// <summary>Messages of the system's own, each shown by the program that the system brings for that.</summary>
static class SystemNotification
{
    // Texts go in as variables: they may hold whatever people write, and must not become part of a command.
    // Windows drops what comes from a name that it does not know, so it comes from PowerShell.
    const string OnWindows = """
        [void][Windows.UI.Notifications.ToastNotificationManager, Windows.UI.Notifications, ContentType = WindowsRuntime]
        $toast = [Windows.UI.Notifications.ToastNotificationManager]::GetTemplateContent([Windows.UI.Notifications.ToastTemplateType]::ToastText02)
        $texts = $toast.GetElementsByTagName('text')
        [void]$texts[0].AppendChild($toast.CreateTextNode($env:TITLE))
        [void]$texts[1].AppendChild($toast.CreateTextNode($env:MESSAGE))
        [Windows.UI.Notifications.ToastNotificationManager]::CreateToastNotifier('{1AC14E77-02E7-4E5D-B744-2EB1AE5198B7}\WindowsPowerShell\v1.0\powershell.exe').Show($toast)
        """;

    // a variable would lose what is not English
    static readonly string[] onMac = ["-e", "on run argv", "-e", "display notification (item 2 of argv) with title (item 1 of argv)", "-e", "end run"];

    static readonly TimeSpan patience = TimeSpan.FromSeconds(5);

    /// <returns>Whether it showed. On Windows nobody learns that, and it counts as unseen.</returns>
    public static async Task<bool> Show(string title, string message)
    {
        var start = OperatingSystem.IsWindows() ? new ProcessStartInfo("powershell", ["-NoProfile", "-Command", OnWindows])
            : OperatingSystem.IsMacOS() ? new("osascript", [.. onMac, title, message])
            : new("notify-send", ["--app-name=Pellorin", "--", title, message]);
        (start.Environment["TITLE"], start.Environment["MESSAGE"], start.CreateNoWindow) = (title, message, true);
        try
        {
            using var program = Process.Start(start)!;
            return !OperatingSystem.IsWindows() && await Task.Run(() => program.WaitForExit(patience)) && program.ExitCode == 0;
        }
        catch (Win32Exception error)
        {
            Log.Warning($"No notification can be shown: {error.Message}");
            return false;
        }
    }
}
