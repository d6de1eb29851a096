namespace Pellorin.Core;

/// <summary>Starts and ends the game. <see cref="App.Start"/> must be called first.</summary>
public static class Game
{
    static readonly Task<(string, string)?> noObstacle = Task.FromResult<(string, string)?>(null);

    static string? localServerUrl;

    /// <summary>A check for unreadable files that prevent the city from being loaded. Its result is null if there is no problem.</summary>
    /// <remarks>Otherwise, the result contains a text key for the message to the player, and the path of the damaged file.</remarks>
    internal static Task<(string Message, string File)?> Obstacle { get; private set; } = noObstacle;

    /// <summary>Starts the game: reads the configuration, registers all templates and opens the first scene.</summary>
    /// <param name="localServer">The base URL of the game server on this computer, or null if there is none.</param>
    /// <param name="language">
    /// The language to use from now on, such as "fa_IR", as if the player had chosen it in the settings. Null keeps the current one.
    /// </param>
    /// <param name="obstacle">
    /// A task that checks whether the city's files can be read. Its result names an unreadable file or folder, and the text key of a
    /// message for the player. Then no city is loaded.
    /// </param>
    public static void Start(string? localServer = null, string? language = null, Task<(string Message, string File)?>? obstacle = null)
    {
        (localServerUrl, Obstacle) = (localServer, obstacle ?? noObstacle);
        var config = ReadConfig();
        config.RequireKeys();
        // This cannot use UserPrefs, which needs the connection of a session. No session exists yet.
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

    /// <summary>
    /// Ends the game within a second. In this time, sends the player's last actions to the server and writes the log, if possible.
    /// </summary>
    public static void End()
    {
        Building.EDIT_MODE = false; // Puts down a building that the player is moving, so that it keeps its new position.
        var limit = Task.Delay(TimeSpan.FromSeconds(1), TimeProvider.System);
        var sending = GameManager.instance?.SendEvents() ?? Task.CompletedTask;
        while (!sending.IsCompleted && !limit.IsCompleted)
        {
            App.Frame(); // The game processes the server's response only during a frame.
            Thread.Sleep(1);
        }
        App.Quit();
        Task.WaitAny(Qeltlogger.Flush(), limit);
    }

    /// <summary>Reads the configuration and adapts it to the device's time zone and to a game server on this computer.</summary>
    /// <remarks>Each session reads the configuration again.</remarks>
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
                .. config.base_url.Where(server =>
                    server.connection is not (AppConfig.Connection.local or AppConfig.Connection.serverLess)),
            ];
        return config;
    }
}
