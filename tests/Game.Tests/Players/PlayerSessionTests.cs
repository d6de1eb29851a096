using System.Text;
using static Pellorin.Core.AppController.LoadingStates;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Players;

/// <summary>The player, the server and the rules together.</summary>
public class PlayerSessionTests : SessionTest
{
    static Player Player => Player.instance!;

    void Play(Action<LoadData>? change = null)
    {
        StartGame();
        change?.Invoke(Account.Player);
        PassUntil(() => Controller.loadingState == loaderKilled);
    }

    /// <summary>A city on a half-made player would be an empty one.</summary>
    [Fact]
    public void IncompleteDataStopsTheStart()
    {
        StartGame();
        Account.Player.SettingsData.IsFilled = false;
        PassUntil(() => PopupManager.instance!.openPopups.Count > 0);
        Assert.Equal("load_player_error_title", PopupManager.instance!.openPopups.Single().bundle!["title"]);
        Pass(1);
        Assert.Equal(startInitPlayer, Controller.loadingState);
    }

    [Fact]
    public void AProfileSettingGoesToTheServerAndComesBack()
    {
        Rules.Formula("rated", Return(Var("_player.metadata.flag.rate") + 1));
        Server.Paths[AppConfig.DEF_PROFILE_URL] = _ => new ProfileSettingsData { Data = new() { ["flag.rate"] = "5" } };
        Play();
        var profile = Player.metadata;
        profile.rateUsDone = 4;
        Assert.Equal(5, ScriptEngine.instance!.EvaluateFormula("rated").AsInt);
        Assert.Equal(0, Count(AppConfig.DEF_PROFILE_URL));

        profile.updateKey("flag.rate", "a&b");
        Pass(1);
        var sent = Requests.Last(request => request.Url.EndsWith(AppConfig.DEF_PROFILE_URL));
        Assert.Equal("key=flag.rate&value=a%26b&", Encoding.UTF8.GetString(sent.Body));
        Assert.Equal(6, ScriptEngine.instance.EvaluateFormula("rated").AsInt);
    }

    /// <summary>A failure leaves the settings, and so does the answer that another player's session asked for.</summary>
    [Theory]
    [InlineData(200, true, "1", "")]
    [InlineData(200, false, "new", "")]
    [InlineData(404, false, "1", "LogicalError")]
    [InlineData(500, false, "1", "ServerError")]
    public void OnlyAnAnswerOfThisSessionCounts(int status, bool isOld, string value, string failure)
    {
        var failures = "";
        var answer = new ProfileSettingsData { Data = new() { ["flag.rate"] = "new" } };
        Server.Paths[AppConfig.DEF_PROFILE_URL] = _ => new(status, ThriftCodec.ToBytes(answer)) { After = TimeSpan.FromSeconds(1) };
        Play(player => player.SettingsData.SettingsData["flag.rate"] = "1");
        Player.metadata.updateKey("flag.rate", "2", result => failures += result.status);
        if (isOld)
            GameManager.CurrentSessionGuid = Guid.NewGuid();
        Pass(isOld ? 5 : 20); // soon the game tells how long it was played, and gets an answer of its own
        Assert.Equal((value, failure), (Player.metadata.Settings["flag.rate"], failures));
    }

    [Fact]
    public void ThePushTokenStaysOutOfTheLog()
    {
        Play();
        Player.metadata.updateKey("push.token", "secret");
        var flush = Qeltlogger.Flush();
        PassUntil(() => flush.IsCompleted);
        LogFileWriter.semaphoreQueue.Wait();
        var log = File.ReadAllText(LoggerConfig.LogFileName);
        LogFileWriter.semaphoreQueue.Release();
        Assert.Contains("key: push.token", log);
        Assert.DoesNotContain("secret", log);
    }

    [Fact]
    public void TheServerReturnsItemsAndTellsTheRank()
    {
        Play();
        var shown = 0;
        Player.ResourceGUIUpdate += (_, _) => shown++;
        Server.Paths[AppConfig.DEF_FIRE_EVENT] = _ => new NetworkResultData { Rank = 12, UnusedRequirements = new() { [601] = 2 } };
        NetworkManager.instance!.AddEvent("OnCollect", [], instant: true);
        Pass(1);
        Assert.Equal((12, 2, 1), (Player.rank, Player.GetResourceCount(Resource.Type.carrot), shown));
    }

    [Fact]
    public void CountsOfGoodsAreShownMultiplied()
    {
        Play();
        Assert.True(Player.IsResourceCountMultiplierLoaded());
        Assert.Equal((10, 1), (Player.GetResourceMultiplier(Resource.Type.carrot), Player.GetResourceMultiplier(new Requirement("money", 3))));
    }
}
