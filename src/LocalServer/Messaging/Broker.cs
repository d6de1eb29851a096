using System.Buffers;
using System.Net;
using System.Net.Sockets;
using MQTTnet;
using MQTTnet.Protocol;
using MQTTnet.Server;

namespace Pellorin.LocalServer;

/// <summary>
/// Puts the players' messages on a port that only this machine reaches. Whoever knows the one name for all may hear and say
/// everything: nobody is asked who he is.
/// </summary>
public sealed class Broker : IDisposable
{
    readonly GameServer game;
    readonly MqttServer mqtt;

    Broker(GameServer game, int port, string user)
    {
        (this.game, Port) = (game, port);
        mqtt = new MqttServerFactory().CreateMqttServer(new MqttServerOptionsBuilder()
            .WithDefaultEndpoint()
            .WithDefaultEndpointBoundIPAddress(IPAddress.Loopback)
            .WithDefaultEndpointBoundIPV6Address(IPAddress.None)
            .WithDefaultEndpointPort(port)
            .Build());
        mqtt.ValidatingConnectionAsync += args =>
        {
            args.ReasonCode = args.UserName == user ? MqttConnectReasonCode.Success : MqttConnectReasonCode.NotAuthorized;
            return Task.CompletedTask;
        };
        mqtt.InterceptingPublishAsync += Receive;
    }

    public int Port { get; }

    /// <param name="port">The one to take if it is free.</param>
    public static async Task<Broker> Open(GameServer game, int port, string user)
    {
        var broker = new Broker(game, FindPort(port), user);
        try
        {
            await broker.mqtt.StartAsync();
            game.Messages.Posted += broker.Send;
            return broker;
        }
        catch (SocketException) // a game that starts in the same moment was faster
        {
            broker.Dispose();
            return await Open(game, 0, user);
        }
    }

    /// <summary>A port that nobody listens on now.</summary>
    /// <param name="wanted">The one to take if it is free.</param>
    public static int FindPort(int wanted)
    {
        foreach (var port in (int[])[wanted, 0])
            try
            {
                using var listener = new TcpListener(IPAddress.Loopback, port);
                listener.Start();
                return ((IPEndPoint)listener.LocalEndpoint).Port;
            }
            catch (SocketException)
            {
                // taken: any other will do
            }
        throw new IOException("This machine has no free port.");
    }

    /// <summary>All that players send goes out again through the server, as what it sends itself does.</summary>
    Task Receive(InterceptingPublishEventArgs args)
    {
        if (string.IsNullOrEmpty(args.ClientId))
            return Task.CompletedTask; // our own
        args.ProcessPublish = false;
        game.Messages.Receive(new(args.ApplicationMessage.Topic, args.ApplicationMessage.Payload.ToArray()));
        return Task.CompletedTask;
    }

    void Send(BrokerMessage message) => SendAsync(message).LogFailure(this);

    async Task SendAsync(BrokerMessage message)
    {
        try
        {
            await mqtt.InjectApplicationMessage(new InjectedMqttApplicationMessage(new()
            {
                Topic = message.Topic, PayloadSegment = message.Payload, QualityOfServiceLevel = MqttQualityOfServiceLevel.AtLeastOnce,
            }));
        }
        catch (ObjectDisposedException)
        {
            // said while this ended: nobody listens any more
        }
    }

    public void Dispose()
    {
        game.Messages.Posted -= Send;
        mqtt.Dispose();
    }
}
