using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>Receives live data from the message broker, such as the load of a ship or the state of an event.</summary>
/// <remarks>The object is not part of the scene. Its registration with <see cref="Subscribe"/> keeps it alive.</remarks>
public class DataChatController : IChatWatchdogProvider
{
    long wantedId;
    bool isFollowing;

    /// <summary>The id of the ship or event whose live data is received, or 0 if there is none.</summary>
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

    /// <summary>Switches to the live data of the ship or event with the given id, or to no data if the id is 0.</summary>
    /// <remarks>A call during an earlier switch takes effect afterwards.</remarks>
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
        // If the id has changed during the request, another ship or event has replaced the old one, and its id must be kept.
        if (chatId == id)
            chatId = 0;
    }
}
