/*
 * Plays a random but seeded game against a faulty server and checks that the account ends up with
 * the accepted OnMove events, each once and in order. After a clean login the test wraps the
 * server's handlers in Disturb, then adds events, toggles the connection, restarts, pauses and
 * answers popups until enough events are queued. Note fills queued, the expected list, when the
 * manager reports an event as added. At the end the connection returns and a new login delivers
 * what is still stored.
 */
using Pellorin.LocalServer;

namespace Pellorin.Protocol;

/// <summary>Events must reach the server once and in order, whatever happens to the connection and to the session.</summary>
public sealed class EventDeliveryTests : SessionTest
{
    const int Events = 500;

    readonly List<string> queued = [];
    /// <summary>
    /// Batch bodies that got through to the server, kept so that Disturb can apply an old one
    /// again.
    /// </summary>
    readonly List<byte[]> delivered = [];
    Random random = new();
    bool isConnectionLost;

    static bool IsPlaying => AppController.instance is { loadingState: AppController.LoadingStates.loaderKilled };

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void Every_event_reaches_the_server_once_and_in_order(int seed)
    {
        random = new(seed);
        StartGame();
        PassUntil(() => IsPlaying);
        // Wrapped only now, so that the first login is not disturbed; ToList walks a copy while
        // the entries are replaced.
        foreach (var (path, answer) in Server.Paths.ToList())
            Server.Paths[path] = request => Disturb(request, answer);

        for (var step = 0; queued.Count < Events; step++)
        {
            Assert.True(step < 5000,
                $"Only {queued.Count} events were accepted. The loading state is {AppController.instance?.loadingState}.");
            for (var i = random.Next(4); i > 0 && IsPlaying; i--)
                AddEvent(instant: random.Next(10) == 0);
            if (random.Next(20) == 0)
                isConnectionLost = !isConnectionLost;
            if (random.Next(30) == 0)
                Restart();
            if (random.Next(10) == 0)
                AnswerPopup();
            var isPause = random.Next(15) == 0;
            if (isPause)
                App.Pause(true);
            Pass(random.NextDouble() * 3, frame: 0.1);
            if (isPause)
                App.Pause(false);
        }

        isConnectionLost = false;
        var old = AppController.instance;
        // This condition also acts: at each check it may reload the game and accept a popup,
        // because requests still fail at random and one attempt may not be enough.
        PassUntil(() =>
        {
            // Only a login sends the stored events, a visit to another city does not.
            if (old != AppController.instance && IsPlaying && !AppController.MAP_VISIT)
                return true;
            if (IsPlaying)
                GameManager.instance!.Reload(newSession: true);
            AnswerPopup();
            return false;
        });
        Assert.Equal(queued, Assert.Single(Server.Accounts).Events.Where(item => item.Type == "OnMove")
            .Select(item => item.Parameters["n"]));
    }

    void AddEvent(bool instant)
    {
        NetworkManager.instance!.EventAdded += Note;
        // The unique value makes a lost, repeated or swapped event show up in the final
        // comparison.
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

    /// <summary>
    /// Handles a request as a bad connection or a faulty server would: loses requests and replies, delays or refuses them, replies with a
    /// page of another network, and processes old batches again.
    /// </summary>
    Reply Disturb(GameRequest request, Func<GameRequest, Reply> answer)
    {
        // The handler is not called here, so the server knows nothing of this request.
        if (isConnectionLost || random.Next(10) == 0)
            return Reply.LostConnection;
        if (request is { Path: AppConfig.DEF_FIRE_EVENT, Sender: { } account })
        {
            delivered.Add(request.Body);
            // The batch chosen may be the one just recorded, so the server can receive it here and
            // again from answer below.
            if (random.Next(5) == 0)
                Server.ApplyEvents(account, ThriftCodec.FromBytes<NetworkEventBatch>(delivered[random.Next(delivered.Count)]));
        }
        var given = random.Next(30) switch
        {
            0 => new(403),
            1 => new(409),
            2 => new(200, NetworkManagerTests.ForeignPage),
            // Here the server has processed the request, and only its reply is lost.
            3 when answer(request).Status == 200 => new(200, NetworkManagerTests.ForeignPage),
            _ => answer(request),
        };
        // By now the server may have processed the request, so losing the reply here can make the
        // game send events that the server already has.
        return random.Next(10) switch
        {
            0 => Reply.LostConnection,
            1 => given with { After = TimeSpan.FromSeconds(random.NextDouble() * 10) },
            _ => given,
        };
    }
}
