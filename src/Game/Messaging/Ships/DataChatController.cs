using Pellorin.Core;
using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>A topic that carries no chat but data, of a ship or of an event. Whoever makes it keeps it.</summary>
public class DataChatController : IChatWatchdogProvider
{
    /// <summary>0: none, and no topic.</summary>
    public int chatId { get; set; }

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
