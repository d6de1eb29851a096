namespace Pellorin.Messaging;

/// <summary>Declares the delegates and arguments of the events for chats and other messages from the message broker.</summary>
public static class ChatEvent
{
    public delegate void DisconnectedHandler(MQTTManager sender);

    public delegate void SuccessfullyConnectedHandler(MQTTManager sender);

    public delegate void ConnectionAttemptFailedHandler(MQTTManager sender);

    public delegate void ChatMessageEventHandler(MQTTManager sender, ChatMessageEventArgs args);

    public delegate void ShipDataReceivedHandler(MQTTManager sender, ShipDataArgs args);

    public delegate void CoopDataReceivedHandler(MQTTManager sender, CoopDataArgs args);

    public delegate void CoopRewardDataReceivedHandler(CoopDataChatController sender, CoopDataArgs args);

    public delegate void NewChosenShipProposalDataReceivedHandler(CoopDataChatController sender, CoopDataArgs args);

    public delegate void AccomplishedShipProposalDataReceivedHandler(CoopDataChatController sender, CoopDataArgs args);

    public delegate void UnsubscribeHandler(MQTTManager sender, ChatHistoryEventArgs args);

    public delegate void GeneralNotificationHandler(MQTTManager sender, BrokerMessage message);

    public delegate void UsreGeneralNotificationReceived(UserMQTTNotificationManager sender, UserMQTTNotificationArgs args);

    public delegate void ChatNotificationHandler(ChatNotificationArgs args);

    public sealed record ChatMessageEventArgs(ChatMessageData chatMessage, string chatTopic);

    /// <summary>The arguments of the event that is raised when the game has unsubscribed from a topic of the message broker.</summary>
    public sealed record ChatHistoryEventArgs(string chatTopic);

    /// <summary>The arguments of the event that is raised when the messages of a chat have changed.</summary>
    /// <param name="chatList">The messages of the chat after the change, oldest first.</param>
    public sealed record ChatNotificationArgs(List<ChatMessageData> chatList);

    public sealed record ShipDataArgs(PortData portdata);

    public sealed record CoopDataArgs(CoopMQTTNotification coopNotification, string chatTopic);

    public sealed record UserMQTTNotificationArgs(UserMQTTNotification data);
}
