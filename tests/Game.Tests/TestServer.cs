using System.Net.Sockets;
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Protocol;

namespace Pellorin;

/// <summary>
/// A small game server: it knows the time, has one player, and keeps the game's events. Tests tell it to answer otherwise.
/// </summary>
public sealed class TestServer
{
    /// <summary>By the end of the URL, such as "event/fire"; the longest that fits counts.</summary>
    public Dictionary<string, Func<byte[], TestAnswer>> Answers { get; }

    public List<(string Url, byte[] Body, DateTimeOffset Time)> Requests { get; } = [];

    /// <summary>The events that were new, in the order of their arrival.</summary>
    public List<NetworkEvent> Events { get; } = [];

    public long LastSequenceNumber { get; set; }

    /// <summary>Seconds by which its clock is ahead of the device's.</summary>
    public double Ahead { get; set; }

    /// <summary>The one whom everybody gets who signs up, logs in or visits somebody.</summary>
    public LoadData Player { get; set; } = new();

    public TestServer() => Answers = new()
    {
        [AppConfig.DEF_SIGNUP_URL] = _ => SendPlayer(),
        [AppConfig.DEF_VISIT_URL] = _ => SendPlayer(),
        [AppConfig.DEF_LOAD_URL] = LogIn,
        [AppConfig.DEF_SYNC_TIME] = _ => new(new NetworkResultData { ServerTime = (int)(App.Clock.GetUtcNow().ToUnixTimeSeconds() + Ahead) }),
        [AppConfig.DEF_FIRE_EVENT] = TakeEvents,
        [AppConfig.DEF_LOCALIZATION_URL] = _ => new(new LocalizationData { Hash = "t1" }),
    };

    public int Count(string path) => Requests.Count(request => request.Url.EndsWith(path));

    public async Task<HttpResponseMessage> Handle(HttpRequestMessage request, CancellationToken cancellation)
    {
        var url = request.RequestUri!.ToString();
        var body = request.Content == null ? [] : await request.Content.ReadAsByteArrayAsync(cancellation);
        Requests.Add((url, body, App.Clock.GetUtcNow()));
        var answer = Answers.Where(entry => url.EndsWith(entry.Key)).MaxBy(entry => entry.Key.Length).Value?.Invoke(body) ?? new(404);
        if (answer.After > 0)
            await Task.Delay(TimeSpan.FromSeconds(answer.After), App.Clock, cancellation);
        return answer.Status != 0 ? answer.ToResponse() : throw new HttpRequestException("The line is dead.", new SocketException());
    }

    public TestAnswer LogIn(byte[] body)
    {
        TakeEvents(ThriftCodec.FromBytes<LoginRequestData>(body).RecoveryBatch!);
        return SendPlayer();
    }

    TestAnswer SendPlayer()
    {
        Player.LastSequenceNumber = LastSequenceNumber;
        return new(Player) { Cookie = "session=1; Path=/" };
    }

    public TestAnswer TakeEvents(byte[] body) => TakeEvents(ThriftCodec.FromBytes<NetworkEventBatch>(body));

    /// <summary>Ignores the numbers that it has, as a repeated batch brings them again.</summary>
    public TestAnswer TakeEvents(NetworkEventBatch batch)
    {
        foreach (var added in batch.Events.Where(added => added.SequenceNumber > LastSequenceNumber))
        {
            Events.Add(added);
            LastSequenceNumber = added.SequenceNumber;
        }
        return new(new NetworkResultData { Rank = 1 });
    }
}
