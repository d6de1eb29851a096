/*
 * Plays whole sessions against the local server and checks what the player takes over from its
 * replies. Play starts the game, lets a test change the account, and passes time until the loading
 * state is loaderKilled. A test sets its answers in Server.Paths, triggers a request, and passes
 * enough time for the reply to arrive. The order matters: an answer must be in place before the
 * request that needs it, and a change to the account must come before the login.
 */
using System.Text;
using Pellorin.LocalServer;
using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Players;

/// <summary>Tests the player together with the server and the rules.</summary>
public class PlayerSessionTests : SessionTest
{
    /// <summary>
    /// Looked up at each use, because a reload for another account brings another player.
    /// </summary>
    static Player Player => Player.instance!;

    void Play(Action<LoadData>? change = null)
    {
        // The change comes after the start but before any time passes, so that the login reply
        // already contains it.
        StartGame();
        change?.Invoke(Account.Player);
        PassUntil(() => Controller.loadingState == loaderKilled);
    }

    /// <summary>With incomplete player data, the city would be empty.</summary>
    [Fact]
    public void Incomplete_player_data_stops_the_start()
    {
        StartGame();
        Account.Player.SettingsData.IsFilled = false;
        PassUntil(() => PopupManager.instance?.openPopups.Count > 0);
        Assert.Equal("load_player_error_title", PopupManager.instance!.openPopups.Single().bundle!["title"]);
        // Gives the loading time to go on, which it must not do after Player.Init has refused the
        // data.
        Pass(1);
        Assert.Equal(startInitPlayer, Controller.loadingState);
    }

    [Fact]
    public void A_changed_profile_setting_is_sent_to_the_server_and_updated_from_the_reply()
    {
        Rules.Formula("rated", Return(Var("_player.metadata.flag.rate") + 1));
        Server.Paths[AppConfig.DEF_PROFILE_URL] = _ => new ProfileSettingsData { Data = new() { ["flag.rate"] = "5" } };
        Play();
        var profile = Player.metadata;
        // The property changes the local value at once: the formula gives 4 + 1 = 5 before any
        // request is made.
        profile.rateUsDone = 4;
        Assert.Equal(5, ScriptEngine.instance!.EvaluateFormula("rated").AsInt);
        Assert.Equal(0, Count(AppConfig.DEF_PROFILE_URL));

        // Without escaping, the & would end the value in the form body. The reply's "5" replaces
        // the sent text, so the formula gives 5 + 1 = 6.
        profile.updateKey("flag.rate", "a&b");
        Pass(1);
        var sent = Requests.Last(request => request.Url.EndsWith(AppConfig.DEF_PROFILE_URL));
        Assert.Equal("key=flag.rate&value=a%26b&", Encoding.UTF8.GetString(sent.Body));
        Assert.Equal(6, ScriptEngine.instance.EvaluateFormula("rated").AsInt);
    }

    [Theory]
    [InlineData(200, true, "1", "")]
    [InlineData(200, false, "new", "")]
    [InlineData(404, false, "1", "LogicalError")]
    [InlineData(500, false, "1", "ServerError")]
    public void Profile_settings_change_only_after_a_successful_reply_in_the_same_session(int status, bool isOld, string value,
        string failure)
    {
        var failures = "";
        var answer = new ProfileSettingsData { Data = new() { ["flag.rate"] = "new" } };
        // The delay leaves time to change the session before the reply arrives. The answer "new"
        // differs from the sent "2", so the final value shows whether it came from the reply or
        // from the request.
        Server.Paths[AppConfig.DEF_PROFILE_URL] = _ => new(status, ThriftCodec.ToBytes(answer)) { After = TimeSpan.FromSeconds(1) };
        Play(player => player.SettingsData.SettingsData["flag.rate"] = "1");
        Player.metadata.updateKey("flag.rate", "2", result => failures += result.status);
        if (isOld)
            GameManager.CurrentSessionGuid = Guid.NewGuid();
        // In an older session, wait only 5 seconds. Later the game sends the playing time, and the reply to that also changes the settings.
        Pass(isOld ? 5 : 20);
        Assert.Equal((value, failure), (Player.metadata.Settings["flag.rate"], failures));
    }

    [Fact]
    public void A_late_reply_for_the_previous_account_does_not_change_the_settings_of_the_new_one()
    {
        Play();
        var other = Server.Register().Player;
        (other.Name, other.SettingsData.SettingsData["flag.rate"]) = ("Other", "7");
        var answer = new ProfileSettingsData { Data = new() { ["flag.rate"] = "1" } };
        Server.Paths[AppConfig.DEF_PROFILE_URL] = _ => new(200, ThriftCodec.ToBytes(answer)) { After = TimeSpan.FromSeconds(4.5) };
        Player.metadata.updateKey("flag.rate", "1");
        // Lets the request go out with the delayed answer. Only then is the path silenced, so that
        // no other profile request can change the settings of the new account.
        Pass(0.1);
        Server.Paths[AppConfig.DEF_PROFILE_URL] = _ => Reply.Never;
        UserManager.instance!.SetSalt(other.Salt);
        GameManager.instance!.ReloadToInGameLoadedPlayer();
        PassUntil(() => Player.instance?.playerName == "Other");
        Assert.Equal("7", Player.metadata.Settings["flag.rate"]);
        // Together with the time already passed, this exceeds the delay of 4.5 seconds, so the
        // reply with "1" is due before the second check.
        Pass(5);
        Assert.Equal("7", Player.metadata.Settings["flag.rate"]);
    }

    [Fact]
    public void The_push_token_is_not_logged()
    {
        Play();
        Player.metadata.updateKey("push.token", "secret");
        var flush = Qeltlogger.Flush();
        PassUntil(() => flush.IsCompleted);
        // The semaphore is held while the file is read, and released for the log writer
        // afterwards.
        LogFileWriter.semaphoreQueue.Wait();
        var log = File.ReadAllText(LoggerConfig.LogFileName);
        LogFileWriter.semaphoreQueue.Release();
        // The key must be in the log, because a log without this entry would also lack the secret.
        Assert.Contains("key: push.token", log);
        Assert.DoesNotContain("secret", log);
    }

    [Fact]
    public void A_server_reply_updates_the_rank_and_returns_unused_items()
    {
        Play();
        var shown = 0;
        Player.ResourceGUIUpdate += (_, _) => shown++;
        // 601 is the number of carrot. The account starts without carrots, so the count becomes 2.
        Server.Paths[AppConfig.DEF_FIRE_EVENT] = _ => new NetworkResultData { Rank = 12, UnusedRequirements = new() { [601] = 2 } };
        NetworkManager.instance!.AddEvent("OnCollect", [], instant: true);
        Pass(1);
        Assert.Equal((12, 2, 1), (Player.rank, Player.GetResourceCount(Resource.Type.carrot), shown));
    }

    [Fact]
    public void Shown_counts_are_multiplied_for_goods_but_not_for_money()
    {
        Play();
        Assert.True(Player.IsResourceCountMultiplierLoaded());
        // The requirement's amount of 3 does not matter: the multiplier depends on the item, and
        // is 1 for money.
        Assert.Equal((10, 1),
            (Player.GetResourceMultiplier(Resource.Type.carrot), Player.GetResourceMultiplier(new Requirement("money", 3))));
    }
}
