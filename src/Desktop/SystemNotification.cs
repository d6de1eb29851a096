using System.ComponentModel;
using System.Diagnostics;

namespace Pellorin.Desktop;

/// <summary>Messages of the system's own, each shown by the program that the system brings for that.</summary>
static class SystemNotification
{
    // texts go in as variables: they may hold whatever people write, and must not become part of a command
    const string OnWindows = """
        [void][Windows.UI.Notifications.ToastNotificationManager, Windows.UI.Notifications, ContentType = WindowsRuntime]
        $toast = [Windows.UI.Notifications.ToastNotificationManager]::GetTemplateContent([Windows.UI.Notifications.ToastTemplateType]::ToastText02)
        $texts = $toast.GetElementsByTagName('text')
        [void]$texts[0].AppendChild($toast.CreateTextNode($env:TITLE))
        [void]$texts[1].AppendChild($toast.CreateTextNode($env:MESSAGE))
        [Windows.UI.Notifications.ToastNotificationManager]::CreateToastNotifier('Pellorin').Show($toast)
        """;

    const string OnMac = "display notification (system attribute \"MESSAGE\") with title (system attribute \"TITLE\")";

    /// <summary>Without such a program the message is said where the game was started.</summary>
    public static void Show(string title, string message)
    {
        var start = OperatingSystem.IsWindows() ? new ProcessStartInfo("powershell", ["-NoProfile", "-Command", OnWindows])
            : OperatingSystem.IsMacOS() ? new("osascript", ["-e", OnMac])
            : new("notify-send", ["--app-name=Pellorin", "--", title, message]);
        (start.Environment["TITLE"], start.Environment["MESSAGE"], start.CreateNoWindow) = (title, message, true);
        try
        {
            Process.Start(start)?.Dispose();
        }
        catch (Win32Exception)
        {
            Console.WriteLine($"{title}: {message}");
        }
    }
}
