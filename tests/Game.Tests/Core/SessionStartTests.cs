/*
 * Checks the way from the start of a session to loaderKilled: the order of the loading states, the
 * hooks that objects receive, the log, the update question, and the handling of unusable scripts
 * or player data. The tests change the rules, the server's replies or the local cache, then pass
 * time and look at the state that was reached. Comparisons such as <= loadingMap rely on the enum
 * listing the states in the order in which they occur.
 */
using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Core;

public class SessionStartTests : SessionTest
{
    /// <summary>
    /// Records which hooks of LoadingStateHandler it receives, and in what order.
    /// </summary>
    sealed class Witness : LoadingStateHandler
    {
        public List<string> Hooks { get; } = [];

        protected override Task OnSceneLoaded() => Tell("scene");

        protected override Task OnMapLoaded() => Tell("map");

        protected override Task OnLoaderKilled() => Tell("game");

        Task Tell(string hook)
        {
            Hooks.Add(hook);
            // Throws after the hook was recorded, and before any task is returned. Since the game
            // hook is still expected afterwards, the error must stop neither this object's later
            // hooks nor those of others.
            return hook == "map" ? throw new InvalidOperationException("This error must not affect other objects.") : Task.CompletedTask;
        }
    }

    /// <summary>
    /// Each entry makes the server's data unusable in one way. The theory passes only the keys,
    /// since attribute arguments cannot be delegates.
    /// </summary>
    static readonly Dictionary<string, Action<LoadData>> damages = new()
    {
        ["no rules"] = data => data.ScriptAST = null,
        ["rules without a constant"] = data => data.ScriptAST?.Constants.RemoveAll(constant => constant.Name == "NETWORK_RETRY_COUNT"),
        ["a program that cannot be read"] = data => data.JsScript = [1, 2, 3],
        ["a player without settings"] = data => data.SettingsData.IsFilled = false,
    };

    [Fact]
    public void Objects_get_the_hooks_of_the_current_and_all_later_loading_states()
    {
        var witnesses = new List<(AppController.LoadingStates Born, Witness Witness)>();
        StartGame();
        // Creates a witness inside the event of each state, so there is one for each moment at
        // which an object can appear during loading.
        Controller.StateChanged += (_, args) => Create(args.loadingState);
        var awake = new List<AppController.LoadingStates>();
        // Collects the states in which the device keeps its screen on. It must do so while the
        // game loads, but no longer in loaderKilled.
        Controller.StateChanged += (_, args) => awake.AddRange(Device.KeepsScreenOn ? [args.loadingState] : []);
        PassUntil(() => Controller.loadingState == loaderKilled);
        // One more witness, created after loading has ended and outside any event. It must still
        // get the last hook, for which the short wait below leaves time.
        Create(loaderKilled);
        Pass(0.1);

        // Each state must be reached exactly once, in the order of the enum.
        Assert.Equal(Enum.GetValues<AppController.LoadingStates>(), States);
        Assert.Equal([loadingUser, playerLoadBegan, requestPlayerLoadData, startInitPlayer, loadingScene, loadingMap, loaded], awake);
        // A late object catches up on the hook of the current state but not on older ones. One
        // created in loadingMap still gets all three, one created in loaded misses the scene, and
        // one created in loaderKilled gets only the last.
        foreach (var (born, witness) in witnesses)
            Assert.Equal(born switch
            {
                <= loadingMap => ["scene", "map", "game"],
                loaded => ["map", "game"],
                _ => ["game"],
            }, witness.Hooks);

        void Create(AppController.LoadingStates state)
        {
            var witness = new Witness();
            witnesses.Add((state, witness));
            App.Scenes.Keep(new SceneObject("Witness") { witness });
        }
    }

    /// <summary>The first line must not mention a state of the previous session.</summary>
    [Fact]
    public void The_log_contains_the_time_of_each_loading_state()
    {
        StartGame();
        // The number is the test clock's noon in Unix seconds, and 0.06 seconds are three frames
        // of 0.02. The line break right after the first time rules out a reference to an earlier
        // state.
        string[] expected =
        [
            "INFO | loadingUser at 1798113600\n",
            "INFO | playerLoadBegan at 1798113600 - 00:00:00.0600000 seconds since loadingUser\n",
            "INFO | loaded at 1798113600 - 00:00:00 seconds since Residencies\n",
        ];
        // Lines reach the file from the background, so the test reads it again after each frame
        // until all are there.
        PassUntil(() => ReadLog() is var log && expected.All(log.Contains));

        static string ReadLog()
        {
            // Holding the semaphore keeps the writer away from the file during the read. The
            // finally block gives it back even if reading fails, as logging would otherwise stop.
            LogFileWriter.semaphoreQueue.Wait();
            try
            {
                return File.Exists(LoggerConfig.LogFileName) ? File.ReadAllText(LoggerConfig.LogFileName) : "";
            }
            finally
            {
                LogFileWriter.semaphoreQueue.Release();
            }
        }
    }

