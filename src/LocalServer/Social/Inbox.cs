using static Pellorin.Core.ServerMessageManager;
using static Pellorin.Core.ServerMessageManager.MessageType;
using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.LocalServer;

/// <summary>Manages the messages in the players' inboxes, such as requests of other players and news from the game.</summary>
static class Inbox
{
    const int System = 1;
    const int Month = 30 * 86400;

    public static void AddTo(GameServer server)
    {
        server.Paths["inbox/list"] = request => List(server, request);
        server.Paths["inbox/deleteMessage"] = request =>
            server.Take(request.Account, request.Number("inboxMessageId")) == null ? Reply.NotFound : new(200);
        // Older versions gave the id 1 to a message, although it belongs to the reminder that the game itself adds to the inbox.
        foreach (var message in server.Accounts.SelectMany(account => account.Data.Inbox ?? []).Where(message => message.Id == 1))
            message.Id = ++server.World.LastNumber;
    }

    extension(GameServer server)
    {
        /// <summary>Sends a message to a player's inbox.</summary>
        /// <remarks>Does nothing for simulated players, and if the same request of another player still waits for an answer.</remarks>
        /// <param name="sender">The id of the player who sends the message, or 0 for the game itself.</param>
        /// <param name="body">The content, in the form that the message type needs.</param>
        public void Write(int playerId, MessageType type, int sender, string body, int time, string url = "", string icon = "profile",
            string? data = null)
        {
            if (server.AccountOf(playerId) is not { } account || IsQuestion(type) && account.Data.Inbox?.Exists(asked =>
                (asked.Type, asked.SenderId, asked.Url) == ((short)type, sender, url)) == true)
                return;
            // The id 1 belongs to the reminder that the game itself adds to the inbox.
            server.World.LastNumber = Math.Max(server.World.LastNumber, 1);
            var message = new InboxMessage(++server.World.LastNumber, sender == 0 ? System : sender,
                sender == 0 ? "" : server.NameOf(sender), (short)type, url, icon, body, time, time + Month);
            message.Data = data;
            (account.Data.Inbox ??= []).Add(message);
            server.NotifyOfInbox(account, type, time);
        }

        /// <summary>Removes a message from a player's inbox, because the player has answered or deleted it.</summary>
        /// <returns>The message, or null if the inbox does not contain it.</returns>
        public InboxMessage? Take(Account account, long id, MessageType? type = null)
        {
            if (account.Data.Inbox?.Find(message => message.Id == id) is not { } message || type != null && message.Type != (short)type)
                return null;
            account.Data.Inbox.Remove(message);
            server.NotifyOfInbox(account, (MessageType)message.Type, server.Now);
            return message;
        }

        /// <summary>
        /// Removes messages that no longer need an answer, such as outdated friend requests, from the inboxes of all players.
        /// </summary>
        /// <param name="isSettled">Whether a message in the given account's inbox no longer needs an answer.</param>
        public void RemoveAnswered(MessageType type, Func<Account, InboxMessage, bool> isSettled)
        {
            foreach (var account in server.Accounts)
                if (account.Data.Inbox?.RemoveAll(message => message.Type == (short)type && isSettled(account, message)) > 0)
                    server.NotifyOfInbox(account, type, server.Now);
        }

        /// <summary>Sends a notification to a single player.</summary>
        public void Notify(int playerId, UserMQTTNotification notice, int time) =>
            server.Messages.Post(GetChannelTopic(SubChannelType.General, playerId.ToString()), notice, time);

        void NotifyOfInbox(Account account, MessageType type, int time) => server.Notify(account.Id,
            new() { Type = (int)UserMQTTNotificationManager.UserMQTTNotifType.inboxChange, SubType = (int)type }, time);
    }

    static bool IsQuestion(MessageType type) =>
        type is MESSAGE_EVENT_INVITE_TO_TRIBE or MESSAGE_EVENT_JOIN_REQUEST or MESSAGE_EVENT_FRIEND_REQUEST;

    /// <summary>Whether a message contains news from the game that has expired.</summary>
    /// <remarks>All other messages stay until the player has answered them.</remarks>
    static bool IsOldNews(InboxMessage message, int now) =>
        (message.Type, message.SenderId) == ((short)MESSAGE_ANNOUNCEMENT, System) && message.ExpiresAt <= now;

    /// <summary>Returns the messages in the player's inbox.</summary>
    /// <remarks>
    /// The game displays some texts unchanged, so they are sent in the player's language. The address for collecting a gift is set each
    /// time, because it contains the server's port, which can change.
    /// </remarks>
    static InboxData List(GameServer server, GameRequest request)
    {
        var account = request.Account;
        return new()
        {
            MessageList = (account.Data.Inbox ?? []).FindAll(message => !IsOldNews(message, server.Now)).ConvertAll(message =>
            {
                if ((MessageType)message.Type is not (MESSAGE_EVENT_BROADCAST_GIFT or MESSAGE_EVENT_MAP_VISIT))
                    return message;
                var sent = ThriftCodec.FromBytes<InboxMessage>(ThriftCodec.ToBytes(message));
                sent.Body = server.Content.People.Greetings.Find(letter => letter.Key == message.Body)?.In(account.Data.Language)
                    ?? message.Body;
                if (message.Type == (short)MESSAGE_EVENT_BROADCAST_GIFT)
                    sent.Url = new Uri(request.Address, "../" + Gifts.BroadcastPath).ToString();
                return sent;
            }),
        };
    }
}
