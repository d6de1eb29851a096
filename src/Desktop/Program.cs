using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Graphics;
using MQTTnet.Exceptions;
using Pellorin.Desktop;
using Pellorin.LocalServer;

Options options;
try
{
    options = Options.Parse(args);
}
catch (ArgumentException error)
{
    return Refuse($"{error.Message}\nTo list all options, use --help.", 2);
}
if (options.WantsHelp || options.Screenshot != null)
    JoinConsole();
if (options.WantsHelp)
{
    Console.Write(Options.Help);
    return 0;
}

Log.Written += entry => Print(entry.Kind == LogKind.Info ? Console.Out : Console.Error,
    entry.StackTrace is "" ? entry.Text : $"{entry.Text}\n{entry.StackTrace}");
Qeltlogger.ErrorLogged += error => Print(Console.Error, error);
AppDomain.CurrentDomain.UnhandledException += (_, failure) =>
{
    Log.Error((Exception)failure.ExceptionObject, "a thread that nobody watched");
    // The process ends after this handler, before the log file would be written the next time.
    Qeltlogger.Flush().Wait(TimeSpan.FromSeconds(2));
};
TaskScheduler.UnobservedTaskException += (_, failure) =>
{
    // The MQTT package does not await its own task when a connection to the broker is interrupted. This is no error of the game.
    if (failure.Exception.InnerException is not MqttCommunicationException)
        Log.Error(failure.Exception, "a task that nobody awaited");
};

// If the player has no city yet, samples are stored in a separate folder. Otherwise, the sample city would become the player's own, and the
// opening story would be skipped.
if (options is { DataFolder: null } and ({ Screenshot: not null } or { Show: not null })
    && !Directory.Exists(CityFiles.ServerFolder(DesktopDevice.DataFolder)))
    options = options with { DataFolder = Path.Combine(DesktopDevice.DataFolder, "Samples") };
var folder = options.DataFolder ?? DesktopDevice.DataFolder;
using var game = new SingleInstance(folder);
if (!game.IsFirst)
{
    if (options.SuitsRunningGame && game.HandOver(options.Link))
        return 0;
    // HandOver also returns false if the other game has exited before it answered. Then this game may start.
    if (!game.IsFirst)
        return Refuse(options.SuitsRunningGame
            ? "The game is already running, but it does not answer. End it first, or play another city with --data FOLDER."
            : "The game is already running. Close it before you use these options, or play another city with --data FOLDER.");
}
if (MainWindow.FindWindowError() is { } noWindow)
    return Refuse(noWindow);

WarmUp.Begin();
var unreadable = CityFiles.FindUnreadable(folder);
var preferences = new Preferences(folder);
var device = preferences.GetId(IDevice.IdKey);
// The server starts on another thread while the window opens. The game does not have to wait for it.
var server = Task.Run(() =>
{
    var server = new GameServer(
        new GameContent(Path.Combine(AppContext.BaseDirectory, "content"), options.City),
        folder: unreadable == null ? CityFiles.ServerFolder(folder) : null,
        device: device);
    server.Letters.Arrived += letter => App.MainThread.Run(() => MailNotifier.Open(letter).LogFailure(nameof(MailNotifier)));
    server.LinkOpened += link => App.MainThread.Run(() => DeepLinkManager.Application_deepLinkActivated(link));
    return server;
});
// Always use the same port and secret, because a payment page from the last session may still be open. The secret is necessary because
// other users of this computer can reach the port, too.
var secret = preferences.GetId("server_secret");
var host = Task.Run(() => new WebHost(server, port: 1882, brokerPort: 1883, secret));
Task.Run(async () => await GameServer.RunFirstSignUp((await (await host).Game).Content)).LogFailure("rehearsing a sign-up");

// The window is not disposed, because the system frees it with the process. With a software renderer on a busy computer, disposing it could
// block forever.
var window = new MainWindow(options);
window.Opened += StartGame;

void StartGame()
{
    if (AppConfig.Load().connection == AppConfig.Connection.serverLess)
        server.Result.Content.WriteLoadData(App.Platform.ContentFolder);
    Game.Start(host.Result.Url, options.Language, FindObstacle());
    SavingMonitor.Run(() => server.IsCompletedSuccessfully ? server.Result.UnwritableFolder : null).LogFailure(nameof(SavingMonitor));
    if (options.Link != "")
        DeepLinkManager.Application_deepLinkActivated(options.Link);
    game.Listen(link =>
    {
        if (link != "")
            DeepLinkManager.Application_deepLinkActivated(link);
        window.ComeToFront();
    });
}

// Returns the message that is displayed instead of the city if the city's files cannot be read. Without this message, the player would
// start with a new city.
async Task<(string, string)?> FindObstacle()
{
    if (unreadable != null)
        return ("city_not_readable_message", unreadable);
    await Task.WhenAny(server);
    return server.IsCompletedSuccessfully && server.Result.DamagedFile is { } damaged ? ("city_damaged_message", damaged) : null;
}

// If the system asks the process to end, the game exits as if the player had closed its window.
void End(PosixSignalContext signal)
{
    signal.Cancel = true;
    window.Exit();
}

using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
try
{
    window.Run();
}
catch (NoSuitableGraphicsDeviceException)
{
    return Refuse("The game cannot open a window, because OpenGL is missing. Install the driver of your graphics card.");
}
catch (NotSupportedException error) when (options.Show != null)
{
    return Refuse($"--show {options.Show} {error.Message}");
}
if (server.IsCompletedSuccessfully)
    // Dispose saves the city once more, because a disk that was full may have space again.
    server.Result.Dispose();
return 0;

static void Print(TextWriter console, string text)
{
    try
    {
        console.WriteLine(text);
    }
    catch (Exception error) when (error is IOException or UnauthorizedAccessException)
    {
        // The terminal has been closed, the game was started without one, or the output goes to a file on a full disk.
    }
}

static int Refuse(string why, int code = 1)
{
    JoinConsole();
    Console.Error.WriteLine(why);
    return code;
}

// On Windows, the game has no console. It displays messages in the console from which it was started. It does not use that console while
// playing, because the game would end when the console is closed.
static void JoinConsole()
{
    const int Callers = -1;
    if (OperatingSystem.IsWindows())
        AttachConsole(Callers);

    [DllImport("kernel32")]
    static extern int AttachConsole(int process);
}
