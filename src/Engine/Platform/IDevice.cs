namespace Pellorin.Engine;

/// <summary>The machine's facts and the few things that only the system can do.</summary>
public interface IDevice
{
    /// <summary>The preference that has <see cref="UniqueId"/>.</summary>
    const string IdKey = "device_id";

    /// <summary>The language of the person at this machine, such as "fa-IR".</summary>
    string Locale { get; }

    TimeZoneInfo TimeZone { get; }
    string SystemName { get; }
    string ModelName { get; }

    /// <summary>Tells this device from others.</summary>
    string UniqueId => App.Preferences.GetId(IdKey);

    /// <summary>What stores know this application by.</summary>
    string ApplicationId => "com.orvik.pellorin";

    /// <summary>The screen does not go dark by itself, though nobody touches anything.</summary>
    bool KeepsScreenOn { set; }

    /// <summary>The text that people have copied; "" when it is none.</summary>
    string Clipboard { get; set; }

    void OpenLink(string url);

    /// <summary>Shows a message of the system's own, above all windows.</summary>
    void Notify(string title, string message);

    /// <summary>Keeps a picture of the next frame among the game's files.</summary>
    void KeepPicture(string fileName);

    /// <summary>Ends the application after the current frame.</summary>
    void Quit();
}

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

    public void KeepPicture(string fileName) => KeptPictures.Add(fileName);

    public void Quit() => HasQuit = true;
}
