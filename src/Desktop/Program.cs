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
    return Refuse($"{error.Message}; --help tells the options", 2);
}
if (options.WantsHelp || options.Screenshot != null)
    JoinConsole();
if (options.WantsHelp)
{
    Console.Write(Options.Help);
    return 0;
}

Log.Written += entry =>
{
    var console = entry.Kind == LogKind.Info ? Console.Out : Console.Error;
    console.WriteLine(entry.StackTrace is "" ? entry.Text : $"{entry.Text}\n{entry.StackTrace}");
};
AppDomain.CurrentDomain.UnhandledException += (_, failure) => Log.Error((Exception)failure.ExceptionObject, "a thread that nobody watched");
TaskScheduler.UnobservedTaskException += (_, failure) =>
{
    // the broker's package leaves it at that when a line to it is cut off
    if (failure.Exception.InnerException is not MqttCommunicationException)
        Log.Error(failure.Exception, "a task that nobody awaited");
};

// a sample leaves no grown city to somebody who has none yet: he will begin with the story
if (options is { DataFolder: null } and ({ Screenshot: not null } or { Show: not null }) && !Directory.Exists(CityFiles.ServerFolder(Machine.DataFolder)))
    options = options with { DataFolder = Path.Combine(Machine.DataFolder, "Samples") };
var folder = options.DataFolder ?? Machine.DataFolder;
using var game = new OnlyGame(folder);
if (!game.IsFirst)
{
    if (options.SuitsRunningGame && game.HandOver(options.Link))
        return 0;
    if (!game.IsFirst) // or the other one has ended meanwhile
        return Refuse(options.SuitsRunningGame
            ? "The game runs already, and does not answer; --data FOLDER takes another folder"
            : "The game runs already. Close it first, and start it again with these options; or begin another city with --data FOLDER");
}
if (MainWindow.FindTrouble() is { } noWindow)
    return Refuse(noWindow);

WarmUp.Begin();
var unreadable = CityFiles.FindUnreadable(folder);
var preferences = new Preferences(folder);
var device = preferences.GetId(IDevice.IdKey);
// the game need not wait for its server, which starts beside the window
var server = Task.Run(() =>
{
    var server = new GameServer(
        new GameContent(Path.Combine(AppContext.BaseDirectory, "content"), options.City),
        folder: unreadable == null ? CityFiles.ServerFolder(folder) : null,
        device: device);
    server.Letters.Arrived += letter => App.MainThread.Run(() => LetterBox.Open(letter).LogFailure(nameof(LetterBox)));
    server.LinkOpened += link => App.MainThread.Run(() => DeepLinkManager.Application_deepLinkActivated(link));
    return server;
});
// always the same address: a payment page may be open from the last time, and others may play here
var secret = preferences.GetId("server_secret");
var host = Task.Run(() => new WebHost(server, port: 1882, brokerPort: 1883, secret));
Task.Run(async () => await GameServer.Rehearse((await (await host).Game).Content)).LogFailure("rehearsing a sign-up");

// not disposed: the system does that with the process, while a software renderer on a busy machine may wait for itself for ever
var window = new MainWindow(options);
window.Opened += options.Show == "gallery" ? Gallery.Open : StartGame;

void StartGame()
{
    if (AppConfig.Load().connection == AppConfig.Connection.serverLess)
        server.Result.Content.WriteLoadData(App.Platform.ContentFolder);
    Game.Start(host.Result.Url, options.Language, FindObstacle());
    SavingWatch.Run(() => server.IsCompletedSuccessfully ? server.Result.UnwritableFolder : null).LogFailure(nameof(SavingWatch));
    if (options.Link != "")
        DeepLinkManager.Application_deepLinkActivated(options.Link);
    game.Listen(link =>
    {
        if (link != "")
            DeepLinkManager.Application_deepLinkActivated(link);
        window.ComeToFront();
    });
}

// in place of a city that cannot be read a new one would begin
async Task<(string, string)?> FindObstacle()
{
    if (unreadable != null)
        return ("city_not_readable_message", unreadable);
    await Task.WhenAny(server);
    return server.IsCompletedSuccessfully && server.Result.DamagedFile is { } damaged ? ("city_damaged_message", damaged) : null;
}

// a game that is told to end says goodbye as if its window was closed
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
    return Refuse("No window can be opened: OpenGL is missing, which comes with the graphics card's driver");
}
catch (NotSupportedException error) when (options.Show != null)
{
    return Refuse($"--show {options.Show} {error.Message}");
}
if (server.IsCompletedSuccessfully)
    server.Result.Dispose(); // it saves once more what a full disk did not take
return 0;

static int Refuse(string why, int code = 1)
{
    JoinConsole();
    Console.Error.WriteLine(why);
    return code;
}

// On Windows the game has no console. It answers in the one that it was called from, but plays without it, or would end with it.
static void JoinConsole()
{
    const int Callers = -1;
    if (OperatingSystem.IsWindows())
        AttachConsole(Callers);

    [DllImport("kernel32")]
    static extern int AttachConsole(int process);
}
