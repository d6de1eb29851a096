using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Pellorin.Desktop;

/// <summary>The computer on which the game runs: its language, clipboard, web browser and so on.</summary>
sealed class DesktopDevice(string? language, Action<string> keepPicture, Action quit) : IDevice
{
    public string Locale { get; } = (language ?? SystemLanguage()).Replace('_', '-');
    public TimeZoneInfo TimeZone => TimeZoneInfo.Local;
    public string SystemName => RuntimeInformation.OSDescription;
    public string ModelName { get; } = ReadModelName();

    /// <summary>The folder in which the operating system expects the files of this game.</summary>
    public static string DataFolder => Path.Combine(
        OperatingSystem.IsMacOS()
            ? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), "Library", "Application Support")
            : Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "pellorin");

    /// <summary>The display on which windows open, as Linux names it, such as ":0". Empty on other systems.</summary>
    public static string Display { get; } = new[] { "DISPLAY", "WAYLAND_DISPLAY" }
        .Select(Environment.GetEnvironmentVariable).FirstOrDefault(name => !string.IsNullOrEmpty(name)) ?? "";

    public bool KeepsScreenOn
    {
        set
        {
            if (value)
                SDL_DisableScreenSaver();
            else
                SDL_EnableScreenSaver();
        }
    }

    public void OpenLink(string url)
    {
        url = LocalServer.WebHost.ForBrowser(url);
        if (ToWebOrMailAddress(url) is not { } link)
        {
            Log.Error($"\"{url}\" is no web or mail address, and was not opened.");
            return;
        }
        try
        {
            if (Process.Start(new ProcessStartInfo(link) { UseShellExecute = true }) is { } opener)
                Follow(opener, link).LogFailure(nameof(OpenLink));
        }
        catch (Win32Exception error)
        {
            // The error's own message contains the whole link, which may include a phone number. Only the description of the error code is
            // logged.
            Log.Warning($"Nothing opens {Request.WithoutQuery(url)}: {new Win32Exception(error.NativeErrorCode).Message}");
            GUIUtils.OfferToCopyLink(link);
        }
    }

    /// <summary>Returns a web or mail address with its special characters escaped, or null for any other text.</summary>
    /// <remarks>
    /// The system might start a program for any other address. Without the escapes, quotation marks in a mail address could add options to
    /// the command line of the mail program.
    /// </remarks>
    public static string? ToWebOrMailAddress(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var link) && link.Scheme is "http" or "https" or "mailto" ? link.AbsoluteUri : null;

    /// <summary>Waits for the program that should open a link, and offers the player to copy the link if the program fails.</summary>
    /// <remarks>On Linux, the started program only looks for a web browser, and soon exits with an error if there is none.</remarks>
    static async Task Follow(Process opener, string link)
    {
        const int Seconds = 5;
        using (opener)
            if (OperatingSystem.IsLinux() && await Task.Run(() => opener.WaitForExit(Seconds * 1000)) && opener.ExitCode != 0)
                GUIUtils.OfferToCopyLink(link);
    }

    public string Clipboard
    {
        get
        {
            var text = SDL_GetClipboardText();
            var read = Marshal.PtrToStringUTF8(text) ?? "";
            SDL_free(text);
            return read;
        }
        set => _ = SDL_SetClipboardText(value);
    }

    public void Notify(string title, string message) => SystemNotification.Show(title, message).LogFailure(nameof(Notify));

    public void SaveScreenshot(string fileName) => keepPicture(fileName);

    public void Quit() => quit();

    // .NET cannot provide the language, because the game runs with the invariant culture.
    static string SystemLanguage()
    {
        if (OperatingSystem.IsWindows())
        {
            var buffer = new char[85];
            return new(buffer, 0, Math.Max(0, GetUserDefaultLocaleName(buffer, buffer.Length) - 1));
        }
        var language = new[] { "LC_ALL", "LC_MESSAGES", "LANG" }
            .Select(Environment.GetEnvironmentVariable).FirstOrDefault(value => !string.IsNullOrEmpty(value));
        return language?.Split('.', '@')[0] is { } name and not ("C" or "POSIX") ? name : "fa-IR";
    }

    static string ReadModelName()
    {
        const string file = "/sys/devices/virtual/dmi/id/product_name";
        try
        {
            return File.Exists(file) ? File.ReadAllText(file).Trim() : OperatingSystem.IsMacOS() ? "Mac" : "PC";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return "PC";
        }
    }

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_DisableScreenSaver();

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_EnableScreenSaver();

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern int SDL_SetClipboardText([MarshalAs(UnmanagedType.LPUTF8Str)] string text);

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern nint SDL_GetClipboardText();

    [DllImport("SDL2", CallingConvention = CallingConvention.Cdecl)]
    static extern void SDL_free(nint memory);

    [DllImport("kernel32", CharSet = CharSet.Unicode)]
    static extern int GetUserDefaultLocaleName(char[] name, int length);
}
