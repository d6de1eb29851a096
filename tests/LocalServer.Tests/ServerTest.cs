using System.Net;

namespace Pellorin.LocalServer;

/// <summary>
/// Base class for tests that send requests to a server with the shipped content, as a client does. The test advances the server's clock.
/// </summary>
public abstract class ServerTest : IDisposable
{
    protected static readonly GameContent Content = new(Path.Combine(AppContext.BaseDirectory, "content"), GameContent.SampleCity);

    readonly List<NetworkEvent> waiting = [];
    string cookie = "none=1";
    long number;

    protected ServerTest() => Server = new(Content, Clock, Folder);

    /// <summary>The folder in which the server saves its accounts.</summary>
    protected string Folder { get; } = Directory.CreateTempSubdirectory("pellorin-server-").FullName;

    protected TestClock Clock { get; } = new(DateTimeOffset.FromUnixTimeSeconds(1_800_000_000));

    protected GameServer Server { get; private set; }

    /// <summary>Ends the server and starts another one with the data that it has saved.</summary>
    protected void RestartServer(string device = "")
    {
        Server.Dispose();
        Server = new(Content, Clock, Folder, device);
    }

    /// <summary>Adds an event of the player. The server receives it with the next batch or login.</summary>
    protected void Do(string name, params (string Name, object Value)[] parameters) => waiting.Add(new()
    {
        Type = name,
        Timestamp = Server.Now,
        SequenceNumber = ++number,
        Parameters = parameters.ToDictionary(parameter => parameter.Name, parameter => parameter.Value.ToString()!),
    });

    protected Task<NetworkResultData> SendEvents() => Post<NetworkResultData>("event/fire", ThriftCodec.ToBytes(TakeWaiting()));

    /// <summary>Logs the player in. The request also contains all events that were not sent yet.</summary>
    protected Task<LoadData> LogIn(string salt, string? rules = "", string? program = "") =>
        Post<LoadData>("player/load", LogInRequest(salt, rules, program));

    protected byte[] LogInRequest(string salt, string? rules = "", string? program = "") => ThriftCodec.ToBytes(new LoginRequestData
    {
        DeviceUDID = "",
        ClientVersion = "",
        OsVersion = "",
        Salt = salt,
        CachedScriptHash = rules,
        CachedJsScriptHash = program,
        RecoveryBatch = TakeWaiting(),
    });

    protected Task<T> Post<T>(string path, string form = "") where T : Protocol.Record, new() =>
        Post<T>(path, System.Text.Encoding.UTF8.GetBytes(form));

    protected async Task<T> Post<T>(string path, byte[] body) where T : Protocol.Record, new()
    {
        var response = await Send(path, body);
        Assert.Equal(HttpStatusCode.OK, response.StatusCode);
        return ThriftCodec.FromBytes<T>(await response.Content.ReadAsByteArrayAsync());
    }

    protected async Task<HttpResponseMessage> Send(string path, byte[] body)
    {
        var request = new HttpRequestMessage(HttpMethod.Post, "http://server/" + path) { Content = new ByteArrayContent(body) };
        request.Headers.Add("Cookie", cookie);
        var response = await Server.Handle(request);
        if (response.Headers.TryGetValues("Set-Cookie", out var added))
            cookie = added.Single().Split(';')[0];
        return response;
    }

    NetworkEventBatch TakeWaiting()
    {
        var batch = new NetworkEventBatch { Events = [.. waiting] };
        waiting.Clear();
        return batch;
    }

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
