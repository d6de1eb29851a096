/*
 * Checks how NetworkManager numbers, stores, batches and resends the game's events. Play brings
 * the game to the state in which events are accepted, starting it if needed; the tests then add
 * events and move the clock with Pass. Stored shows the events kept in the preferences, and
 * Batches decodes what was posted to the server, so that a test can compare the two. Replies are
 * chosen by replacing the handler in Server.Paths.
 */
using Pellorin.LocalServer;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Protocol;

public class NetworkManagerTests : SessionTest
{
    /// <summary>
    /// The replies are shared between tests, so a delayed variant is made as a copy, using a with
    /// expression.
    /// </summary>
    static readonly Dictionary<string, Reply> answers = new()
    {
        ["taken"] = new NetworkResultData { Rank = 3 },
        ["taken, with nothing to say"] = new(200),
        ["refused"] = new(400),
        ["no answer"] = Reply.LostConnection,
        ["a foreign page"] = new(200, ForeignPage),
    };

    /// <summary>A page that the game receives instead of the server's reply, for example the login page of a hotel's network.</summary>
    internal static byte[] ForeignPage => "Please log in to our hotel's network."u8.ToArray();

    static NetworkManager Manager => NetworkManager.instance!;

    IEnumerable<NetworkEventBatch> Batches => Requests.Where(request => request.Url.EndsWith(AppConfig.DEF_FIRE_EVENT))
        .Select(request => ThriftCodec.FromBytes<NetworkEventBatch>(request.Body));

