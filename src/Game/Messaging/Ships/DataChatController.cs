using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>
/// A subscription to a topic that carries data instead of chat messages, such as the load of a ship or the state of an event.
/// </summary>
/// <remarks>The object that creates it must also keep it, because it is not part of the scene.</remarks>
public class DataChatController : IChatWatchdogProvider
{
    long wantedId;
    bool isFollowing;

    /// <summary>The id of the ship or event whose topic is subscribed to, or 0 if there is no subscription.</summary>
    public long chatId { get; private set; }

    public SubChannelType chatType { get; init; }

    public bool IsChatIdValid() => chatId != 0;

    public virtual string GetChatTopic() => IsChatIdValid() ? GetChannelTopic(chatType, chatId.ToString()) : notInitializedString;

    public Task Subscribe()
    {
        ChatWatchdogHandler.instance!.Subscribe(this);
        return Task.CompletedTask;
    }

    public async Task RequestToSubscribe()
    {
        var topic = GetChatTopic();
        if (!await ChatWatchdogHandler.instance!.RequestToSubscribe(topic))
            Qeltlogger.LogWarning($"Request to subscribe to chat topic {topic} failed!!!");
    }

    /// <summary>
    /// Unsubscribes from the current topic and subscribes to the topic of another ship or event. The id 0 means no topic. A call during a
    /// change takes effect afterwards.
    /// </summary>
    protected async Task SwitchTopic(long id)
    {
        wantedId = id;
        if (isFollowing)
            return;
        isFollowing = true;
        try
        {
            do
            {
                if (chatId != wantedId)
                    await UnsubscribeFromChatTopic();
                chatId = wantedId;
                if (IsChatIdValid() && !IsSubscribeToChatChannel(GetChatTopic()))
                    await RequestToSubscribe();
            }
            while (chatId != wantedId);
        }
        finally
        {
            isFollowing = false;
        }
    }

    public async Task UnsubscribeFromChatTopic()
    {
        if (!IsChatIdValid())
            return;
        var id = chatId;
        await ChatWatchdogHandler.instance!.RequestToUnsubscribe(GetChatTopic());
        if (chatId == id) // If the id has changed during the request, another topic has replaced the old one.
            chatId = 0;
    }
}
