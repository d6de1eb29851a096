using System.Text.RegularExpressions;

namespace Pellorin.EndToEnd;

/// <summary>
/// The base class of tests that play the complete game against its own server, without a window and on a clock that the test moves.
/// </summary>
/// <remarks>A test can end and restart the game and the server at any time. Both continue with the data that they have saved.</remarks>
public abstract partial class GameplayTest : IDisposable, ICrashReports
{
    protected static readonly string contentFolder = Path.Combine(AppContext.BaseDirectory, "content");
    protected static readonly GameContent Content = Prepare(new(contentFolder, GameContent.SampleCity));
    static readonly GameContent newCity = Prepare(new(contentFolder));

    /// <summary>The shortest time in seconds after which <see cref="Pass"/> also looks for missing texts.</summary>
    const double TimeToRead = 0.5;

    readonly GameContent content;

    readonly string folder = Directory.CreateTempSubdirectory("pellorin-life-").FullName;
    readonly List<string> errors = [];
    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;

    /// <param name="isNew">Whether the player starts with the city of a new player instead of the large sample city.</param>
    protected GameplayTest(bool isNew = false) : this(isNew ? newCity : Content)
    {
    }

    protected GameplayTest(GameContent content)
    {
        this.content = content;
        Log.Written += Note;
        StartServer();
        StartGame();
    }

    /// <summary>
    /// Adapts the content for tests: a ship race starts every two hours, and no creatures walk through the city, where they could catch
    /// clicks.
    /// </summary>
    protected static GameContent Prepare(GameContent content)
    {
        content.People.Race = content.People.Race! with { Interval = 7200, Enrolment = 1200, SlotTime = 240, ShipTime = 3000 };
        content.Rules.Constants.Single(constant => constant.Name == "CHARACTER_BUILDER_IS_ACTIVE").Expression = 0;
        return content;
    }

    protected TestClock Clock { get; } = new(new(2026, 12, 24, 12, 0, 0, TimeSpan.Zero));

    protected GameServer Server { get; private set; } = null!;

    protected NoDevice Device { get; } = new();

    protected TestBroker Broker { get; } = new();

    /// <summary>Changes the configuration of each new session while the session loads.</summary>
    protected Action<AppConfig> Configure { get; set; } = _ => { };

    /// <summary>Whether the game can reach the server.</summary>
    protected bool IsOnline { get; set; } = true;

    /// <summary>A regular expression for errors that the game may log without letting the test fail.</summary>
    /// <remarks>The default allows errors about interrupted requests, and about money that a test gives the player.</remarks>
    protected string ExpectedErrors { get; set; }
        = "HttpRequest to |Request failed |NetworkError|GameSessionInvalidated|Server not available|'reasonEvent' is NotSet";

    protected string ServerFolder => Path.Combine(folder, "server");

    protected LoadData Account => Assert.Single(Server.Accounts).Player;

    protected static Player Player => Player.instance!;

    /// <summary>The events that the game has reported to the server, each as one line of text with its parameters.</summary>
    protected List<string> SentEvents { get; } = [];

    /// <summary>Ends the server, if there is one, and starts a new server with the saved data.</summary>
    protected void StartServer()
    {
        Server?.Dispose(); // Otherwise the old server would continue to run and overwrite the files of the new one.
        Server = new(content, Clock, ServerFolder);
        Server.RecordEvents();
        Broker.Server = Server;
        Server.LinkOpened += link => App.MainThread.Run(() => DeepLinkManager.Application_deepLinkActivated(link));
    }

    /// <summary>Ends the game as if its process had been killed, starts it again, and waits until the player can act.</summary>
    protected void StartGame()
    {
        if (SentryLogger.Client == this)
            Qeltlogger.Flush().Wait(); // Otherwise the last errors before a restart would be lost.
        App.Start(new Engine.Platform
        {
            Clock = Clock,
            Device = Device,
            DataFolder = Path.Combine(folder, "game"),
            ContentFolder = contentFolder,
            OpenBrokerConnection = Broker.Open,
            OpenNetwork = cookies => new TestNetwork(cookies, (request, cancellation) =>
                IsOnline ? Server.Handle(request, cancellation) : throw new HttpRequestException("There is no connection.")),
        });
        SentryLogger.Client = this;
        Game.Start();
        AwaitCity();
    }

