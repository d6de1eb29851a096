using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>
/// A chat: the messages of one topic, whether they come live, from the history, or are the player's own and still under way.
/// </summary>
public abstract class ChatController : LoadingStateHandler, IChatWatchdogProvider
{
    const int maxHistoryLength = 100;

    /// <summary>The player's messages that have not come back yet.</summary>
    readonly List<ChatMessageData> cachedNotDeliveredYetChatMessages = [];

    /// <summary>What the history must not bring (again).</summary>
    readonly HashSet<string> alreadyLoadedMessageIds = [];

    ChatEvent.ChatNotificationHandler? notificationChanged;

    /// <summary>Of the topic, where it is no other object's; 0: none.</summary>
    protected int validChatID { get; set; }

    protected SubChannelType chatType { get; init; }

    /// <summary>The oldest first.</summary>
    protected List<ChatMessageData> chatList { get; set; } = [];

    public ChatMessageData? lastMessage => chatList.LastOrDefault();

    /// <summary>The list has changed.</summary>
    public event ChatEvent.ChatNotificationHandler? NotificationChanged
    {
        add => Subscribers.AddOnce(ref notificationChanged, value);
        remove => Subscribers.Remove(ref notificationChanged, value);
    }

    /// <summary>Another list after each change: ask anew.</summary>
    public List<ChatMessageData> GetChatList() => chatList;

    public virtual string GetChatTopic() => notInitializedString;

    public bool IsSubscribeToChatChannel() => ChatWatchdogHandler.IsSubscribeToChatChannel(GetChatTopic());

    public bool IsLastMessageArrivedLessThanAMinuteAgo() => lastMessage?.Timestamp > TimeManagerCore.UtcNowTimestamp - 60;

    /// <summary>Lets all who listen count again.</summary>
    public void UpdateNotificationBadge() => DispatchNotificationChangedEvent();

    /// <summary>Sends what the player wrote, without what may not stand in a chat.</summary>
    /// <param name="withPostCaching">Shows it already, as a message under way.</param>
    public async Task SendChatMessage(string textMessage, bool withPostCaching)
    {
        var text = AsSpoken(Toolbox.ChatMessageCorrection(textMessage));
        if (text == "")
            return;
        ChatMessageData Write() => new()
        {
            Player = new() { Id = (int)_player.id, Name = _player.playerName, Level = _player.level },
            Message = text,
            Timestamp = TimeManagerCore.UtcNowTimestamp,
        };
        var message = Write();
        message.Id = Guid.NewGuid().ToString();
        if (withPostCaching)
        {
            var copy = Write();
            (copy.Id, copy.NotDeliveredYet) = (message.Id, true);
            cachedNotDeliveredYetChatMessages.Add(copy);
            chatList.Add(copy);
            ChatListRefresh();
            Qeltlogger.LogInfo("Data to send is cached, put in chatList and chat is refreshed and must be visible now.");
        }
        await ChatWatchdogHandler.instance!.Send(GetChatTopic(), message);
    }

    /// <summary>Begins to hear the topic, and fetches what was said before.</summary>
    public async Task InitialChatMessages()
    {
        if (AppController.MAP_VISIT)
            return; // there is no line
        if (!await ChatWatchdogHandler.instance!.RequestToSubscribe(GetChatTopic()))
            Qeltlogger.LogWarning($"Request to subscribe to chat topic {GetChatTopic()} failed!!!");
        if (IsSubscribeToChatChannel())
            await FetchMissedMessages();
    }

    public async Task UnsubscribeFromChat()
    {
        var id = validChatID;
        await ChatWatchdogHandler.instance!.RequestToUnsubscribe(GetChatTopic());
        if (validChatID == id) // else another chat has begun meanwhile
            validChatID = 0;
    }

    public void ClearChatlist()
    {
        chatList = [];
        cachedNotDeliveredYetChatMessages.Clear();
        alreadyLoadedMessageIds.Clear();
        DispatchNotificationChangedEvent();
    }

