/*
 * Tests how the game checks whether a server can be reached and how it picks the fastest one. The
 * constructor starts the game, replaces its server list with three hosts, and routes the time
 * request to a reply chosen by host name. Each test sets the replies, starts a check or a
 * selection, and lets simulated time pass before it looks at the result.
 */
using Pellorin.LocalServer;

namespace Pellorin.Protocol;

public class ServerSelectorTests : SessionTest
{
    static readonly string[] names = ["a", "b", "c"];

    /// <summary>
    /// Replies by host name. The server looks them up at each request, so a test can change them
    /// between two selections.
    /// </summary>
    readonly Dictionary<string, Reply> answers = [];

    public ServerSelectorTests()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
        Pass(1);
        Controller.appConfig.base_url = [.. names.Select(name => new ServerConnectionInfo(Controller.connection, $"http://{name}/"))];
        Server.Paths[AppConfig.DEF_SYNC_TIME] = request => answers[request.Address.Host];
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_ping_reports_within_nine_seconds_whether_the_server_replies(bool answers)
    {
        Server.Paths[AppConfig.DEF_SYNC_TIME] = _ => answers ? new(200) { After = TimeSpan.FromSeconds(3) } : Reply.Never;
        var tester = new PingTester();
        bool? isReached = null;
        tester.Init(connected => isReached = connected);
        // Init calls back at once with the state known so far. It is cleared below so that only
        // the result of the new ping ends the wait.
        Assert.Equal(PingTester.connected, isReached);

        isReached = null;
        var start = Clock.GetUtcNow();
        PassUntil(() =>
        {
            // The ping makes progress only through repeated calls, so it is called until the
            // callback reports a result.
            tester.PingTest();
            return isReached != null;
        });
        Assert.Equal((answers, answers ? 3 : 9), (isReached, Math.Round((Clock.GetUtcNow() - start).TotalSeconds)));
    }

    /// <summary>The three servers reply after the given numbers of seconds. 0 stands for an error, and -1 for no reply.</summary>
    /// <param name="took">The time in seconds until a server is chosen.</param>
    [Theory]
    [InlineData("a", 2.1, 0.35, 1.9, 2.1)]
    [InlineData("b", 2.5, 2.5, 1.9, 2.1)]
    [InlineData("a", 0.5, 0.4, 0.3, 0.3)]
    [InlineData("c", 4.5, -1, -1, 2.1)]
    [InlineData("c", 1, 0, 0, 0.7)]
    [InlineData("localhost", 1, 0, 0, 0)]
    [InlineData("localhost", 20.5, -1, -1, -1)]
    public void The_server_with_the_fastest_reply_is_chosen(string chosen, double took, double a, double b, double c)
    {
        double[] times = [a, b, c];
        foreach (var (name, time) in names.Zip(times))
            answers[name] = time switch
            {
                < 0 => Reply.Never,
                0 => Reply.NotFound,
                _ => new(200) { After = TimeSpan.FromSeconds(time) },
            };
        var changes = new List<string>();
        ServerSelector.PreferredServerUpdated += (_, args) =>
            changes.Add($"{args.PreviousServer.url} {args.NewServer.url} {args.IsNewServerReachable}");
        ServerSelector.SelectBestServer();
        // The margin of 0.3 seconds allows for the steps in which time passes.
        Pass(took + 0.3);
        Assert.Equal($"http://{chosen}/", ServerSelector.currentServerBaseUrl.url);
        // If no server replies, the current one stays and no change is announced. Otherwise there
        // must be exactly one change, away from localhost.
        Assert.Equal(chosen == "localhost" ? [] : [$"http://localhost/ http://{chosen}/ True"], changes);

        // Whatever the result of this selection is, the next selection must work, and must ignore late replies to this one.
        (answers["a"], answers["b"], answers["c"]) = (Reply.NotFound, new(200), Reply.NotFound);
        ServerSelector.SelectBestServer();
        Pass(0.3);
        Assert.Equal("http://b/", ServerSelector.currentServerBaseUrl.url);
    }
}
