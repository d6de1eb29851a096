using static Pellorin.Core.ServerMessageManager;
using static Pellorin.Core.ServerMessageManager.MessageType;
using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.LocalServer;

/// <summary>What others want of the player, and what the game has to tell him.</summary>
static class Inbox
{
    const int System = 1;
    const int Month = 30 * 86400;

    public static void AddTo(GameServer server)
    {
        server.Paths["inbox/list"] = request => List(server, request);
        server.Paths["inbox/deleteMessage"] = request =>
            server.Take(request.Account, request.Number("inboxMessageId")) == null ? Reply.NotFound : new(200);
    }

    extension(GameServer server)
    {
        /// <summary>
        /// Leaves a message for a player; the made-up ones do not read any. Whoever asks again before he has an answer has asked once.
        /// </summary>
        /// <param name="sender">Whose name it has; 0 for the game itself.</param>
        /// <param name="body">As the kind of message wants it.</param>
        public void Write(int playerId, MessageType type, int sender, string body, int time, string url = "", string icon = "profile", string? data = null)
        {
            if (server.AccountOf(playerId) is not { } account || IsQuestion(type) && account.Data.Inbox?.Exists(asked =>
                (asked.Type, asked.SenderId, asked.Url) == ((short)type, sender, url)) == true)
                return;
            var message = new InboxMessage(++server.World.LastNumber, sender == 0 ? System : sender, sender == 0 ? "" : server.NameOf(sender),
                (short)type, url, icon, body, time, time + Month);
            message.Data = data;
            (account.Data.Inbox ??= []).Add(message);
            server.NotifyOfInbox(account, type, time);
        }

        /// <summary>Takes a message away that has been answered.</summary>
        /// <returns>Null if there is none like that.</returns>
        public InboxMessage? Take(Account account, long id, MessageType? type = null)
        {
            if (account.Data.Inbox?.Find(message => message.Id == id) is not { } message || type != null && message.Type != (short)type)
                return null;
            account.Data.Inbox.Remove(message);
            server.NotifyOfInbox(account, (MessageType)message.Type, server.Now);
            return message;
        }

        /// <summary>Takes away what nobody has to answer any more, out of every inbox.</summary>
        public void Settle(MessageType type, Func<Account, InboxMessage, bool> isSettled)
        {
            foreach (var account in server.Accounts)
                if (account.Data.Inbox?.RemoveAll(message => message.Type == (short)type && isSettled(account, message)) > 0)
                    server.NotifyOfInbox(account, type, server.Now);
        }

        /// <summary>Tells a player alone.</summary>
        public void Notify(int playerId, UserMQTTNotification notice, int time) =>
            server.Messages.Post(GetChannelTopic(SubChannelType.General, playerId.ToString()), notice, time);

        void NotifyOfInbox(Account account, MessageType type, int time) => server.Notify(account.Id,
            new() { Type = (int)UserMQTTNotificationManager.UserMQTTNotifType.inboxChange, SubType = (int)type }, time);
    }

    static bool IsQuestion(MessageType type) => type is MESSAGE_EVENT_INVITE_TO_TRIBE or MESSAGE_EVENT_JOIN_REQUEST or MESSAGE_EVENT_FRIEND_REQUEST;

    /// <summary>What the game itself has told. All else waits until the player has answered it.</summary>
    static bool IsOldNews(InboxMessage message, int now) =>
        (message.Type, message.SenderId) == ((short)MESSAGE_ANNOUNCEMENT, System) && message.ExpiresAt <= now;

    /// <summary>Some texts the game shows as they are, so they go out in the player's language. A gift's address changes with the server's port.</summary>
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
                sent.Body = server.Content.People.Greetings.Find(letter => letter.Key == message.Body)?.In(account.Data.Language) ?? message.Body;
                if (message.Type == (short)MESSAGE_EVENT_BROADCAST_GIFT)
                    sent.Url = new Uri(request.Address, "../" + Gifts.BroadcastPath).ToString();
                return sent;
            }),
        };
    }
}