    [Fact]
    public void Events_are_numbered_timestamped_and_stored()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaded);
        // Added in the loaded state, which is too early: the event does not show up among the
        // stored ones below.
        Manager.AddEvent("OnEarly", []);
        Play();
        var added = new List<string>();
        Manager.EventAdded += (_, args) => added.Add(args.nevent.Type);
        // An event must contain the time at which it happened, not the time at which it was queued.
        var now = Clock.GetUtcNow().ToUnixTimeSeconds();
        Manager.AddEvent("OnFirst", new() { ["building"] = "7" });
        // This event, with a cct of its own, is dropped but still uses up number 2, so OnSecond
        // gets 3.
        Manager.AddEvent("OnWrong", new() { ["cct"] = "0" });
        Manager.AddEvent("OnSecond", []);
        // EventAdded is not raised before the next frame. That frame lasts a second, so a
        // timestamp taken when the queue is processed would differ from now.
        Assert.Empty(added);
        Pass(1, frame: 1);

        Assert.Equal(["OnFirst", "OnSecond"], added);
        var stored = Stored.Events;
        Assert.Equal([("OnFirst", 1, now), ("OnSecond", 3, now)],
            stored.Select(item => (item.Type, item.SequenceNumber, (long)item.Timestamp)));
        Assert.Equal(new() { ["building"] = "7", ["cct"] = now.ToString() }, stored[0].Parameters);
        Assert.Equal(0, Count(AppConfig.DEF_FIRE_EVENT));
    }

    [Theory]
    [InlineData(0, "product=carrot gems=3")]
    [InlineData(12, "product=carrot gems=3 videoGemsGained=12")]
    public void Gems_from_a_video_are_reported_only_if_the_video_paid_some(int videoGems, string told)
    {
        Play();
        Manager.Tell("OnSystemBuy", ("product", Resource.Type.carrot), ("gems", 3), AdsManager.VideoGemsParameter(videoGems));
        Pass(0.1);
        Assert.Equal(told, string.Join(" ", Stored.Events.Single().Parameters.Where(detail => detail.Key != "cct")
            .Select(detail => $"{detail.Key}={detail.Value}")));
    }

    [Fact]
    public void A_full_batch_of_events_is_sent_at_once_and_a_smaller_one_later()
    {
        Play();
        Controller.appConfig.network_batch_threshold = 3;
        foreach (var name in (string[])["a", "b", "c", "d"])
            Manager.AddEvent(name, []);
        Pass(0.1);
        // The threshold of 3 starts a batch but does not limit it: the four events queued in one
        // frame go out together.
        Assert.Equal(["abcd"], Batches.Select(Names));
        Manager.AddEvent("e", []);
        // One event is below the threshold, so it waits for the timeout: not yet sent after 4
        // seconds, sent after 6.
        Pass(4);
        Assert.Single(Batches);
        Pass(2);
        Assert.Equal(["abcd", "e"], Batches.Select(Names));
        Assert.Equal(5, Batches.Last().PlayerCurrentState!.Pearl);
    }

    /// <param name="stored">The events that are still stored after the reply.</param>
    /// <param name="next">
    /// The events of the next batch, and what that batch reports about this one. Null if only a login can deliver them.
    /// </param>
    [Theory]
    [InlineData("taken", "", null, "c seqNum=2 response=OK", 3)]
    [InlineData("taken, with nothing to say", "", "flush_batch_list_error_title", "c seqNum=2 response=OK", 0)]
    [InlineData("refused", "ab", "flush_batch_list_error_title", null, 0)]
    [InlineData("no answer", "ab", "no_internet_connection_title", "abc seqNum=2", 0)]
    [InlineData("a foreign page", "ab", "flush_batch_list_error_title", "abc seqNum=2 response=OK", 0)]
    public void The_reply_to_a_batch_decides_whether_its_events_stay_stored(string answer, string stored, string? popup,
        string? next, int rank)
    {
        Play();
        var (received, heardRank) = (0, 0);
        Manager.EventsReceived += (_, args) => heardRank = args.data!.Rank;
        Server.Paths[AppConfig.DEF_FIRE_EVENT] = _ => answers[answer];
        Manager.AddEvent("a", [], receivedCallback: () => received++);
        Manager.AddEvent("b", [], instant: true);
        Pass(4);
        Assert.Equal(stored, Names(Stored));
        Assert.Equal(popup, PopupManager.instance!.openPopups.SingleOrDefault()?.bundle!["title"]);
        // Both replies that begin with taken run the callback, but just the one with data brings a
        // rank.
        Assert.Equal((answer.StartsWith("taken") ? 1 : 0, rank), (received, heardRank));
        Assert.DoesNotContain("sentAt", Batches.First().Events[0].Parameters.Keys);

        Manager.AddEvent("c", [], instant: true);
        Pass(0.1);
        // After a refusal no further batch follows, even past the timeout, and c joins a and b in
        // the preferences.
        if (next == null)
        {
            Pass(6);
            Assert.Single(Batches);
            Assert.Equal("abc", Names(Stored));
            return;
        }
        // The report on the previous batch travels in the parameters of the next batch's first
        // event; after a lost reply it has no response entry.
        var facts = Batches.Last().Events[0].Parameters;
        Assert.Equal(next, string.Join(" ",
            [Names(Batches.Last()), .. facts.Where(pair => pair.Key is "seqNum" or "response")
                .Select(pair => $"{pair.Key}={pair.Value}")]));
        Assert.Contains("sentAt", facts.Keys);
    }

    [Fact]
    public void Batches_are_sent_more_often_while_a_screen_requests_it()
    {
        Play();
        (Controller.appConfig.network_batch_timeout, Controller.appConfig.network_batch_agile_timeout) = (100, 0);
        Pass(6); // The wait with the old timeout must end first.
        Manager.AddEvent("a", []);
        Pass(50, 0.1);
        Assert.Empty(Batches);
        // With the agile timeout of 0 the waiting event goes out almost at once. The token
        // identifies this request when it ends.
        var token = Manager.RequestAgileFlushStart();
        Pass(0.1);
        Assert.Single(Batches);
        Manager.AddEvent("b", []);
        Pass(1.1);
        Assert.Equal(2, Batches.Count());
        Manager.RequestAgileFlushStop(token);
        // Stopping twice with one token must do no harm; c then waits for the long timeout again.
        Manager.RequestAgileFlushStop(token);
        Pass(0.1);
        Manager.AddEvent("c", []);
        Pass(50, 0.1);
        Assert.Equal(2, Batches.Count());
    }

    /// <summary>The session ends while the batch is being sent, so the next login has to deliver its events.</summary>
    /// <param name="answer">The reply that arrives too late.</param>
    [Theory]
    [InlineData("taken")]
    [InlineData("refused")]
    [InlineData("no answer")]
    public void A_reply_to_a_batch_is_ignored_after_a_reload(string answer)
    {
        Play();
        // The reply takes 3 seconds and the reload comes after 1, so it arrives when the old
        // session is over.
        Server.Paths[AppConfig.DEF_FIRE_EVENT] = _ => answers[answer] with { After = TimeSpan.FromSeconds(3) };
        Manager.AddEvent("a", [], instant: true);
        Manager.AddEvent("b", []);
        Pass(1);
        var old = Manager;
        GameManager.instance!.Reload(newSession: false);
        Pass(25, 0.1);
        Assert.True(old.IsDestroyed);
        Assert.Equal("ab", string.Concat(Account.Events.Select(item => item.Type))); // The login has delivered both events.
        Assert.Equal("", UserPrefs.GetString(UserPrefs.prefKey.events));
        Assert.Empty(PopupManager.instance!.openPopups);
    }

    /// <summary>
    /// The server ignores events with a lower sequence number than its last one, so the events from before the visit must be sent first.
    /// </summary>
    [Fact]
    public void Unsent_events_are_sent_before_the_events_of_a_visit()
    {
        Play();
        Manager.AddEvent("a", []);
        Pass(0.1);
        var old = Manager;
        // The visit is told not to send the event, so it has to be carried over in the
        // preferences.
        GameManager.instance!.VisitMap("Sahar", flushEvents: false);
        PassUntil(() => old.IsDestroyed && Controller is { loadingState: AppController.LoadingStates.loaderKilled });
        Manager.AddEvent("b", []);
        Pass(0.1);
        // The new manager has put b behind the stored a, so one batch delivers both in order.
        Assert.Equal("ab", Names(Stored));
        Pass(6);
        Assert.Equal(["ab"], Batches.Select(Names));
    }

    [Fact]
    public void The_rules_can_start_a_stress_test_that_sends_many_events()
    {
        Rules.Formula("event_stress_test_enabled", Return(true)).Constant("EVENT_STRESS_TEST_INTERVAL", "2")
            .Constant("EVENT_STRESS_TEST_MAX_COUNT", "1");
        Play();
        Pass(20, 0.1);
        // The range is wide because the test asks for many events, not for an exact number.
        Assert.InRange(Account.Events.Count(item => item.Type == "OnStressTest"), 10, 100);
    }

    /// <summary>
    /// Parsed anew from the preferences at each use, so it shows what a restarted game would find.
    /// </summary>
    static NetworkEventBatch Stored => ThriftCodec.FromJson<NetworkEventBatch>(UserPrefs.GetString(UserPrefs.prefKey.events));

    void Play()
    {
        // A test may have started the game itself to act before loading ends, and then it must not
        // be started again.
        if (Controller == null)
            StartGame();
        PassUntil(() => Controller!.loadingState == AppController.LoadingStates.loaderKilled);
    }

    /// <summary>
    /// Joins the names in batch order, so "ab" checks both content and sequence.
    /// </summary>
    static string Names(NetworkEventBatch batch) => string.Concat(batch.Events.Select(item => item.Type));
}
