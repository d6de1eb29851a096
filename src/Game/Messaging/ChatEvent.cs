namespace Pellorin.Messaging;

/// <summary>Arguments and handlers of the messages' events.</summary>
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

    /// <param name="chatTopic">Is heard no more.</param>
    public sealed record ChatHistoryEventArgs(string chatTopic);

    /// <param name="chatList">As it is after the change.</param>
    public sealed record ChatNotificationArgs(List<ChatMessageData> chatList);

    public sealed record ShipDataArgs(PortData portdata);

    public sealed record CoopDataArgs(CoopMQTTNotification coopNotification, string chatTopic);

    public sealed record UserMQTTNotificationArgs(UserMQTTNotification data);
}
