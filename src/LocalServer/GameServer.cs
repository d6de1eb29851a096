using System.Security.Cryptography;
using Pellorin.Engine;
using Pellorin.Protocol;

namespace Pellorin.LocalServer;

/// <summary>
/// A small game server. Ask it through <see cref="Handle"/>, or start a <see cref="WebHost"/> for it, which is reached over
/// HTTP. What it answers and what its accounts do stands in two tables, which each subsystem fills with its own.
/// </summary>
public sealed partial class GameServer
{
    const string SessionCookie = "session=";
    const int FirstId = 1001; // the ids below are the system's and the made-up players'

    readonly TimeProvider _clock;
    readonly Lock _lock = new();
    readonly List<Account> _accounts = [];

    /// <param name="content">The rules, the program and the cities.</param>
    /// <param name="clock">Delays run on it, and the game takes its time from it.</param>
    public GameServer(GameContent content, TimeProvider? clock = null)
    {
        (Content, _clock) = (content, clock ?? TimeProvider.System);

        Sessions.AddTo(this);
        Settings.AddTo(this);
        Construction.AddTo(this);
        Coop.AddTo(this);
        Donations.AddTo(this);
        Friends.AddTo(this);
        Inbox.AddTo(this);
        Rankings.AddTo(this);
        Tribes.AddTo(this);
    }

    public GameContent Content { get; }

    /// <summary>Every path and its answer. A test puts another in the place of one, to answer late, wrong or never.</summary>
    public Dictionary<string, Func<GameRequest, Reply>> Paths { get; } = [];

    public IReadOnlyList<Account> Accounts => _accounts;

    public int Now => (int)_clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Makes an account for a new player, who logs in with its salt.</summary>
    public Account Register()
    {
        var player = Content.FoundCity();
        (player.Id, player.Salt) = (_accounts.Count + FirstId, MakeSecret());
        var account = new Account(player, Content);
        _accounts.Add(account);
        return account;
    }

    /// <summary>Answers as from the other end of a line. A dead line is an <see cref="HttpRequestException"/>.</summary>
    public async Task<HttpResponseMessage> Handle(HttpRequestMessage message, CancellationToken cancellation = default)
    {
        var body = message.Content == null ? [] : await message.Content.ReadAsByteArrayAsync(cancellation);
        var reply = Answer(new(message.RequestUri!, body, FindAccount(message)));
        if (reply.After != TimeSpan.Zero)
            await Task.Delay(reply.After, _clock, cancellation);
        return reply.ToMessage();
    }

    Reply Answer(GameRequest request)
    {
        if (!Paths.TryGetValue(request.Path, out var answer))
        {
            Log.Warning($"The local server has no answer to {request.Path}.");
            return Reply.NotFound;
        }
        lock (_lock)
            try
            {
                return answer(request);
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
        lock (_lock)
            return _accounts.Find(account => known.Contains(SessionCookie + account.Session));
    }

    /// <summary>What to send with a player's city. Without such a cookie the client takes the load for a failure.</summary>
    public static string MakeCookie(Account? account) => $"{SessionCookie}{account?.Session ?? MakeSecret()}; Path=/";

    public static string MakeSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
