using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>Receives, sends and stores the messages of one chat.</summary>
/// <remarks>
/// The list of messages combines live messages, the chat history, and the player's own messages that are still being sent.
/// </remarks>
public abstract class ChatController : LoadingStateHandler, IChatWatchdogProvider
{
    const int maxHistoryLength = 100;

    /// <summary>Copies of the player's own messages that are still being sent.</summary>
    /// <remarks>The chat displays the copies as waiting until the message broker delivers the messages back.</remarks>
    readonly List<ChatMessageData> cachedNotDeliveredYetChatMessages = [];

    /// <summary>The ids of messages that the chat has already loaded.</summary>
    /// <remarks>If the chat history contains these messages, they are not added to the list again.</remarks>
    readonly HashSet<string> alreadyLoadedMessageIds = [];

    ChatEvent.ChatNotificationHandler? notificationChanged;

    /// <summary>The id of the chat, which is the number at the end of its topic name, or 0 if there is no chat.</summary>
    /// <remarks>The tribe chat does not use this id, because its topic name ends with the tribe's id.</remarks>
    protected int validChatID { get; set; }

    protected SubChannelType chatType { get; init; }

    /// <summary>The messages of the chat, oldest first.</summary>
    protected List<ChatMessageData> chatList { get; set; } = [];

    public ChatMessageData? lastMessage => chatList.LastOrDefault();

    /// <summary>Raised when the messages of the chat have changed, or when the unread messages must be counted again.</summary>
    public event ChatEvent.ChatNotificationHandler? NotificationChanged
    {
        add => Subscribers.AddOnce(ref notificationChanged, value);
        remove => Subscribers.Remove(ref notificationChanged, value);
    }

    /// <summary>Returns the messages of the chat, oldest first.</summary>
    /// <remarks>Changes create a new list, so call this method again after each <see cref="NotificationChanged"/>.</remarks>
    public List<ChatMessageData> GetChatList() => chatList;

    public virtual string GetChatTopic() => notInitializedString;

    public bool IsSubscribeToChatChannel() => ChatWatchdogHandler.IsSubscribeToChatChannel(GetChatTopic());

    public bool IsLastMessageArrivedLessThanAMinuteAgo() => lastMessage?.Timestamp > TimeManagerCore.UtcNowTimestamp - 60;

    /// <summary>Raises <see cref="NotificationChanged"/>, so that its subscribers count the unread messages again.</summary>
    public void UpdateNotificationBadge() => DispatchNotificationChangedEvent();

    /// <summary>
    /// Sends a text that the player has written to the chat, without forbidden words and characters. If <paramref name="withPostCaching"/>
    /// is true, the chat already displays the message while it is being sent, marked as not delivered yet.
    /// </summary>
    public async Task SendChatMessage(string textMessage, bool withPostCaching)
    {
        var text = EscapeNotice(Toolbox.ChatMessageCorrection(textMessage));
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

    /// <summary>Subscribes to new messages of the chat, and loads the messages that were sent earlier.</summary>
    public async Task InitialChatMessages()
    {
        if (AppController.MAP_VISIT)
            return; // During a visit to another city, there is no connection to the message broker.
        if (!await ChatWatchdogHandler.instance!.RequestToSubscribe(GetChatTopic()))
            Qeltlogger.LogWarning($"Request to subscribe to chat topic {GetChatTopic()} failed!!!");
        if (IsSubscribeToChatChannel())
            await FetchMissedMessages();
    }

    public async Task UnsubscribeFromChat()
    {
        var id = validChatID;
        await ChatWatchdogHandler.instance!.RequestToUnsubscribe(GetChatTopic());
        if (validChatID == id) // If the id has changed during the request, the player has joined another chat, whose id must be kept.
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

    /// <summary>Changes a text that the player has written, so that no client mistakes it for a notice from the server.</summary>
    protected virtual string EscapeNotice(string text) => text;

    /// <summary>Marks a message as loaded, so that the chat history does not add it to the list again.</summary>
    protected void Remember(ChatMessageData message)
    {
        if (!string.IsNullOrEmpty(message.Id))
            alreadyLoadedMessageIds.Add(message.Id);
    }

    /// <summary>
    /// Shortens the chat to its maximum number of messages and removes duplicates after a change, and then raises
    /// <see cref="NotificationChanged"/>.
    /// </summary>
    protected virtual void ChatListRefresh()
    {
        BoundChatList();
        DispatchNotificationChangedEvent();
    }

    /// <summary>Removes duplicate messages, and the oldest messages if the chat contains too many.</summary>
    protected void BoundChatList()
    {
        chatList = [.. chatList.Distinct()];
        var surplus = Math.Max(0, chatList.Count - maxHistoryLength);
        chatList.Take(surplus).ToList().ForEach(Remember);
        chatList.RemoveRange(0, surplus);
    }

    protected void DispatchNotificationChangedEvent() => notificationChanged.Raise(handler => handler(new(chatList)));

    /// <summary>Adds a received message to the chat.</summary>
    /// <remarks>The player's own message replaces the copy that was displayed while the message was being sent.</remarks>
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

    /// <summary>Corrects the times of messages that seem to come from the future, because the clock of their sender is wrong.</summary>
    /// <remarks>Such a message gets the time of the message after it, or the current time.</remarks>
    static void CorrectTimes(List<ChatMessageData> messages)
    {
        var now = TimeManagerCore.UtcNowTimestamp;
        var latest = now;
        foreach (var message in Enumerable.Reverse(messages))
        {
            if (message.Timestamp > now)
            {
                // A message without an id is identified by its time, which changes here. It keeps its old key as its id, without commas,
                // because a comma separates the stored ids of seen messages.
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
            return; // The player has left this chat while the history was loading.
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
