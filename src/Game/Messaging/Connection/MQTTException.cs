namespace Pellorin.Messaging;

/// <summary>An error that concerns a topic of the message broker.</summary>
public class MQTTException : Exception
{
    public MQTTException(string topic) => Topic = topic;

    public MQTTException(string topic, Exception inner) : base("", inner) => Topic = topic;

    public string Topic { get; }
}

/// <summary>Thrown when a request to subscribe to a topic of the message broker fails.</summary>
/// <remarks>Not thrown when the broker answers the request, but refuses the subscription.</remarks>
public sealed class MQTTSubscriptionFailed(string topic, Exception inner) : MQTTException(topic, inner);
