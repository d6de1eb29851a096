using Pellorin.LocalServer;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Protocol;

public class NetworkManagerTests : SessionTest
{
    static readonly Dictionary<string, Reply> answers = new()
    {
        ["taken"] = new NetworkResultData { Rank = 3 },
        ["taken, with nothing to say"] = new(200),
        ["refused"] = new(400),
        ["no answer"] = Reply.DeadLine,
        ["a foreign page"] = new(200, ForeignPage),
    };

    /// <summary>What a hotel's log-in page or a server under repair sends in the place of an answer.</summary>
    internal static byte[] ForeignPage => "Please log in to our hotel's network."u8.ToArray();

    static NetworkManager Manager => NetworkManager.instance!;

    IEnumerable<NetworkEventBatch> Batches => Requests.Where(request => request.Url.EndsWith(AppConfig.DEF_FIRE_EVENT))
        .Select(request => ThriftCodec.FromBytes<NetworkEventBatch>(request.Body));

    [Fact]
    public void EventsAreNumberedStampedAndStored()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaded);
        Manager.AddEvent("OnEarly", []);
        Play();
        var added = new List<string>();
        Manager.EventAdded += (_, args) => added.Add(args.nevent.Type);
        var now = Clock.GetUtcNow().ToUnixTimeSeconds(); // an event tells when it happened, not when it was queued
        Manager.AddEvent("OnFirst", new() { ["building"] = "7" });
        Manager.AddEvent("OnWrong", new() { ["cct"] = "0" });
        Manager.AddEvent("OnSecond", []);
        Assert.Empty(added);
        Pass(1, frame: 1);

        Assert.Equal(["OnFirst", "OnSecond"], added);
        var stored = Stored.Events;
        Assert.Equal([("OnFirst", 1, now), ("OnSecond", 3, now)], stored.Select(item => (item.Type, item.SequenceNumber, (long)item.Timestamp)));
        Assert.Equal(new() { ["building"] = "7", ["cct"] = now.ToString() }, stored[0].Parameters);
        Assert.Equal(0, Count(AppConfig.DEF_FIRE_EVENT));
    }

    /// <param name="told">What the server hears.</param>
    [Theory]
    [InlineData(0, "product=carrot gems=3")]
    [InlineData(12, "product=carrot gems=3 videoGemsGained=12")]
    public void OnlyAVideoThatPaidIsReported(int videoGems, string told)
    {
        Play();
        Manager.Tell("OnSystemBuy", ("product", Resource.Type.carrot), ("gems", 3), AdsManager.Paid(videoGems));
        Pass(0.1);
        Assert.Equal(told, string.Join(" ", Stored.Events.Single().Parameters.Where(detail => detail.Key != "cct")
            .Select(detail => $"{detail.Key}={detail.Value}")));
    }

    [Fact]
    public void AFullListGoesAtOnceAndTheRestWithTime()
    {
        Play();
        Controller.appConfig.network_batch_threshold = 3;
        foreach (var name in (string[])["a", "b", "c", "d"])
            Manager.AddEvent(name, []);
        Pass(0.1);
        Assert.Equal(["abcd"], Batches.Select(Names));
        Manager.AddEvent("e", []);
        Pass(4);
        Assert.Single(Batches);
        Pass(2);
        Assert.Equal(["abcd", "e"], Batches.Select(Names));
        Assert.Equal(5, Batches.Last().PlayerCurrentState!.Pearl);
    }

    /// <param name="stored">The events in the stored copy after the answer.</param>
    /// <param name="next">The events of the next batch, and what it says of this one; none if only a log-in delivers them.</param>
    [Theory]
    [InlineData("taken", "", null, "c seqNum=2 response=OK", 3)]
    [InlineData("taken, with nothing to say", "", "flush_batch_list_error_title", "c seqNum=2 response=OK", 0)]
    [InlineData("refused", "ab", "flush_batch_list_error_title", null, 0)]
    [InlineData("no answer", "ab", "no_internet_connection_title", "abc seqNum=2", 0)]
    [InlineData("a foreign page", "ab", "flush_batch_list_error_title", "abc seqNum=2 response=OK", 0)]
    public void WhatBecomesOfABatch(string answer, string stored, string? popup, string? next, int rank)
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
        Assert.Equal((answer.StartsWith("taken") ? 1 : 0, rank), (received, heardRank));
        Assert.DoesNotContain("sentAt", Batches.First().Events[0].Parameters.Keys);

        Manager.AddEvent("c", [], instant: true);
        Pass(0.1);
        if (next == null)
        {
            Pass(6);
            Assert.Single(Batches);
            Assert.Equal("abc", Names(Stored));
            return;
        }
        var facts = Batches.Last().Events[0].Parameters;
        Assert.Equal(next, string.Join(" ",
            [Names(Batches.Last()), .. facts.Where(pair => pair.Key is "seqNum" or "response").Select(pair => $"{pair.Key}={pair.Value}")]));
        Assert.Contains("sentAt", facts.Keys);
    }

    [Fact]
    public void LiveScreensMakeBatchesGoOutMoreOften()
    {
        Play();
        (Controller.appConfig.network_batch_timeout, Controller.appConfig.network_batch_agile_timeout) = (100, 0);
        Pass(6); // the wait that had begun
        Manager.AddEvent("a", []);
        Pass(50, 0.1);
        Assert.Empty(Batches);
        var token = Manager.RequestAgileFlushStart();
        Pass(0.1);
        Assert.Single(Batches);
        Manager.AddEvent("b", []);
        Pass(1.1);
        Assert.Equal(2, Batches.Count());
        Manager.RequestAgileFlushStop(token);
        Manager.RequestAgileFlushStop(token);
        Pass(0.1);
        Manager.AddEvent("c", []);
        Pass(50, 0.1);
        Assert.Equal(2, Batches.Count());
    }

    /// <summary>The batch is on its way when the session ends. Its events belong to the next log-in then.</summary>
    /// <param name="answer">What comes back too late.</param>
    [Theory]
    [InlineData("taken")]
    [InlineData("refused")]
    [InlineData("no answer")]
    public void AnAnswerAfterAReloadChangesNothing(string answer)
    {
        Play();
        Server.Paths[AppConfig.DEF_FIRE_EVENT] = _ => answers[answer] with { After = TimeSpan.FromSeconds(3) };
        Manager.AddEvent("a", [], instant: true);
        Manager.AddEvent("b", []);
        Pass(1);
        var old = Manager;
        GameManager.instance!.Reload(newSession: false);
        Pass(25, 0.1);
        Assert.True(old.IsDestroyed);
        Assert.Equal("ab", string.Concat(Account.Events.Select(item => item.Type))); // by the log-in
        Assert.Equal("", UserPrefs.GetString(UserPrefs.prefKey.events));
        Assert.Empty(PopupManager.instance!.openPopups);
    }

    /// <summary>The server takes no number below its highest, so the own city's events must not come after the visit's.</summary>
    [Fact]
    public void AVisitTakesTheUnsentEventsAlong()
    {
        Play();
        Manager.AddEvent("a", []);
        Pass(0.1);
        var old = Manager;
        GameManager.instance!.VisitMap("Sahar", flushEvents: false);
        PassUntil(() => old.IsDestroyed && Controller is { loadingState: AppController.LoadingStates.loaderKilled });
        Manager.AddEvent("b", []);
        Pass(0.1);
        Assert.Equal("ab", Names(Stored));
        Pass(6);
        Assert.Equal(["ab"], Batches.Select(Names));
    }

    [Fact]
    public void TheRulesCanAskForAStressTest()
    {
        Rules.Formula("event_stress_test_enabled", Return(true)).Constant("EVENT_STRESS_TEST_INTERVAL", "2").Constant("EVENT_STRESS_TEST_MAX_COUNT", "1");
        Play();
        Pass(20, 0.1);
        Assert.InRange(Account.Events.Count(item => item.Type == "OnStressTest"), 10, 100);
    }

    static NetworkEventBatch Stored => ThriftCodec.FromJson<NetworkEventBatch>(UserPrefs.GetString(UserPrefs.prefKey.events));

    void Play()
    {
        if (Controller == null)
            StartGame();
        PassUntil(() => Controller!.loadingState == AppController.LoadingStates.loaderKilled);
    }

    static string Names(NetworkEventBatch batch) => string.Concat(batch.Events.Select(item => item.Type));
}