    [Theory]
    [InlineData("1.2.3", "1.2.4", "", "popup_update_force_message")]
    [InlineData("1.2.3", "1.2.3", "1.3.0", "popup_update_notice_message")]
    [InlineData("1.2.3", "1.2.3", "1.2.3", null)]
    [InlineData("1.2.3", "", "", null)]
    public void Old_clients_are_asked_or_forced_to_update(string client, string force, string notice, string? message)
    {
        Rules.Constant("FORCE_VERSION", force).Constant("NOTICE_VERSION", notice);
        StartGame();
        // Set before any further time passes, so the version is in place when the loading reaches
        // the check.
        Controller.appConfig.bundleVersion = client;
        Pass(1);

        // Either question halts the loading in startInitPlayer until it is answered. Version 1.2.3
        // is below a forced 1.2.4 and below a noticed 1.3.0, while equal or empty versions ask
        // nothing.
        Assert.Equal(message == null ? loaderKilled : startInitPlayer, Controller.loadingState);
        if (message == null)
            return;
        var popup = (BaseConfirmPopup)Assert.Single(PopupManager.instance!.openPopups);
        Assert.Equal(message, popup.bundle!["message"]);
        popup.CallAcceptEvent(null);
        Pass(1);
        // Accepting the notice lets the loading go on. Accepting the forced update quits the game,
        // and the loading stays where it was.
        Assert.Equal(message.Contains("notice") ? loaderKilled : startInitPlayer, Controller.loadingState);
        Assert.NotEqual(message.Contains("notice"), Device.HasQuit);
    }

    [Fact]
    public void A_cached_script_program_that_does_not_start_is_downloaded_again()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == loaderKilled);
        // Stores the broken text under the current hash, so the cache looks up to date and only
        // the failed start can reveal it.
        JsScriptLocalCache.SaveScript("this is no program", JsScriptLocalCache.GetLatestScriptHashIfExists()!);

        var old = Controller;
        GameManager.instance!.Reload(newSession: true);
        PassUntil(() => old.IsDestroyed && AppController.instance is { loadingState: loaderKilled });

        // The download must also have replaced the broken text in the cache, or each later start
        // would fail once more.
        Assert.StartsWith("function init()", JsScriptLocalCache.GetLatestScript().Script);
        _ = JsScriptEngine.instance!.ExecuteFunctionAsync("init"); // Throws at once if no program is running.
    }

    /// <summary>Without a limit, all clients would flood their own server after a faulty release.</summary>
    [Theory]
    [InlineData("no rules")]
    [InlineData("rules without a constant")]
    [InlineData("a program that cannot be read")]
    [InlineData("a player without settings")]
    public void Unusable_player_data_is_requested_a_few_times_before_an_error_is_shown(string damage)
    {
        // Keeps the normal handler, both for use inside the new one, which would otherwise call
        // itself, and to repair the server below.
        var answer = Server.Paths[AppConfig.DEF_LOAD_URL];
        Server.Paths[AppConfig.DEF_LOAD_URL] = request =>
        {
            var reply = answer(request);
            var data = ThriftCodec.FromBytes<LoadData>(reply.Body!);
            damages[damage](data);
            return reply with { Body = ThriftCodec.ToBytes(data) };
        };
        StartGame();
        var session = GameManager.CurrentSessionGuid;
        Pass(10);
        // Three requests in ten seconds, then no more. The changed Guid below shows that trying
        // again involves a new session.
        Assert.Equal(3, Count(AppConfig.DEF_LOAD_URL));
        Assert.NotEqual(session, GameManager.CurrentSessionGuid);
        Assert.Equal("load_player_error_title", PopupManager.instance!.openPopups.Single().bundle!["title"]);

        // With good data again, accepting the error popup must lead to a running game, so giving
        // up is not final.
        Server.Paths[AppConfig.DEF_LOAD_URL] = answer;
        ((BaseConfirmPopup)PopupManager.instance.openPopups[0]).CallAcceptEvent(null);
        PassUntil(() => AppController.instance is { loadingState: loaderKilled });
    }
}
