namespace Pellorin.Messaging;

/// <summary>An error that concerns a topic of the message broker.</summary>
public class MQTTException : Exception
{
    public MQTTException(string topic) => Topic = topic;

    public MQTTException(string topic, Exception inner) : base("", inner) => Topic = topic;

    public string Topic { get; }
}

/// <summary>Thrown when a request to subscribe to a topic fails. A subscription that the broker refuses does not throw it.</summary>
public sealed class MQTTSubscriptionFailed(string topic, Exception inner) : MQTTException(topic, inner);
