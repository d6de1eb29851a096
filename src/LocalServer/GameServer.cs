using System.Security.Cryptography;
using System.Text;

namespace Pellorin.LocalServer;

/// <summary>
/// A small game server. Ask it through <see cref="Handle"/>, or start a <see cref="WebHost"/> for it, which is reached over
/// HTTP. What it answers and what its accounts do stands in two tables, which each subsystem fills with its own.
/// </summary>
public sealed partial class GameServer
{
    const string SessionCookie = "session=";

    /// <summary>The game gives up after two minutes.</summary>
    const int SecondsToAskAgain = 600;

    readonly TimeProvider clock;
    readonly ServerClock time;
    readonly Lock stateLock = new();

    /// <param name="content">The rules, the program and the cities.</param>
    /// <param name="clock">Delays run on it, and the game takes its time from it.</param>
    /// <param name="folder">Keeps the accounts: the next server there knows them. Without one they end with this server.</param>
    /// <param name="device">The id of this machine, as its own player's game tells it.</param>
    public GameServer(GameContent content, TimeProvider? clock = null, string? folder = null, string device = "")
    {
        (Content, this.clock, this.folder) = (content, clock ?? TimeProvider.System, folder);
        ReadAccounts();
        var last = accounts.MaxBy(account => account.Now)?.Data;
        time = new(this.clock, last?.Now ?? 0, last?.Ahead ?? 0);
        World = ReadWorld();
        if (device != "")
            MoveTo(device);
        timer = this.clock.CreateTimer(_ => WakeUp(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);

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
        QuestProgram.AddTo(this); // before those who count what it pays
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
        TournamentBoard.AddTo(this); // one more of the rankings
        Payments.AddTo(this);
        PaymentPage.AddTo(this);
        Neighbours.AddTo(this);
        Enter(() => // what is overdue sets the timer off at once
        {
            if (World.LastNumber == 0) // the accounts are older than the world
                accounts.ForEach(EnterFirstTribe);
            CarryOut();
        });
    }

    /// <summary>
    /// Signs up a player whom nobody will know. The first time takes half a second, most of it the script program's: done
    /// beforehand, no real player waits for it.
    /// </summary>
    public static async Task Rehearse(GameContent content)
    {
        using var server = new GameServer(content);
        using var signUp = new HttpRequestMessage(HttpMethod.Post, "http://server/player/signup");
        using var answer = await server.Handle(signUp);
    }

    public GameContent Content { get; }

    /// <summary>What passes between the players.</summary>
    public Messages Messages { get; }

    /// <summary>Mail and short messages, for whoever plays alone.</summary>
    public Letters Letters { get; }

    /// <summary>Every path and its answer. A test puts another in the place of one, to answer late, wrong or never.</summary>
    public Dictionary<string, Func<GameRequest, Reply>> Paths { get; } = [];

    /// <summary>
    /// Adds the path of something that a player can do once, such as answering a letter. Whoever gets no answer asks again in
    /// the same words, and gets the first one, also from the next server; after a refusal he may try again.
    /// </summary>
    public void Once(string path, Func<GameRequest, Reply> answer) => Paths[path] = request =>
    {
        var given = request.Account.Data.Answers ??= [];
        var question = GameContent.Hash([.. Encoding.UTF8.GetBytes(path), .. request.Body]);
        if (given.Find(known => known.Question == question) is { } first)
            return new(200, first.Body);
        var reply = answer(request);
        if (reply.Status == 200)
        {
            given.RemoveAll(old => old.Time < Now - SecondsToAskAgain);
            given.Add(new() { Question = question, Time = Now, Body = reply.Body ?? [] });
        }
        return reply;
    };

    /// <summary>A page in the browser sends the player back into the game with a link. Raised on any thread.</summary>
    public event Action<string>? LinkOpened;

    /// <summary>In seconds. It never runs backwards.</summary>
    public int Now => (int)time.Now.ToUnixTimeSeconds();

    /// <summary>The next midnight where the player lives, who plays on this machine. Some days are an hour longer than others.</summary>
    public int GetEndOfDay(int time)
    {
        var zone = clock.LocalTimeZone;
        var next = TimeZoneInfo.ConvertTime(DateTimeOffset.FromUnixTimeSeconds(time), zone).Date.AddDays(1);
        return (int)new DateTimeOffset(next, zone.GetUtcOffset(next)).ToUnixTimeSeconds();
    }

    /// <summary>Answers as from the other end of a line. A dead line is an <see cref="HttpRequestException"/>.</summary>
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

    /// <summary>What to send with a player's city. Without such a cookie the client takes the load for a failure.</summary>
    public static string MakeCookie(Account? account) => $"{SessionCookie}{account?.Session ?? MakeSecret()}; Path=/";

    public static string MakeSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
