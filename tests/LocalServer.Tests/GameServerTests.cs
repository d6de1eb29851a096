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
        await Post<NetworkResultData>("event/fire", Events(money: 70, 1, 2, 3));
        await Post<NetworkResultData>("event/fire", Events(money: 60, 2, 3, 4));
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
        await Post<NetworkResultData>("event/fire", Events(money: 5, 1));

        var later = await Post<LoadData>("player/load", LogIn(player.Salt));

        Assert.Equal(("Sahar", ""), (visited.Name, visited.Salt));
        Assert.Equal(player.Money, later.Money);
    }

    [Fact]
    public async Task ScriptsThatTheClientHasAreNotSentAgain()
    {
        var player = await Post<LoadData>("player/signup", "");
        var later = await Post<LoadData>("player/load", LogIn(player.Salt, player.ScriptHash, player.JsScriptHash));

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
    public async Task AStrangerHasToSignUp()
    {
        var response = await Send("player/load", LogIn("unknown"));
        Assert.Equal(HttpStatusCode.NotFound, response.StatusCode);
    }

    [Fact]
    public async Task ItAnswersLateWrongOrNeverWhenTold()
    {
        server.Paths["event/fire"] = _ => new Reply(503) { After = TimeSpan.FromSeconds(3) };
        server.Paths["inbox/list"] = _ => Reply.Never;
        var late = Send("event/fire", []);
        var never = Send("inbox/list", []);

        clock.Advance(TimeSpan.FromSeconds(2));
        Assert.False(late.IsCompleted);
        clock.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal(HttpStatusCode.ServiceUnavailable, (await late).StatusCode);
        clock.Advance(TimeSpan.FromDays(1));
        Assert.False(never.IsCompleted);
    }

    [Fact]
    public async Task OverHttpItAnswersTheSame()
    {
        using var host = new WebHost(server);
        using var client = new HttpClient { BaseAddress = new(host.Url) };
        server.Paths["tribe/search"] = _ => Reply.DeadLine;

        var player = await client.PostAsync("player/signup", new ByteArrayContent([]));
        var time = await client.PostAsync("event/timesync", new ByteArrayContent([]));

        Assert.StartsWith("session=", player.Headers.GetValues("Set-Cookie").Single());
        var answer = ThriftCodec.FromBytes<NetworkResultData>(await time.Content.ReadAsByteArrayAsync());
        Assert.Equal(1_800_000_000, answer.ServerTime);
        await Assert.ThrowsAsync<HttpRequestException>(() => client.PostAsync("tribe/search", new ByteArrayContent([])));
    }

    static byte[] LogIn(string salt, string? rules = "", string? program = "") => ThriftCodec.ToBytes(new LoginRequestData
    {
        DeviceUDID = "",
        ClientVersion = "",
        OsVersion = "",
        Salt = salt,
        CachedScriptHash = rules,
        CachedJsScriptHash = program,
    });

    static byte[] Events(int money, params int[] numbers) => ThriftCodec.ToBytes(new NetworkEventBatch
    {
        Events = [.. numbers.Select(number => new NetworkEvent { Type = "OnMove", SequenceNumber = number, Parameters = [] })],
        PlayerCurrentState = new() { Money = money, Pearl = 1 },
    });

    Task<T> Post<T>(string path, string form) where T : Protocol.Record, new() =>
        Post<T>(path, System.Text.Encoding.UTF8.GetBytes(form));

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
