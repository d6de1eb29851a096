namespace Pellorin.Core;

/// <summary>Displays log messages in the window and can send them by e-mail. Nothing in the game uses it.</summary>
public sealed class LogViewer(ScrollView scroll, Label logText) : Component
{
    /// <summary>The maximum length of the log text in a "mailto" link, after escaping.</summary>
    /// <remarks>E-mail programs accept links of about 2,000 characters.</remarks>
    const int MaxBodyLength = 1800;

    public string logStr { get; private set; } = "";

    public void AddToLog(object entry, string colorName)
    {
        logStr += (colorName == "black" ? $"{entry}\n" : $"<color=\"{colorName}\">{entry}\n</color>") + new string('-', 58) + "\n";
        logText.Text = logStr;
        scroll.VerticalPosition = 0;
    }

    public void AddText(string message, string stackTrace, bool isError)
    {
        AddToLog(message, isError ? "red" : "black");
        if (isError)
            AddToLog(stackTrace, "red");
    }

    public void Clear() => logText.Text = logStr = "";

    /// <summary>Opens the e-mail program with a message that contains the end of the log, as far as it fits into a link.</summary>
    public void SendLog()
    {
        var start = Math.Max(0, logStr.Length - MaxBodyLength);
        while (MyEscapeURL(logStr[start..]) is { Length: > MaxBodyLength } body)
            // Escaping turns one character into up to nine. Removing a ninth of the excess therefore never removes more than necessary.
            start += (body.Length - MaxBodyLength + 8) / 9;
        App.Platform.Device.OpenLink(
            $"mailto:{AppController.instance?.appConfig.feedback_email_address}?subject=SendLog&body={MyEscapeURL(logStr[start..])}");
    }

    public static string MyEscapeURL(string text) => Toolbox.EscapeURL(text).Replace("+", "%20");

    protected override Task OnCreated()
    {
        AddToLog("Start Game", "green");
        return base.OnCreated();
    }
}
