using System.Buffers;
using System.Net;
using System.Net.Sockets;
using MQTTnet;
using MQTTnet.Protocol;
using MQTTnet.Server;

namespace Pellorin.LocalServer;

/// <summary>The MQTT message broker that passes chat messages and notifications to the players' games.</summary>
/// <remarks>
/// Only this computer can reach its port. All clients use the same secret user name, and can then read and send all messages.
/// </remarks>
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

    /// <param name="port">The preferred port. If it is taken, the broker uses another one.</param>
    /// <param name="user">The user name that clients must send to connect.</param>
    public static async Task<Broker> Open(GameServer game, int port, string user)
    {
        var broker = new Broker(game, FindPort(port), user);
        try
        {
            await broker.mqtt.StartAsync();
            game.Messages.Posted += broker.Send;
            return broker;
        }
        catch (SocketException) // Another game that starts at the same time may have taken the port since it was found free.
        {
            broker.Dispose();
            return await Open(game, 0, user);
        }
    }

    /// <summary>Returns the wanted port if it is free, or else any other free port of this computer.</summary>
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
                // The preferred port is taken, so try any free port.
            }
        throw new IOException("This machine has no free port.");
    }

    /// <summary>
    /// Passes a message from a player's game to the game server, which then sends it to all subscribers like its own messages.
    /// </summary>
    Task Receive(InterceptingPublishEventArgs args)
    {
        if (string.IsNullOrEmpty(args.ClientId))
            return Task.CompletedTask; // This message comes from the server itself, so the broker simply delivers it.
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
            // The broker was closed while this message was sent, so there are no subscribers any more.
        }
    }

    public void Dispose()
    {
        game.Messages.Posted -= Send;
        mqtt.Dispose();
    }
}
