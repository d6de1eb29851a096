namespace Pellorin.Core;

/// <summary>The whole game. It runs in an application that was started with <see cref="App.Start"/> and goes on frame by frame.</summary>
public static class Game
{
    static readonly Task<(string, string)?> noObstacle = Task.FromResult<(string, string)?>(null);

    static string? localServerUrl;

    /// <summary>While there is one, no city is loaded.</summary>
    internal static Task<(string Message, string File)?> Obstacle { get; private set; } = noObstacle;

    /// <param name="localServer">The base URL of the game server on this machine, if there is one.</param>
    /// <param name="language">Such as fa_IR: chosen from now on, as if in the settings.</param>
    /// <param name="obstacle">
    /// A file or folder of the city's that cannot be read, and the key of the message that tells the player so. Then nothing is loaded.
    /// </param>
    public static void Start(string? localServer = null, string? language = null, Task<(string Message, string File)?>? obstacle = null)
    {
        (localServerUrl, Obstacle) = (localServer, obstacle ?? noObstacle);
        var config = ReadConfig();
        config.RequireKeys();
        // not through UserPrefs, which asks a session for the connection
        if (language != null)
            App.Preferences.SetText($"def_lang_{config.connection}", language);
        GameScenes.Register();
        BuildingTemplates.Register();
        PopupTemplates.Register();
        FloatingItem.RegisterTemplates();
        FullScreenStoryPage.RegisterTemplates();
        ScreenTemplates.Register();
        TooltipTemplates.Register();
        TutorialTemplates.Register();
        App.Scenes.Load("preload");
    }

    /// <summary>Ends it within a second. If that is enough, the server hears what the player did last, and the log is written.</summary>
    public static void End()
    {
        var limit = Task.Delay(TimeSpan.FromSeconds(1), TimeProvider.System);
        var sending = GameManager.instance?.SendEvents() ?? Task.CompletedTask;
        while (!sending.IsCompleted && !limit.IsCompleted)
        {
            App.Frame(); // answers come with one
            Thread.Sleep(1);
        }
        App.Quit();
        Task.WaitAny(Qeltlogger.Flush(), limit);
    }

    /// <summary>The configuration as it is in force on this device. Every session reads it anew.</summary>
    internal static AppConfig ReadConfig()
    {
        var config = AppConfig.Load();
        if (config.connection == AppConfig.Connection.middleeast && AppConfig.isMyCountryTimezone())
        {
            config.connection = AppConfig.Connection.mycountry;
            Qeltlogger.Log("===== Switched to MyCountry... ");
        }
        if (localServerUrl != null)
            config.base_url =
            [
                new(AppConfig.Connection.local, localServerUrl), new(AppConfig.Connection.serverLess, localServerUrl),
                .. config.base_url.Where(server => server.connection is not (AppConfig.Connection.local or AppConfig.Connection.serverLess)),
            ];
        return config;
    }
}
