namespace Pellorin.Messaging;

/// <summary>The settings for the connection to the message broker.</summary>
public sealed class MqttConnectionOptions
{
    public bool CleanSession { get; set; }

    /// <summary>
    /// The quality of service for subscriptions and sent messages: 0 for at most once, 1 for at least once, 2 for exactly once.
    /// </summary>
    /// <remarks>After a lost connection, the client always subscribes to its topics again with 0.</remarks>
    public int QosLevels { get; set; }

    public TimeSpan KeepAliveInterval { get; set; }
    public string ProperBrokerHostName { get; set; } = "";
    public int ProperPort { get; set; }
}
