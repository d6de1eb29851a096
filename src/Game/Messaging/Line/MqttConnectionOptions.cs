namespace Pellorin.Messaging;

/// <summary>How the game is connected to the message broker.</summary>
public sealed class MqttConnectionOptions
{
    public bool CleanSession { get; set; }

    /// <summary>Of subscriptions and sent messages. 0: at most once, 1: at least once, 2: exactly once.</summary>
    public int QosLevels { get; set; }

    public TimeSpan KeepAliveInterval { get; set; }
    public string ProperBrokerHostName { get; set; } = "";
    public int ProperPort { get; set; }
}
