using System.Security.Cryptography;
using System.Text;

namespace Pellorin.LocalServer;

/// <summary>A small game server that runs on the player's computer.</summary>
/// <remarks>
/// Call <see cref="Handle"/> to send it a request, or start a <see cref="WebHost"/> to reach it over HTTP. Each subsystem registers
/// functions for its request paths and events.
/// </remarks>
public sealed partial class GameServer
{
    const string SessionCookie = "session=";

    /// <summary>The number of seconds for which the server keeps its responses, so that it can recognize repeated requests.</summary>
    /// <remarks>The game stops repeating a request after little more than a minute.</remarks>
    const int SecondsToKeepReplies = 600;

    readonly TimeProvider clock;
    readonly ServerClock time;
    readonly Lock stateLock = new();

    /// <param name="content">The rules, the JavaScript program and the cities.</param>
    /// <param name="clock">The clock for the server's time and delays, or null for the computer's clock.</param>
    /// <param name="folder">The folder for the accounts, from which a later server can load them. Null keeps them only in memory.</param>
    /// <param name="device">The id of this computer, as the game on it sends it.</param>
    public GameServer(GameContent content, TimeProvider? clock = null, string? folder = null, string device = "")
    {
        (Content, this.clock, this.folder) = (content, clock ?? TimeProvider.System, folder);
        ReadAccounts();
        var last = accounts.MaxBy(account => account.Now)?.Data;
        time = new(this.clock, last?.Now ?? 0, last?.Ahead ?? 0);
        World = ReadWorld();
        if (World.Begin == 0)
            World.Begin = Now;
        if (device != "")
            MoveTo(device);
        timer = this.clock.CreateTimer(_ => OnTimer(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);

        Messages = new(this);
        Letters = new(this);
        Sessions.AddTo(this);
        Registration.AddTo(this);
        Recovery.AddTo(this);
        Logs.AddTo(this);
        Settings.AddTo(this);
        Construction.AddTo(this);
        Production.AddTo(this);
        Customers.AddTo(this);
        Caravans.AddTo(this);
        Dealer.AddTo(this);
        QuestProgram.AddTo(this); // Must come before Achievements, which counts the money that quests give.
        Achievements.AddTo(this);
        DailyRewards.AddTo(this);
        Coop.AddTo(this);
        Donations.AddTo(this);
        Friends.AddTo(this);
        Gifts.AddTo(this);
        Inbox.AddTo(this);
        Invitations.AddTo(this);
        League.AddTo(this);
        Newcomers.AddTo(this);
        Profiles.AddTo(this);
        Rankings.AddTo(this);
        Tribes.AddTo(this);
        TribeMembers.AddTo(this);
        Trophies.AddTo(this);
        Visits.AddTo(this);
        TournamentBoard.AddTo(this); // Must come after Rankings, because it extends the path that Rankings registers.
        Payments.AddTo(this);
        PaymentPage.AddTo(this);
        SimulatedReactions.AddTo(this);
        // Enter keeps the timer's thread waiting until this code has finished, because overdue actions start the timer at once.
        Enter(() =>
        {
            // If no number was assigned yet, the accounts are from a version without shared data, so their players are in no tribe yet.
            if (World.LastNumber == 0)
                accounts.ForEach(EnterFirstTribe);
            RunDueActions();
        });
    }

    /// <summary>Signs up a player on a temporary server, so that the first real player does not have to wait.</summary>
    /// <remarks>The first sign-up in a process takes half a second, mostly to start the JavaScript program.</remarks>
    public static async Task RunFirstSignUp(GameContent content)
    {
        using var server = new GameServer(content);
        using var signUp = new HttpRequestMessage(HttpMethod.Post, "http://server/player/signup");
        using var answer = await server.Handle(signUp);
    }

    public GameContent Content { get; }

    /// <summary>The messages between players, such as chats.</summary>
    public Messages Messages { get; }

    /// <summary>
    /// The simulated e-mails and text messages to the players. The game shows them on this computer, because no real ones are sent.
    /// </summary>
    public Letters Letters { get; }

    /// <summary>The functions that answer the clients' requests, by the path of the request, such as "event/fire".</summary>
    /// <remarks>A test can replace a function, to simulate late, wrong or missing responses.</remarks>
    public Dictionary<string, Func<GameRequest, Reply>> Paths { get; } = [];

    /// <summary>Registers a function for requests that may take effect only once, such as accepting an invitation.</summary>
    /// <remarks>
    /// If the client repeats a successful request, it gets the stored first response. The responses are saved, so this also works after a
    /// restart of the server. After a refusal, the player can try again.
    /// </remarks>
    public void Once(string path, Func<GameRequest, Reply> answer) => Paths[path] = request =>
    {
        var given = request.Account.Data.Answers ??= [];
        var question = GameContent.Hash([.. Encoding.UTF8.GetBytes(path), .. request.Body]);
        if (given.Find(known => known.Question == question) is { } first)
            return new(200, first.Body);
        var reply = answer(request);
        if (reply.Status == 200)
        {
            given.RemoveAll(old => old.Time < Now - SecondsToKeepReplies);
            given.Add(new() { Question = question, Time = Now, Body = reply.Body ?? [] });
        }
        return reply;
    };

    /// <summary>Raised with the address of a link that the game must open, for example after a payment in the browser.</summary>
    /// <remarks>Any thread can raise it.</remarks>
    public event Action<string>? LinkOpened;

    /// <summary>The server's current time, in seconds since 1970. It never runs backwards.</summary>
    public int Now => (int)time.Now.ToUnixTimeSeconds();

    /// <summary>Returns the time of the next midnight after the given time, in seconds since 1970.</summary>
    /// <remarks>Uses the time zone of this computer. Days with a change to or from summer time have another length.</remarks>
    public int GetEndOfDay(int time)
    {
        var zone = clock.LocalTimeZone;
        var next = TimeZoneInfo.ConvertTime(DateTimeOffset.FromUnixTimeSeconds(time), zone).Date.AddDays(1);
        return (int)new DateTimeOffset(next, zone.GetUtcOffset(next)).ToUnixTimeSeconds();
    }

    /// <summary>Answers an HTTP request from a player's game.</summary>
    /// <remarks>Throws an <see cref="HttpRequestException"/> to simulate a lost connection.</remarks>
    public async Task<HttpResponseMessage> Handle(HttpRequestMessage message, CancellationToken cancellation = default)
    {
        var body = message.Content == null ? [] : await message.Content.ReadAsByteArrayAsync(cancellation);
        var reply = Answer(new(message.RequestUri!, body, FindAccount(message)));
        if (reply.After != TimeSpan.Zero)
            await Task.Delay(reply.After, clock, cancellation);
        return reply.ToMessage();
    }

    Reply Answer(GameRequest request)
    {
        if (!Paths.TryGetValue(request.Path, out var answer))
        {
            Log.Warning($"The local server has no answer to {request.Path}.");
            return Reply.NotFound;
        }
        lock (stateLock)
            try
            {
                var reply = answer(request);
                SaveAccounts();
                return reply;
            }
            catch (GameRequest.NoSession)
            {
                return Reply.Forbidden;
            }
            catch (Exception error)
            {
                Log.Error(error, $"the local server's answer to {request.Path}");
                return new(500);
            }
    }

    Account? FindAccount(HttpRequestMessage message)
    {
        if (!message.Headers.TryGetValues("Cookie", out var cookies))
            return null;
        var known = cookies.SelectMany(cookie => cookie.Split("; ")).ToList();
        lock (stateLock)
            return accounts.Find(account => known.Contains(SessionCookie + account.Session));
    }

    public void OpenLink(string link) => LinkOpened?.Invoke(link);

    /// <summary>Returns the cookie that identifies the client in its next requests, for the response to a log-in or visit.</summary>
    /// <remarks>Without this cookie, the client considers the log-in failed. So a client without an account gets a random cookie.</remarks>
    public static string MakeCookie(Account? account) => $"{SessionCookie}{account?.Session ?? MakeSecret()}; Path=/";

    public static string MakeSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
