/*
 * Plays the game against a server in the same process while requests and answers get lost, late or
 * repeated, then compares the moves the game queued with those the account holds. The constructor
 * links game and server through a network that calls the server directly, and both share one
 * clock, which Pass and PassUntil move. The test lets the game start undisturbed, wraps the
 * server's handlers in Disturb, and mixes events with restarts, popups and dead lines. Note fills
 * the expected list, and a last new session delivers what is still waiting.
 */
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.PlatformServices;
using Pellorin.Protocol;
using Pellorin.Ui;

namespace Pellorin.LocalServer;

/// <summary>Events must reach the server once and in order, whatever happens to the line and to the session.</summary>
public sealed class EventTortureTests : IDisposable
{
    const int Count = 500;

    readonly string folder = Directory.CreateTempSubdirectory("pellorin-torture-").FullName;
    readonly TestClock clock = new(new(2026, 12, 24, 12, 0, 0, TimeSpan.Zero));
    readonly GameServer server;
    readonly List<string> queued = [];
    /// <summary>
    /// Bodies of the event batches that got through to the server, from which Disturb picks old
    /// ones to repeat.
    /// </summary>
    readonly List<byte[]> delivered = [];
    Random random = new();
    bool isLineDead;

    public EventTortureTests()
    {
        server = new(new GameContent(Path.Combine(AppContext.BaseDirectory, "content")), clock);
        App.Start(new Platform { DataFolder = folder, Clock = clock, OpenNetwork = cookies => new TestNetwork(cookies, server.Handle) });
        Game.Start("http://localhost/");
    }

    static bool IsPlaying => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled };

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void EveryEventArrivesOnceAndInOrder(int seed)
    {
        random = new(seed);
        PassUntil(() => IsPlaying);
        // ToList takes a copy, because the body assigns to the collection it walks through.
        foreach (var (path, answer) in server.Paths.ToList())
            server.Paths[path] = request => Disturb(request, answer);

        for (var step = 0; queued.Count < Count; step++)
        {
            Assert.True(step < 5000, $"Only {queued.Count} events were taken; the state is {AppController.instance?.loadingState}.");
            for (var i = random.Next(4); i > 0 && IsPlaying; i--)
                AddEvent(instant: random.Next(10) == 0);
            // A toggle comes about every 20 steps of 1.5 seconds on average, so a dead line lasts
            // some 30 seconds of game time.
            if (random.Next(20) == 0)
                isLineDead = !isLineDead;
            if (random.Next(30) == 0)
                Restart();
            if (random.Next(10) == 0)
                AnswerPopup();
            Pass(random.NextDouble() * 3);
        }

        isLineDead = false;
        // A different instance that is playing proves that a new session has loaded, so reloads
        // are repeated until then.
        var old = AppController.instance;
        PassUntil(() =>
        {
            if (old != AppController.instance && IsPlaying)
                return true;
            if (IsPlaying)
                GameManager.instance!.Reload(newSession: true);
            AnswerPopup();
            return false;
        });
        Assert.Equal(queued, Assert.Single(server.Accounts).Events.Where(item => item.Type == "OnMove").Select(item => item.Parameters["n"]));
    }

    void AddEvent(bool instant)
    {
        NetworkManager.instance!.EventAdded += Note;
        // The unique value lets the final comparison detect a lost, doubled or swapped event.
        NetworkManager.instance!.AddEvent("OnMove", new() { ["n"] = Guid.NewGuid().ToString() }, instant);
    }

    void Note(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        if (args.nevent.Type == "OnMove")
            queued.Add(args.nevent.Parameters["n"]);
    }

    void Restart()
    {
        if (GameManager.instance is not { } manager)
            return;
        if (random.Next(2) == 0)
            manager.Reload(newSession: random.Next(2) == 0);
        else
            manager.VisitMap("Sahar", flushEvents: random.Next(2) == 0);
    }

    static void AnswerPopup()
    {
        if (PopupManager.instance?.openPopups.LastOrDefault() is BaseConfirmPopup popup)
            popup.CallAcceptEvent(null);
    }

    /// <summary>Loses requests and answers, makes answers late, and brings old batches once more.</summary>
    Reply Disturb(GameRequest request, Func<GameRequest, Reply> answer)
    {
        // Here the request is lost before the server sees it. In the switch below the server has
        // already acted and the answer is lost, so the game sends again what was already applied.
        if (isLineDead || random.Next(10) == 0)
            return Reply.DeadLine;
        if (request is { Path: AppConfig.DEF_FIRE_EVENT, Account: { } account })
        {
            // Stored before the draw, so the current batch can be picked too: with one stored body
            // it is taken twice in a row.
            delivered.Add(request.Body);
            if (random.Next(5) == 0)
                account.Take(ThriftCodec.FromBytes<NetworkEventBatch>(delivered[random.Next(delivered.Count)]));
        }
        var given = answer(request);
        return random.Next(10) switch
        {
            0 => Reply.DeadLine,
            1 => given with { After = TimeSpan.FromSeconds(random.NextDouble() * 10) },
            _ => given,
        };
    }

    void Pass(double seconds)
    {
        // A started tenth counts as a whole frame: 0.25 seconds give three frames.
        for (; seconds > 0; seconds -= 0.1)
            clock.PassFrame(0.1);
    }

    void PassUntil(Func<bool> condition)
    {
        for (var i = 0; !condition(); i++)
        {
            Assert.True(i < 1000, $"The game does not start; the state is {AppController.instance?.loadingState}.");
            Pass(0.5);
        }
    }

    public void Dispose()
    {
        App.Start(new Platform());
        LogFileWriter.semaphoreQueue.Wait(); // the last lines may still be on their way
        Directory.Delete(folder, recursive: true);
        LogFileWriter.semaphoreQueue.Release();
    }
}
