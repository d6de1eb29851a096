using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>A topic that carries no chat but data, of a ship or of an event. Whoever makes it keeps it.</summary>
public class DataChatController : IChatWatchdogProvider
{
    long wantedId;
    bool isFollowing;

    /// <summary>0: none, and no topic.</summary>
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

    /// <summary>Leaves the last topic for another one, or for none if the id is 0. What is asked meanwhile follows.</summary>
    protected async Task Follow(long id)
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
        if (chatId == id) // else another one has begun meanwhile
            chatId = 0;
    }
}
