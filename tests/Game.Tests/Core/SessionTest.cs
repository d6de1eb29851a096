using System.Net;
using Pellorin.LocalServer;
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Core;

/// <summary>
/// Base class for tests that run whole game sessions against a local server with minimal rules and an empty city. The game has no window,
/// and the test advances its clock.
/// </summary>
public abstract class SessionTest : IDisposable
{
    /// <summary>The temporary folder that contains both the game's content and its saved files.</summary>
    protected string Folder { get; } = Directory.CreateTempSubdirectory("pellorin-session-").FullName;

    /// <summary>The rules that ship with the game.</summary>
    internal static readonly Script GameRules = new GameContent(new Platform().ContentFolder).Rules;

    readonly List<string> errors = [];
    readonly SynchronizationContext? testRunner = SynchronizationContext.Current;

    protected SessionTest()
    {
        App.Start(new Platform { DataFolder = Folder }); // An earlier test may have left a session in the application's static state.
        Log.Written += Note;
        var program = $$"""
            function init() {}
            var Tests = { ResourceCountMultiplier: { getResourceCountMultiplier: () => {{ResourceCountMultiplier}} } };
            var Player = { networkEventAdded() {}, levelUp() {} };
            var QuestController = {
                isQuestButtonVisible: () => false, getAllQuestIdsToShow: () => [], getAllQuestIdsWithState: () => [],
                getAllQuestIdsWithStateAndType: () => [],
            };
            """;
        Server = new(new(Rules, program, JsScriptDecryptor.key, () => NewPlayer("Rovi"), NewPlayer)
        {
            // The minimal rules of these tests define no ship race.
            People = new(Path.Combine(new Platform().ContentFolder, "People")) { Race = null },
        }, Clock, ServerFolder);
        Server.RecordEvents();
        Server.Register().Player.Name = "Rovi";
        Broker.Server = Server;
    }

    /// <summary>
    /// The game multiplies the number of stored items by this factor before it displays the number. The script program returns the factor.
    /// </summary>
    protected virtual int ResourceCountMultiplier => 10;

    protected TestClock Clock { get; } = new(new(2026, 12, 24, 12, 0, 0, TimeSpan.Zero));

    protected GameServer Server { get; private set; }

    protected TestBroker Broker { get; } = new();

    /// <summary>The player's account on the server, with the name Rovi.</summary>
    protected Account Account => Server.Accounts[0];

    /// <summary>Whether the game was played on this device before, so that the device has saved the account's login key.</summary>
    protected bool HasPlayedBefore { get; set; } = true;

    /// <summary>All HTTP requests that the game has sent.</summary>
    protected List<(string Url, byte[] Body, DateTimeOffset Time)> Requests { get; } = [];

    protected NoDevice Device { get; set; } = new();

    protected ISoundOutput Sound { get; init; } = new NoSound();

    /// <summary>Changes the configuration of each session during its first loading state.</summary>
    protected Action<AppConfig> Configure { get; set; } = _ => { };

    /// <summary>The rules that the server sends to the game. A test changes them before <see cref="StartGame"/>.</summary>
    protected Script Rules { get; } = CreateMinimalRules();

    /// <summary>The loading states that the current session has reached, in order.</summary>
    protected List<AppController.LoadingStates> States { get; } = [];

    string ServerFolder => Path.Combine(Folder, "server");

    protected static AppController Controller => AppController.instance!;

