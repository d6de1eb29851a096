/*
 * Tests how SendRequestWrapper repeats requests, reports results and chooses its timeouts, against
 * a simulated server and clock. Answer queues the replies for one path, Send starts a request and
 * returns a function that describes what has happened so far, and the test lets time pass before
 * calling that function. Answer must come before Send, and the outcome must be read only after the
 * time has passed. The constructor first brings the game to the point where its loader is gone.
 */
using Pellorin.LocalServer;
using static Pellorin.Protocol.NetworkResult.NetworkResultStatus;

namespace Pellorin.Protocol;

public class RequestTests : SessionTest
{
    const string Path = "some/path";

    /// <summary>
    /// Words that stand for special replies. Any other word given to Answer is parsed as a status
    /// code.
    /// </summary>
    static readonly Dictionary<string, Reply> answers = new()
    {
        ["never"] = Reply.Never,
        ["dead"] = Reply.LostConnection,
        ["text"] = new(409, "text"u8.ToArray()),
    };

    public RequestTests()
    {
        StartGame();
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled);
    }

    /// <param name="given">The server's replies to the attempts. The last one is repeated.</param>
    /// <param name="outcome">The callback that was called, its result, and the message of the popup.</param>
    [Theory]
    [InlineData("200", 3, 1, "answered 200 Ok")]
    [InlineData("204", 3, 1, "answered 204 Ok")]
    [InlineData("404", 3, 1, "answered 404 LogicalError")]
    [InlineData("text", 3, 1, "answered 409 LogicalError text")]
    [InlineData("500 never 200", 3, 3, "answered 200 Ok")]
    [InlineData("401", 1, 1, "failed 401 ServerError, popup response_401")]
    [InlineData("502", 2, 2, "failed 502 ServerError, popup response_500")]
    [InlineData("never", 3, 3, "failed 408 Timeout, popup no_internet_connection_message")]
    [InlineData("dead", 2, 2, "failed 0 NetworkError, popup no_internet_connection_message")]
    [InlineData("500", 0, 1, "failed 500 ServerError, popup response_500")]
    public void A_request_is_repeated_until_it_gets_a_final_reply(string given, int tries, int made, string outcome)
    {
        Answer(given);
        var heard = Send(tries);
        Pass(30, 0.1);
        // The number of attempts is checked along with the outcome: a 404 ends the request after
        // one of three tries, "500 never 200" uses all three, and a limit of 0 still makes one
        // attempt.
        Assert.Equal((made, outcome), (Count(Path), heard()));
    }

    /// <summary>The next session starts between two attempts, so the failure must not open the reload popup.</summary>
    [Theory]
    [InlineData("500 200", "answered 200 GameSessionInvalidated")]
    [InlineData("500", "failed 500 GameSessionInvalidated")]
    public void A_reply_to_a_request_of_an_older_session_is_marked(string given, string outcome)
    {
        Answer(given);
        var heard = Send(2);
        // Long enough for the first reply, but shorter than the pause of half a second before the
        // second attempt, so the session changes between the two.
        Pass(0.2);
        GameManager.CurrentSessionGuid = Guid.NewGuid();
        Pass(3);
        Assert.Equal(outcome, heard());
    }

    [Fact]
    public void Timeouts_grow_from_request_to_request()
    {
        Answer("never");
        // Both requests share this provider, so the second one continues with the longer timeouts
        // instead of starting at one second again.
        var timeOuts = new SteppedDelayProvider { initialDelay = TimeSpan.FromSeconds(1), maxDelay = TimeSpan.FromSeconds(5) };
        var startedAt = Clock.GetUtcNow();
        foreach (var _ in (int[])[1, 2])
        {
            var request = SendRequestWrapper.SendAsync("http://localhost/" + Path, "", Request.RequestType.POST,
                Request.ContentType.PARAMETERS,
                2, false, timeOuts);
            // SendAsync reports the final failure by faulting its task. The first request fails at
            // 4 seconds (1 + 0.5 + 2 + 0.5), which is when the second one starts.
            PassUntil(() => request.IsFaulted);
        }
        var sentAt = Requests.Where(request => request.Url.EndsWith(Path))
            .Select(request => Math.Round((request.Time - startedAt).TotalSeconds, 1));
        Assert.Equal([0, 1.5, 4, 8.5], sentAt); // The timeouts are 1, 2 and 4 seconds, each followed by a pause of half a second.
    }

    /// <summary>After a quiet time, the delays start again with the shortest one.</summary>
    [Fact]
    public void Failed_operations_are_repeated_with_growing_delays_until_they_succeed()
    {
        var (tries, startedAt) = (new List<double>(), Clock.GetUtcNow());
        var retry = new InvokeWithSteppedDelayRetry();
        // The goals are totals over both operations: the first succeeds at its third try, the
        // second at the fifth try overall, which is its own second.
        foreach (var goal in (int[])[3, 5])
        {
            var done = retry.DoAsync(() =>
            {
                // The try is recorded before the comparison, so the count includes the current
                // one.
                tries.Add(Math.Round((Clock.GetUtcNow() - startedAt).TotalSeconds, 1));
                return tries.Count == goal;
            });
            PassUntil(() => done.IsCompletedSuccessfully);
            // Waits until 40 seconds after the start: the last try was at 1.5, so 38.5 seconds
            // pass. The next operation then begins at 40 and its first delay is half a second
            // again.
            Pass(40 - tries[^1], 0.1);
        }
        Assert.Equal([0, 0.5, 1.5, 40, 40.5], tries);
    }

    [Fact]
    public void A_request_from_any_thread_calls_back_on_the_game_thread()
    {
        Answer("200");
        var gameThread = Environment.CurrentManagedThreadId;
        var calledOn = 0;
        var thread = new Thread(() =>
            SendRequestWrapper.Send("http://localhost/" + Path, "", _ => calledOn = Environment.CurrentManagedThreadId,
            Request.RequestType.GET, false));
        thread.Start();
        // Once the other thread has ended, the callback can only come from the frames that
        // PassUntil runs on this thread. A value of 0 means that it has not been called yet.
        thread.Join();
        PassUntil(() => calledOn != 0);
        Assert.Equal(gameThread, calledOn);
    }

    /// <summary>
    /// A limit belongs to the range below it: 250 still counts as less than 250, and 30000 falls
    /// under moreThan20000.
    /// </summary>
    [Theory]
    [InlineData(250, "LessThan250")]
    [InlineData(251, "moreThan250")]
    [InlineData(30000, "moreThan20000")]
    [InlineData(99999, "moreThan30000")]
    public void Response_times_are_reported_in_ranges(long milliseconds, string bucket) =>
        Assert.Equal(bucket, SendRequestWrapper.FindResponseTimeInterval(milliseconds));

    void Answer(string given)
    {
        var left = new Queue<Reply>(given.Split(' ').Select(name => answers.GetValueOrDefault(name) ?? new(int.Parse(name))));
        // The queue is never emptied, so Peek always finds the last reply.
        Server.Paths[Path] = _ => left.Count > 1 ? left.Dequeue() : left.Peek();
    }

    Func<string> Send(int tries)
    {
        // Stays "nothing" if neither callback is called, which makes a lost result visible in the
        // comparison.
        var heard = "nothing";
        var popups = PopupManager.instance!.openPopups;
        SendRequestWrapper.Send("http://localhost/" + Path, "a=1&", result => heard = "answered " + Describe(result),
            result => heard = "failed " + Describe(result), Request.RequestType.POST, Request.ContentType.PARAMETERS, tries,
            reloadOnServerFailure: true);
        // The text is put together when the function is called, so it includes callbacks and
        // popups that came after Send returned.
        return () => heard + string.Concat(popups.Select(popup => $", popup {popup.bundle!["message"]}"));
    }

    /// <summary>
    /// Without data the text would end in a space, which TrimEnd removes.
    /// </summary>
    static string Describe(NetworkResult result) =>
        $"{(int)result.response} {result.status} {(result.data == null ? "" : System.Text.Encoding.UTF8.GetString(result.data))}".TrimEnd();
}
