namespace Pellorin.Core;

/// <summary>Shows log lines on the screen, and hands them to the mail program. Nothing in the game uses it.</summary>
public sealed class LogViewer(ScrollView scroll, Label logText) : Component
{
    /// <summary>Mail programs take links of about 2,000 letters.</summary>
    const int LongestBody = 1800;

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

    /// <summary>Sends the end of the log, as much as fits in a link.</summary>
    public void SendLog()
    {
        var start = Math.Max(0, logStr.Length - LongestBody);
        while (MyEscapeURL(logStr[start..]) is { Length: > LongestBody } body)
            start += (body.Length - LongestBody + 8) / 9; // a letter becomes nine signs at most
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