    /// <summary>Starts a new session, as the game does after an error from which the current session cannot recover.</summary>
    protected void Reload()
    {
        var session = AppController.instance;
        GameManager.instance!.Reload(newSession: true);
        PassUntil(() => AppController.instance != session);
        AwaitCity();
    }

    /// <summary>Visits the city of the given player, or returns to the player's own city if the name is empty.</summary>
    protected void VisitCity(string owner)
    {
        GameManager.instance!.VisitMap(owner, flushEvents: true);
        PassUntil(() => AppController.MAP_VISIT == (owner != "")
            && AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
    }

    void AwaitCity()
    {
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        // Otherwise, an offer of the store could cover the city at any time.
        SetTimeOfLastOffers(int.MaxValue);
        Pass(5);
        CloseFirstPopups();
        Pass(0.5);
        NetworkManager.instance!.EventAdded += (_, args) => SentEvents.Add(Describe(args.nevent));
    }

    /// <summary>Sets when the store's offers have last opened by themselves, in seconds since 1970.</summary>
    protected static void SetTimeOfLastOffers(int time)
    {
        UserPrefs.SetInt(UserPrefs.prefKey.last_bundle_promotion_utc_time, time);
        UserPrefs.SetInt(UserPrefs.prefKey.last_rovuv_promotion_utc_time, time);
    }

    /// <summary>
    /// Closes the popups that open at the start of a session. If the daily present is among them, the player receives it.
    /// </summary>
    protected virtual void CloseFirstPopups() => PopupManager.instance!.RemoveAll();

    /// <summary>Runs frames until the given time has passed.</summary>
    /// <param name="frame">The length of a frame in seconds.</param>
    protected void Pass(double seconds, double frame = 0.05)
    {
        for (var passed = 0.0; passed < seconds - 0.001; passed += frame)
        {
            Clock.PassFrame(frame);
            if (AppController.instance is { loadingState: AppController.LoadingStates.loadingUser } controller)
                Configure(controller.appConfig);
        }
        if (seconds >= TimeToRead)
            NoteMissingTexts();
    }

    protected void PassUntil(Func<bool> condition)
    {
        for (var i = 0; !condition(); i++)
        {
            Assert.True(i < 2400, "The condition was not met within two minutes.");
            if (i > 1200)
                Thread.Sleep(5); // Another thread may need real time to finish its work.
            Pass(0.05);
        }
    }

    /// <summary>
    /// Reports an event to the server without performing the player's action, for tests in which only the number of events matters.
    /// </summary>
    protected void Do(string name, int times, params (string, string)[] parameters)
    {
        for (var i = 0; i < times; i++)
            NetworkManager.instance!.AddEvent(name, parameters.ToDictionary());
    }

    /// <summary>Runs frames until the task has finished, and returns its result.</summary>
    protected T Ask<T>(Task<T> question)
    {
        Ask((Task)question);
        return question.Result;
    }

    protected void Ask(Task question)
    {
        PassUntil(() => question.IsCompleted);
        question.GetAwaiter().GetResult();
    }

    /// <summary>Selects a map element and deselects the previous one, as a tap does, but without simulating the touch.</summary>
    protected void Tap(MapElement element)
    {
        SceneManager.instance!.DispatchEarthTouch(passTrainingLock: false);
        element.Select(false);
        Pass(0.5);
    }

    /// <summary>Returns the text of a counter, such as the player's money.</summary>
    protected static string? Shown<T>() where T : Hud.Indicator => App.Scenes.Find<T>()?.SceneObject.GetInChildren<Label>()?.Text;

    /// <summary>
    /// Chooses a building type in the build menu. The new building stays where the game proposes it, until the player confirms it.
    /// </summary>
    protected Building Choose(MapElement.Type type)
    {
        SceneManager.instance!.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(type)!), inLoop: false);
        Pass(0.5);
        return (Building)TileTouchHandler.PREVIEWED_ELEMENT!;
    }

    /// <summary>Chooses a building type in the build menu and confirms the position that the game proposes.</summary>
    protected Building Build(MapElement.Type type)
    {
        var building = Choose(type);
        Screen<ConstructionScreen>().CloseAndConstruct();
        Pass(0.5);
        return building;
    }

    /// <summary>
    /// Records an error for each visible text key that has no text. The game composes many keys at run time, so only a running game shows
    /// whether they exist.
    /// </summary>
    void NoteMissingTexts()
    {
        if (Localization.instance is { loaded: true } texts)
            errors.AddRange(App.Scenes.FindAll<TextLocalization>()
                .Where(text => text.localize).Select(text => text.localizationKey)
                // Texts without letters and whole sentences are not keys.
                .Where(key => key.Any(char.IsLetter) && !key.Contains(' ') && !texts.HasValueForKey(key))
                .Select(key => $"There is no text \"{key}\".").Except(errors).ToList());
    }

    /// <summary>
    /// Presses the button of a row on the screen of the tribe's ship, and pays if a popup offers the missing goods for gems.
    /// </summary>
    /// <param name="meanwhile">Called while the popup is open.</param>
    protected void LoadSlot(int line, Action? meanwhile = null)
    {
        App.Scenes.FindAll<CoopShipLoadItemRenderer>().Single(row => row.index == line).SceneObject.GetInChildren<Button>()!.Click();
        Pass(0.5);
        meanwhile?.Invoke();
        PopupManager.instance!.openPopups.OfType<BuyRequirementsPopup>().SingleOrDefault()?.acceptButton!.Click();
        Pass(0.5);
    }

    /// <summary>Opens the reward chest of the finished ship race and takes one of its rewards.</summary>
    /// <param name="option">The index of the reward.</param>
    protected void OpenChest(int option)
    {
        Navigator.instance!.PopAll(quick: true);
        CoopManager.instance!.OpenProperView();
        Pass(8);
        App.Scenes.Find<CoopRewardButtonItemRenderer>()!.owner!.ItemClicked(option, dispatchChangeEvent: true);
        Pass(3);
    }

    static string Describe(NetworkEvent told) =>
        $"{told.Type} {string.Join(" ", (told.Parameters ?? []).Where(detail => detail.Key is not ("cgem" or "cct")).Select(detail => $"{detail.Key}={detail.Value}"))}".Trim();

    void Note(LogEntry entry)
    {
        if (entry.Kind is LogKind.Error or LogKind.Exception)
            errors.Add(entry.Text + entry.StackTrace);
    }

    /// <summary>Records an error if the game has requested an animation or an image that does not exist.</summary>
    /// <remarks>The game itself only logs a warning, and continues without the animation or the image.</remarks>
    void ICrashReports.AddBreadcrumb(string message)
    {
        if (Regex.IsMatch(message, @"has no motion|There is no drawing|Sprite \S+ Does not exist"))
            errors.Add(message);
    }

    /// <summary>Records an error from the game's own log. The game also writes errors there that it has caught.</summary>
    void ICrashReports.Send(string message, string level, string userName, string userId) => errors.Add(message);

    /// <summary>Ends the game, and fails the test if the game has logged an unexpected error.</summary>
    public void Dispose()
    {
        Log.Written -= Note;
        Qeltlogger.Flush().Wait(); // Otherwise the last errors would be lost.
        App.Start(new Engine.Platform { DataFolder = folder });
        Qeltlogger.Flush().Wait(); // Otherwise the next test's game would write these messages to its own log.
        // Otherwise the next await of the test runner would wait for a frame that never runs.
        SynchronizationContext.SetSynchronizationContext(testRunner);
        TestFolder.Delete(folder);
        GC.SuppressFinalize(this);
        errors.RemoveAll(error => Regex.IsMatch(error, ExpectedErrors));
        Assert.True(errors.Count == 0, string.Join("\n", errors));
    }
}
