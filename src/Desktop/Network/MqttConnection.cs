using System.Buffers;
using MQTTnet;
using MQTTnet.Exceptions;
using MQTTnet.Formatter;
using MQTTnet.Protocol;

namespace Pellorin.Desktop;

/// <summary>A network connection to an MQTT message broker, which delivers messages between players.</summary>
sealed class MqttConnection : IBrokerConnection
{
    readonly IMqttClient client = new MqttClientFactory().CreateMqttClient();

    public MqttConnection() => client.ApplicationMessageReceivedAsync += Receive;

    public bool IsConnected => client.IsConnected;

    public event Action<BrokerMessage>? Received;

    public Task ConnectAsync(BrokerConnectionOptions options) => Run(async () =>
    {
        // The host may start with a user name, as in "user@host".
        var address = options.Host.Split('@');
        var answer = await client.ConnectAsync(new MqttClientOptionsBuilder()
            // Later versions of the protocol use other codes for refused topics.
            .WithProtocolVersion(MqttProtocolVersion.V311)
            .WithClientId(options.ClientId)
            .WithTcpServer(address[^1], options.Port)
            .WithCredentials(address.Length == 2 ? address[0] : null)
            .WithCleanSession(options.CleanSession)
            .WithKeepAlivePeriod(options.KeepAlive)
            .Build());
        if (answer.ResultCode != MqttClientConnectResultCode.Success)
            throw new IOException($"The broker refuses the game: {answer.ResultCode}");
    });

    public Task DisconnectAsync() => Run(() => client.DisconnectAsync());

    public async Task<IReadOnlyList<byte>> SubscribeAsync(IReadOnlyCollection<string> topics, int quality)
    {
        var options = new MqttClientSubscribeOptions
        {
            TopicFilters = [.. topics.Select(topic => new MQTTnet.Packets.MqttTopicFilter
            {
                Topic = topic, QualityOfServiceLevel = (MqttQualityOfServiceLevel)quality,
            })],
        };
        IReadOnlyList<byte> granted = [];
        await Run(async () => granted = [.. (await client.SubscribeAsync(options)).Items.Select(item => (byte)item.ResultCode)]);
        return granted;
    }

    public Task UnsubscribeAsync(IReadOnlyCollection<string> topics) =>
        Run(() => client.UnsubscribeAsync(new MqttClientUnsubscribeOptions { TopicFilters = [.. topics] }));

    public Task PublishAsync(BrokerMessage message, int quality) => Run(() => client.PublishAsync(new MqttApplicationMessage
    {
        Topic = message.Topic,
        PayloadSegment = message.Payload,
        QualityOfServiceLevel = (MqttQualityOfServiceLevel)quality,
    }));

    public void Dispose() => client.Dispose();

    Task Receive(MqttApplicationMessageReceivedEventArgs args)
    {
        Received?.Invoke(new(args.ApplicationMessage.Topic, args.ApplicationMessage.Payload.ToArray()));
        return Task.CompletedTask;
    }

    /// <summary>Runs an operation of the MQTT client on another thread, so that it does not block the game thread.</summary>
    /// <remarks>
    /// The client looks up hosts and encodes messages before its first await. Network errors are thrown as an <see cref="IOException"/>.
    /// </remarks>
    static async Task Run(Func<Task> work)
    {
        try
        {
            await Task.Run(work);
        }
        catch (Exception error) when (error is MqttCommunicationException or OperationCanceledException)
        {
            throw new IOException(error.Message, error);
        }
    }
}
