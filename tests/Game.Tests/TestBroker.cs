using Pellorin.LocalServer;

namespace Pellorin;

/// <summary>Connects the game's message client directly to a server in the same test, over connections that the test can cut.</summary>
public sealed class TestBroker
{
    readonly List<Line> lines = [];

    public GameServer? Server
    {
        get;
        set
        {
            field?.Messages.Posted -= Send;
            field = value;
            field?.Messages.Posted += Send;
        }
    }

    /// <summary>
    /// Whether the broker is unreachable, so that every attempt to connect fails. Setting this closes all open connections.
    /// </summary>
    public bool IsDead
    {
        get;
        set
        {
            field = value;
            lines.Clear();
        }
    }

    /// <summary>Topics to which the broker refuses subscriptions.</summary>
    public HashSet<string> RefusedTopics { get; } = [];

    /// <summary>The times of all attempts to connect, including those that failed.</summary>
    public List<DateTimeOffset> Attempts { get; } = [];

    /// <summary>The client ids of all open connections.</summary>
    public IEnumerable<string> Clients => lines.Select(line => line.Id);

    public IEnumerable<string> Topics => lines.SelectMany(line => line.Topics);

    public IBrokerConnection Open() => new Line(this);

    void Send(BrokerMessage message)
    {
        foreach (var line in lines.Where(line => line.Topics.Contains(message.Topic)).ToList())
            line.Receive(message);
    }

    sealed class Line(TestBroker broker) : IBrokerConnection
    {
        public string Id { get; private set; } = "";

        public HashSet<string> Topics { get; } = [];

        public bool IsConnected => broker.lines.Contains(this);

        public event Action<BrokerMessage>? Received;

        public Task ConnectAsync(BrokerConnectionOptions options)
        {
            broker.Attempts.Add(App.Clock.GetUtcNow());
            if (broker.IsDead)
                throw new IOException("The broker is unreachable.");
            broker.lines.RemoveAll(line => line.Id == options.ClientId);
            Id = options.ClientId;
            Topics.Clear();
            broker.lines.Add(this);
            return Task.CompletedTask;
        }

        public Task DisconnectAsync()
        {
            Dispose();
            return Task.CompletedTask;
        }

        public Task<IReadOnlyList<byte>> SubscribeAsync(IReadOnlyCollection<string> topics, int quality)
        {
            Check();
            Topics.UnionWith(topics.Except(broker.RefusedTopics));
            return Task.FromResult<IReadOnlyList<byte>>(
                [.. topics.Select(topic => broker.RefusedTopics.Contains(topic) ? IBrokerConnection.Refused : (byte)quality)]);
        }

        public Task UnsubscribeAsync(IReadOnlyCollection<string> topics)
        {
            Check();
            Topics.ExceptWith(topics);
            return Task.CompletedTask;
        }

        public Task PublishAsync(BrokerMessage message, int quality)
        {
            Check();
            broker.Server!.Messages.Receive(message);
            return Task.CompletedTask;
        }

        public void Receive(BrokerMessage message) => Received?.Invoke(message);

        public void Dispose() => broker.lines.Remove(this);

        void Check()
        {
            if (!IsConnected)
                throw new IOException("The connection is closed.");
        }
    }
}
