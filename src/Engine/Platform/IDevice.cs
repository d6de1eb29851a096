namespace Pellorin.Engine;

/// <summary>Information about the user's computer, and functions that only its operating system provides.</summary>
public interface IDevice
{
    /// <summary>The key in the preferences under which <see cref="UniqueId"/> is stored.</summary>
    const string IdKey = "device_id";

    /// <summary>The language and region of the user, such as "fa-IR".</summary>
    string Locale { get; }

    TimeZoneInfo TimeZone { get; }
    string SystemName { get; }
    string ModelName { get; }

    /// <summary>
    /// A random id that distinguishes this device from all others. It is created once and then read from the preferences.
    /// </summary>
    string UniqueId => App.Preferences.GetId(IdKey);

    /// <summary>The id under which app stores list this application.</summary>
    string ApplicationId => "com.orvik.pellorin";

    /// <summary>Whether the screen stays on even if the user does nothing for a while.</summary>
    bool KeepsScreenOn { set; }

    /// <summary>The text in the system's clipboard. Empty if the clipboard contains no text.</summary>
    string Clipboard { get; set; }

    void OpenLink(string url);

    /// <summary>Shows a notification of the operating system, which appears above all windows.</summary>
    void Notify(string title, string message);

    /// <summary>Saves a screenshot of the current frame, once it is drawn, in the user's folder for pictures.</summary>
    void SaveScreenshot(string fileName);

    /// <summary>Ends the application after the current frame.</summary>
    void Quit();
}

/// <summary>A device for tests and tools. It records requests, such as links to open, instead of carrying them out.</summary>
public sealed class NoDevice : IDevice
{
    public string Locale { get; init; } = "fa-IR";
    public TimeZoneInfo TimeZone { get; set; } = TimeZoneInfo.Utc;
    public string SystemName => "none";
    public string ModelName => "none";

    public List<string> OpenedLinks { get; } = [];
    public List<(string Title, string Message)> Notifications { get; } = [];
    public string Clipboard { get; set; } = "";
    public List<string> KeptPictures { get; } = [];
    public bool HasQuit { get; private set; }
    public bool KeepsScreenOn { get; set; }

    public void OpenLink(string url) => OpenedLinks.Add(url);

    public void Notify(string title, string message) => Notifications.Add((title, message));

    public void SaveScreenshot(string fileName) => KeptPictures.Add(fileName);

    public void Quit() => HasQuit = true;
}
