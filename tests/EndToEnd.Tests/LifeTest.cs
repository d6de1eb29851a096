namespace Pellorin.EndToEnd;

/// <summary>
/// Plays the whole game, as it ships, against its own server: without a window, on a clock that the test moves. Both can be
/// closed and opened again at any moment, and go on with what they have kept.
/// </summary>
public abstract partial class LifeTest : IDisposable
{
    protected static readonly string contentFolder = Path.Combine(AppContext.BaseDirectory, "content");
    protected static readonly GameContent Content = Prepare(new(contentFolder, GameContent.SampleCity));
    static readonly GameContent newCity = Prepare(new(contentFolder));

    /// <summary>In seconds.</summary>
    const double TimeToRead = 0.5;

    readonly GameContent content;

    readonly string folder = Directory.CreateTempSubdirectory("pellorin-life-").FullName;
    readonly List<string> errors = [];
    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;

    /// <param name="isNew">The player begins as everybody does, and not in the grown sample city.</param>
    protected LifeTest(bool isNew = false) : this(isNew ? newCity : Content)
    {
    }

    protected LifeTest(GameContent content)
    {
        this.content = content;
        Log.Written += Note;
        StartServer();
        StartGame();
    }

    /// <summary>No creature stands just where a finger goes, and nobody waits a day for a race.</summary>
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

    /// <summary>Changes the configuration of each session that begins.</summary>
    protected Action<AppConfig> Configure { get; set; } = _ => { };

    /// <summary>Whether the line to the server is up.</summary>
    protected bool IsOnline { get; set; } = true;

    /// <summary>For tests in which the line dies: what the game logs then is no fault.</summary>
    protected bool ExpectsErrors { get; set; }

    protected string ServerFolder => Path.Combine(folder, "server");

    protected LoadData Account => Assert.Single(Server.Accounts).Player;

    protected static Player Player => Player.instance!;

    /// <summary>All that the player has told the server, each action with its details.</summary>
    protected List<string> Told { get; } = [];

    /// <summary>The server ends, and another one begins on what it has kept.</summary>
    protected void StartServer()
    {
        Server?.Dispose(); // or it would go on, and write over what the new one keeps
        Server = new(content, Clock, ServerFolder);
        Broker.Server = Server;
        Server.LinkOpened += link => App.MainThread.Run(() => DeepLinkManager.Application_deepLinkActivated(link));
    }

    /// <summary>The game ends at once, as if its process were killed, and begins anew. It waits until the player can act.</summary>
    protected void StartGame()
    {
        App.Start(new Engine.Platform
        {
            Clock = Clock,
            Device = Device,
            DataFolder = Path.Combine(folder, "game"),
            ContentFolder = contentFolder,
            OpenBrokerConnection = Broker.Open,
            OpenNetwork = cookies => new TestNetwork(cookies, (request, cancellation) =>
                IsOnline ? Server.Handle(request, cancellation) : throw new HttpRequestException("The line is dead.")),
        });
        Game.Start();
        AwaitCity();
    }

    /// <summary>The session ends and another one begins, as after a failure that only this mends.</summary>
    protected void Reload()
    {
        var session = AppController.instance;
        GameManager.instance!.Reload(newSession: true);
        PassUntil(() => AppController.instance != session);
        AwaitCity();
    }

    void AwaitCity()
    {
        PassUntil(() => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled });
        Pass(5);
        TakePresents();
        Pass(0.5);
        NetworkManager.instance!.EventAdded += (_, args) => Told.Add(Describe(args.nevent));
    }

    /// <summary>Closes what a session begins with. A daily present that waits is taken by that.</summary>
    protected virtual void TakePresents() => PopupManager.instance!.RemoveAll();

    /// <summary>Lets time pass in frames.</summary>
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
            Assert.True(i < 2400, "It did not happen within two minutes.");
            if (i > 1200)
                Thread.Sleep(5); // another thread may be slow to begin
            Pass(0.05);
        }
    }

    /// <summary>Tells the server what he has done, without doing it: for what only counts that.</summary>
    protected void Do(string name, int times, params (string, string)[] parameters)
    {
        for (var i = 0; i < times; i++)
            NetworkManager.instance!.AddEvent(name, parameters.ToDictionary());
    }

    /// <summary>What the game answers, as soon as it does.</summary>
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

    /// <summary>What a tap on a thing comes to: the last one lets go, this one is selected.</summary>
    protected void Tap(MapElement element)
    {
        SceneManager.instance!.DispatchEarthTouch(passTrainingLock: false);
        element.Select(false);
        Pass(0.5);
    }

    /// <summary>What a counter says.</summary>
    protected static string? Shown<T>() where T : Hud.Indicator => App.Scenes.Find<T>()?.SceneObject.GetInChildren<Label>()?.Text;

    /// <summary>Chooses a kind from the build menu, and leaves it where the game puts it.</summary>
    protected Building Choose(MapElement.Type type)
    {
        SceneManager.instance!.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(type)!), inLoop: false);
        Pass(0.5);
        return (Building)TileTouchHandler.PREVIEWED_ELEMENT!;
    }

    /// <summary>Confirms the place of what was chosen.</summary>
    protected Building Build(MapElement.Type type)
    {
        var building = Choose(type);
        Screen<ConstructionScreen>().CloseAndConstruct();
        Pass(0.5);
        return building;
    }

    /// <summary>Many keys are put together: only here it shows that one of them has no text.</summary>
    void NoteMissingTexts()
    {
        if (Localization.instance is { loaded: true } texts)
            errors.AddRange(App.Scenes.FindAll<TextLocalization>()
                .Where(text => text.localize).Select(text => text.localizationKey)
                .Where(key => key.Any(char.IsLetter) && !key.Contains(' ') && !texts.HasValueForKey(key)) // numbers and sentences pass
                .Select(key => $"There is no text \"{key}\".").Except(errors).ToList());
    }

    /// <summary>On the screen of the tribe's ship: taps the button of a line, and pays if he is asked to.</summary>
    /// <param name="line">Its place in the list.</param>
    /// <param name="meanwhile">Happens while he thinks about it.</param>
    protected void LoadSlot(int line, Action? meanwhile = null)
    {
        App.Scenes.FindAll<CoopShipLoadItemRenderer>().Single(row => row.index == line).SceneObject.GetInChildren<Button>()!.Click();
        Pass(0.5);
        meanwhile?.Invoke();
        PopupManager.instance!.openPopups.OfType<BuyRequirementsPopup>().SingleOrDefault()?.acceptButton!.Click();
        Pass(0.5);
    }

    /// <summary>Of the race that is over.</summary>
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
        // a dead line is the test's doing
        if (entry.Kind is LogKind.Error or LogKind.Exception && !entry.Text.Contains($"ended with {nameof(NetworkResult.NetworkResultStatus.NetworkError)}"))
            errors.Add(entry.Text + entry.StackTrace);
    }

    /// <summary>No hook, call or handler of the game may have failed.</summary>
    public void Dispose()
    {
        Log.Written -= Note;
        App.Start(new Engine.Platform { DataFolder = folder });
        Qeltlogger.Flush().Wait(); // or the next game would log it
        SynchronizationContext.SetSynchronizationContext(testRunner); // or its next await would wait for a frame that never comes
        TestFolder.Delete(folder);
        GC.SuppressFinalize(this);
        Assert.True(errors.Count == 0 || ExpectsErrors, string.Join("\n", errors));
    }
}
