namespace Pellorin.Messaging;

/// <summary>Something went wrong with a topic.</summary>
public class MQTTException : Exception
{
    public MQTTException(string topic) => Topic = topic;

    public MQTTException(string topic, Exception inner) : base("", inner) => Topic = topic;

    public string Topic { get; }
}

/// <summary>The broker could not be asked for the topic.</summary>
public sealed class MQTTSubscriptionFailed(string topic, Exception inner) : MQTTException(topic, inner);
