using Pellorin.LocalServer;

namespace Pellorin;

/// <summary>Leads the game's messages straight to a server in the same test, over lines that the test can cut.</summary>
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

    /// <summary>Every line breaks, and none can be made.</summary>
    public bool IsDead
    {
        get;
        set
        {
            field = value;
            lines.Clear();
        }
    }

    /// <summary>Nobody may hear them.</summary>
    public HashSet<string> RefusedTopics { get; } = [];

    /// <summary>Every attempt to connect.</summary>
    public List<DateTimeOffset> Attempts { get; } = [];

    /// <summary>The ids of those who are connected.</summary>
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
                throw new IOException("The broker is dead.");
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
                throw new IOException("The line is dead.");
        }
    }
}
