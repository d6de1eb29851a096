/*
 * Runs a seeded random session in which requests get lost, answers come late and old batches
 * arrive again, then compares the server's events with those that the manager accepted. Disturb
 * wraps the server's answers before the game starts, so the login passes through it too. The main
 * loop adds events and restarts until Count are queued; the second loop, with the line back,
 * reloads until a new controller is playing. Disturb and the main loop draw from one Random, so an
 * extra request shifts the later choices.
 */
using Pellorin.Core;
using Pellorin.Players;
using Pellorin.Ui;

namespace Pellorin.Protocol;

/// <summary>Events must reach the server once and in order, whatever happens to the line and to the session.</summary>
public class EventTortureTests : SessionTest
{
    const int Count = 500;

    readonly List<string> queued = [];
    readonly List<byte[]> delivered = [];
    bool isLineDead;

    static bool IsPlaying => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled };

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void EveryEventArrivesOnceAndInOrder(int seed)
    {
        var random = new Random(seed);
        Configure = config => (config.load_network_retry_count, config.load_http_request_timeout_initial, config.load_http_request_timeout_max) = (3, 5, 5);
        foreach (var (path, answer) in Server.Answers.ToList())
            Server.Answers[path] = body => Disturb(random, path, body, answer);
        StartGame();
        UserManager.instance!.SetSalt("pepper");

        // Counts accepted events rather than steps, since a step adds none while the game is
        // loading; the limit of 5000 keeps a stuck game from looping forever.
        for (var step = 0; queued.Count < Count; step++)
        {
            Assert.True(step < 5000, $"Only {queued.Count} events were taken; the state is {AppController.instance?.loadingState}.");
            for (var i = random.Next(4); i > 0 && IsPlaying; i--)
                AddEvent(instant: random.Next(10) == 0);
            if (random.Next(20) == 0)
                isLineDead = !isLineDead;
            if (random.Next(30) == 0)
                Restart(random);
            if (random.Next(10) == 0)
                AnswerPopup();
            Pass(random.NextDouble() * 3, 0.1);
        }

        isLineDead = false;
        // A different instance that is playing shows that a reload has finished; until then the
        // old controller may still report that it is playing.
        var old = Controller;
        for (var step = 0; old == AppController.instance || !IsPlaying; step++)
        {
            Assert.True(step < 500, $"The game does not come back; the state is {AppController.instance?.loadingState}.");
            if (IsPlaying)
                GameManager.instance!.Reload(newSession: true);
            AnswerPopup();
            Pass(1, 0.1);
        }
        // Nothing is filtered by type here or in Note, so an added event without the parameter n
        // would fail the test.
        Assert.Equal(queued, Server.Events.Select(item => item.Parameters["n"]));
    }

    void AddEvent(bool instant)
    {
        NetworkManager.instance!.EventAdded += Note;
        NetworkManager.instance!.AddEvent("OnMove", new() { ["n"] = Guid.NewGuid().ToString() }, instant);
    }

    void Note(NetworkManager sender, NetEvent.NetworkEventAddedArgs args) => queued.Add(args.nevent.Parameters["n"]);

    static void Restart(Random random)
    {
        if (GameManager.instance is not { } manager)
            return;
        if (random.Next(2) == 0)
            manager.Reload(newSession: random.Next(2) == 0);
        else
            manager.VisitMap("Bina", flushEvents: random.Next(2) == 0);
    }

    static void AnswerPopup()
    {
        if (PopupManager.instance?.openPopups.LastOrDefault() is BaseConfirmPopup popup)
            popup.CallAcceptEvent(null);
    }

    TestAnswer Disturb(Random random, string path, byte[] body, Func<byte[], TestAnswer> answer)
    {
        if (isLineDead || random.Next(10) == 0)
            return new(0);
        if (path == AppConfig.DEF_FIRE_EVENT)
        {
            delivered.Add(body);
            if (random.Next(5) == 0)
                Server.TakeEvents(delivered[random.Next(delivered.Count)]); // on its way for a long time
        }
        // The server handles the batch before its answer may be dropped, so the game can come to
        // send events that have already been taken.
        var given = answer(body);
        return random.Next(10) switch
        {
            0 => new(0),
            1 => given with { After = random.NextDouble() * 10 },
            _ => given,
        };
    }
}
