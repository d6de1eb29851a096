using System.Net;
using Microsoft.Extensions.Time.Testing;
using Pellorin.Protocol;

namespace Pellorin.LocalServer;

public sealed class GameServerTests
{
    static readonly GameContent content = new(Path.Combine(AppContext.BaseDirectory, "content"));

    readonly FakeTimeProvider clock = new(DateTimeOffset.FromUnixTimeSeconds(1_800_000_000));
    readonly GameServer server;
    string cookie = "none=1";

    public GameServerTests() => server = new GameServer(content, clock);

    [Fact]
    public async Task AnAccountKeepsItsSettingsEventsAndMoney()
    {
        var player = await Post<LoadData>("player/signup", "udid=device/&");
        await Post<NetworkResultData>("event/fire", Events(1, 2, 3, money: 70));
        await Post<NetworkResultData>("event/fire", Events(2, 3, 4, money: 60));
        await Post<ProfileSettingsData>("player/profile", "key=flag.rate&value=1&");

        var later = await Post<LoadData>("player/load", LogIn(player.Salt));

        Assert.Equal([1, 2, 3, 4], server.Accounts.Single().Events.Select(added => added.SequenceNumber));
        Assert.Equal((4, 60, "1"), (later.LastSequenceNumber, later.Money, later.SettingsData.SettingsData["flag.rate"]));
    }

    [Fact]
    public async Task AVisitChangesNoMoneyAndTellsNoSecret()
    {
        var player = await Post<LoadData>("player/signup", "");
        var visited = await Post<LoadData>("player/visit", "name=Sahar&");
        await Post<NetworkResultData>("event/fire", Events(1, money: 5));

        var later = await Post<LoadData>("player/load", LogIn(player.Salt));

        Assert.Equal(("Sahar", ""), (visited.Name, visited.Salt));
        Assert.Equal(player.Money, later.Money);
    }

    [Fact]
    public async Task ScriptsThatTheClientHasAreNotSentAgain()
    {
        var player = await Post<LoadData>("player/signup", "");
        var login = new LoginRequestData
        {
            DeviceUDID = "", ClientVersion = "", OsVersion = "", Salt = player.Salt, CachedScriptHash = player.ScriptHash, CachedJsScriptHash = player.JsScriptHash,
        };

        var later = await Post<LoadData>("player/load", ThriftCodec.ToBytes(login));

        Assert.NotNull(player.ScriptAST);
        Assert.Null(later.ScriptAST);
        Assert.Empty(later.JsScript!);
    }

    [Theory]
    [InlineData("fa_IR", "fa_IR")]
    [InlineData("da_DA", "en_US")]
    public async Task TextsAreSentOnce(string language, string sent)
    {
        var texts = await Post<LocalizationData>("player/localization", $"lang={language}&hash=&");
        var again = await Post<LocalizationData>("player/localization", $"lang={language}&hash={texts.Hash}&");
        Assert.Equal(content.Texts[sent].Data, texts.Data);
        Assert.Equal((texts.Hash, null), (again.Hash, again.Data));
    }

    [Fact]
    public async Task AStrangerHasToSignUp() => Assert.Equal(HttpStatusCode.NotFound, (await Send("player/load", LogIn("unknown"))).StatusCode);

    [Fact]
    public async Task OverHttpItAnswersTheSame()
    {
        using var host = new WebHost(server);
        using var client = new HttpClient { BaseAddress = new(host.Url) };
        server.Paths["tribe/search"] = _ => Reply.DeadLine;

        var player = await client.PostAsync("player/signup", new ByteArrayContent([]));
        var time = await client.PostAsync("event/timesync", new ByteArrayContent([]));

        Assert.StartsWith("session=", player.Headers.GetValues("Set-Cookie").Single());
        Assert.Equal(1_800_000_000, ThriftCodec.FromBytes<NetworkResultData>(await time.Content.ReadAsByteArrayAsync()).ServerTime);
        await Assert.ThrowsAsync<HttpRequestException>(() => client.PostAsync("tribe/search", new ByteArrayContent([])));
    }

    static byte[] LogIn(string salt) => ThriftCodec.ToBytes(new LoginRequestData { DeviceUDID = "", ClientVersion = "", OsVersion = "", Salt = salt });

    static byte[] Events(int from, int money) => Events(from, from, from, money);

    static byte[] Events(int first, int second, int third, int money) => ThriftCodec.ToBytes(new NetworkEventBatch
    {
        Events = [.. new[] { first, second, third }.Distinct().Select(number => new NetworkEvent { Type = "OnMove", SequenceNumber = number, Parameters = [] })],
        PlayerCurrentState = new() { Money = money, Pearl = 1 },
    });

    Task<T> Post<T>(string path, string form) where T : Protocol.Record, new() => Post<T>(path, System.Text.Encoding.UTF8.GetBytes(form));

    async Task<T> Post<T>(string path, byte[] body) where T : Protocol.Record, new()
    {
        var response = await Send(path, body);
        Assert.Equal(HttpStatusCode.OK, response.StatusCode);
        return ThriftCodec.FromBytes<T>(await response.Content.ReadAsByteArrayAsync());
    }

    async Task<HttpResponseMessage> Send(string path, byte[] body)
    {
        var request = new HttpRequestMessage(HttpMethod.Post, "http://server/" + path) { Content = new ByteArrayContent(body) };
        request.Headers.Add("Cookie", cookie);
        var response = await server.Handle(request);
        if (response.Headers.TryGetValues("Set-Cookie", out var added))
            cookie = added.Single().Split(';')[0];
        return response;
    }
}