    protected void StartGame()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "Texts"));
        foreach (var asset in (string[])["app-data.xml", "assets-data.xml", "tiles-data.xml"])
            File.Copy(Path.Combine(new Platform().ContentFolder, "Texts", asset), Path.Combine(Folder, "Texts", asset), overwrite: true);
        AddShippedRules(Rules);
        Server.Content.WriteLoadData(Folder);
        App.Start(new Platform
        {
            Clock = Clock, Device = Device, Sound = Sound, DataFolder = Folder, ContentFolder = Folder, OpenNetwork = OpenNetwork,
            OpenBrokerConnection = Broker.Open,
        });
        if (HasPlayedBefore)
            App.Preferences.SetText("salt_local", Account.Player.Salt);
        Game.Start();
        // A placeholder for popups that have no template of their own.
        Templates.Add("*_Popup", name => new(name, Box.Fill()) { new BaseConfirmPopup() });
        PassUntil(() => AppController.instance != null);
        FollowStates();
    }

    protected void FollowStates() => Controller.StateChanged += (_, args) => States.Add(args.loadingState);

    /// <summary>Ends the server and starts another one with the data that it has saved.</summary>
    protected void RestartServer()
    {
        Server.Dispose();
        Server = new(Server.Content, Clock, ServerFolder);
        Server.RecordEvents();
        Broker.Server = Server;
    }

    /// <summary>Advances the clock in frames of the given length, in seconds.</summary>
    protected void Pass(double seconds, double frame = 0.02)
    {
        for (var passed = 0.0; passed < seconds - 0.001; passed += frame)
        {
            Clock.PassFrame(frame);
            if (AppController.instance is { loadingState: AppController.LoadingStates.loadingUser } controller)
                Configure(controller.appConfig);
        }
    }

    protected int Count(string path) => Requests.Count(request => request.Url.EndsWith(path));

    HttpMessageHandler OpenNetwork(CookieContainer cookies) => new TestNetwork(cookies, async (message, cancellation) =>
    {
        var body = message.Content == null ? [] : await message.Content.ReadAsByteArrayAsync(cancellation);
        Requests.Add((message.RequestUri!.ToString(), body, Clock.GetUtcNow()));
        return await Server.Handle(message, cancellation);
    });

    protected void PassUntil(Func<bool> condition)
    {
        for (var i = 0; !condition(); i++)
        {
            Assert.True(i < 6000, "The condition was not met within two minutes.");
            if (i > 3000)
                Thread.Sleep(1); // A background thread may be slow to start.
            Pass(0.02);
        }
    }

    static LoadData NewPlayer(string name) => new()
    {
        Name = name, Salt = "", Money = 100, Pearl = 5, Xp = 3, Level = 1, TutorStep = "finished", Group = "", InvitationCode = "",
        Supports = [], Residents = [], Ports = [], Obstacles = [], Decorations = [], Factories = [], Orders = [], Storage = [],
        SettingsData = new() { SettingsData = new() { ["background.state"] = "2" }, IsFilled = true },
    };

    static Script CreateMinimalRules()
    {
        var rules = NewRules();
        foreach (var name in (string[])["NETWORK_BATCH_THRESHOLD", "NETWORK_BATCH_TIMEOUT", "NETWORK_BATCH_AGILE_TIMEOUT",
                     "NETWORK_RETRY_COUNT", "HTTPREQUEST_TIMEOUT_INITIAL", "HTTPREQUEST_TIMEOUT_MULTIPLIER", "HTTPREQUEST_TIMEOUT_MAX"])
            rules.Constant(name, "5");
        rules.Constant("CHARACTER_BUILDER_IS_ACTIVE", "0");
        rules.Formula("get_extension_positions", Return(ListOf()));
        rules.Formula("get_max_xp_by_level", Return(0));
        rules.Formula("get_indicator_show_level", Return(1));
        rules.Formula("get_indicator_hide_level", Return(1000));
        rules.Formula("is_player_in_lumbrin_event", Return(0));
        rules.Formula("get_proper_broker_hostname", Return("broker")).Formula("get_proper_broker_port", Return(1883));
        rules.Formula("get_service_hostname", Return("http://server"));
        rules.Instance("player").Set("maxXp", 100).Set("maxDailyRewardIteration", 5).Set("dailyRewards", ListOf()).Set("orderPlaces", 0)
            .Set("orderCount", 0);
        return rules;
    }

    /// <summary>
    /// Adds all other constants, formulas and singletons of the shipped rules, so that a new rule need not be repeated here. Each test adds
    /// the tutorial and the types of buildings and products that it needs.
    /// </summary>
    static void AddShippedRules(Script rules)
    {
        Add(rules.Constants, GameRules.Constants, constant => constant.Name);
        Add(rules.Formulas, GameRules.Formulas, formula => formula.Name);
        foreach (var single in GameRules.Instances.Where(instance => instance is { Parent: null, Name: not "tutorialLogic" }))
            Add((rules.Instances.Find(known => known.Name == single.Name) ?? rules.Instance(single.Name)).Attributes,
                single.Attributes, attribute => attribute.Name);

        static void Add<T>(List<T> known, List<T> tables, Func<T, string> name) =>
            known.AddRange([.. tables.ExceptBy(known.Select(name), name)]);
    }

    void Note(LogEntry entry)
    {
        if (entry.Kind is LogKind.Error or LogKind.Exception)
            errors.Add(entry.Text + entry.StackTrace);
    }

    /// <summary>Ends the game and its server. Fails the test if a hook, call or handler of the game has logged an error.</summary>
    public void Dispose()
    {
        Log.Written -= Note;
        App.Start(new Platform { DataFolder = Folder });
        // Otherwise the test runner's next await would wait for a frame that never runs.
        SynchronizationContext.SetSynchronizationContext(testRunner);
        Server.Dispose();
        TestFolder.Delete(Folder);
        GC.SuppressFinalize(this);
        Assert.True(errors.Count == 0, string.Join("\n", errors));
    }
}