    public Task Subscribe()
    {
        ChatWatchdogHandler.instance!.Subscribe(this);
        return Task.CompletedTask;
    }

    public virtual void OnChatMessageReceived(ChatEvent.ChatMessageEventArgs args)
    {
        if (args.chatTopic == GetChatTopic())
            UpdateChatListOnMessageReceived(args.chatMessage);
    }

    public void OnMqttConnected()
    {
        if (IsSubscribeToChatChannel())
            FetchMissedMessages().LogFailure(this);
    }

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        await Subscribe();
    }

    /// <summary>A text that nobody takes for anything but a player's words.</summary>
    protected virtual string AsSpoken(string text) => text;

    /// <summary>The history must not bring this message again.</summary>
    protected void Remember(ChatMessageData message)
    {
        if (!string.IsNullOrEmpty(message.Id))
            alreadyLoadedMessageIds.Add(message.Id);
    }

    /// <summary>Brings the list into order after a change, and announces it.</summary>
    protected virtual void ChatListRefresh()
    {
        BoundChatList();
        DispatchNotificationChangedEvent();
    }

    /// <summary>Each message once, and only the newest.</summary>
    protected void BoundChatList()
    {
        chatList = [.. chatList.Distinct()];
        var surplus = Math.Max(0, chatList.Count - maxHistoryLength);
        chatList.Take(surplus).ToList().ForEach(Remember);
        chatList.RemoveRange(0, surplus);
    }

    protected void DispatchNotificationChangedEvent() => notificationChanged.Raise(handler => handler(new(chatList)));

    /// <summary>The echo of the player's own message takes the place of the copy that he sees.</summary>
    void UpdateChatListOnMessageReceived(ChatMessageData message)
    {
        CorrectTimes([message]);
        RemoveNotDeliverdMessagesFromChatListIfRetrviedFromHistory([message]);
        chatList.Add(message);
        ChatListRefresh();
    }

    void RemoveNotDeliverdMessagesFromChatListIfRetrviedFromHistory(List<ChatMessageData> delivered)
    {
        foreach (var message in delivered)
            if (cachedNotDeliveredYetChatMessages.Find(copy => copy.Id == message.Id) is { } copy)
            {
                cachedNotDeliveredYetChatMessages.Remove(copy);
                chatList.RemoveAll(shown => ReferenceEquals(shown, copy));
            }
    }

    /// <summary>Some clocks are ahead: nothing was said later than what came after it, or than now.</summary>
    static void CorrectTimes(List<ChatMessageData> messages)
    {
        var now = TimeManagerCore.UtcNowTimestamp;
        var latest = now;
        foreach (var message in Enumerable.Reverse(messages))
        {
            if (message.Timestamp > now)
            {
                // without an id it is known by its time; the ids of what was seen are kept with commas between them
                message.Id = message.chatMessageKey.Replace(',', ' ');
                message.Timestamp = latest;
            }
            latest = message.Timestamp;
        }
    }

    async Task FetchMissedMessages()
    {
        await RequestToUpdateChatHistory();
        if (!IsDestroyed)
            ChatListRefresh();
    }

    async Task RequestToUpdateChatHistory()
    {
        var topic = GetChatTopic();
        if (topic == notInitializedString)
        {
            Qeltlogger.LogWarning("Try to request to update chat history while chat topic not initialized!");
            return;
        }
        var history = await ChatWatchdogHandler.instance!.RequestToGetChatHistory(topic);
        if (IsDestroyed || topic != GetChatTopic())
            return; // the player has left meanwhile
        CorrectTimes(history);
        var known = chatList.Where(message => !message.NotDeliveredYet).ToHashSet();
        var added = history.FindAll(message => !known.Contains(message)
            && (string.IsNullOrEmpty(message.Id) || !alreadyLoadedMessageIds.Contains(message.Id)));
        RemoveNotDeliverdMessagesFromChatListIfRetrviedFromHistory(added);
        chatList.AddRange(added);
        added.ForEach(Remember);
        Qeltlogger.LogInfo($"{added.Count} new chat messages found for {topic} from history and added to the list.");
    }
}
