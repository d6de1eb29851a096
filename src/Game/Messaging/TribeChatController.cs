using System.Net;
using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>Receives, sends and stores the messages of the chat of the player's tribe.</summary>
/// <remarks>The chat contains written messages, requests for items, donations, and notices from the server about the tribe.</remarks>
public sealed partial class TribeChatController : ChatController
{
    public enum ChatMessageType
    {
        none,
        message,
        donation,
        donationNotification,
        tribeChangeNotification,
        tribeMemberLeftNotification,
        coopShipEnrollNotification,
        coopShipPickedNotification,
        coopEventStartedNotification,
        coopEventEndedNotification,
        coopCurrentShipEndedNotification,
        coopEventIsColsingNotification,
        tribeMemberPromoteNotification,
        tribeMemberDemoteNotification,
        coopShoutNotification,
    }

    public const string TribeChanged = "[TRIBE_CHANGE_NOTIFICATION]";

    static readonly Dictionary<string, ChatMessageType> notices = new()
    {
        [TribeChanged] = ChatMessageType.tribeChangeNotification,
        ["[TRIBE_MEMBER_LEFT]"] = ChatMessageType.tribeMemberLeftNotification,
        ["[ADMIN_ENROLLED_IN_COOP]"] = ChatMessageType.coopShipEnrollNotification,
        ["[ADMIN_CHOSE_NEW_COOP_SHIP]"] = ChatMessageType.coopShipPickedNotification,
        ["[COOP_EVENT_STARTED]"] = ChatMessageType.coopEventStartedNotification,
        ["[COOP_EVENT_ENDED]"] = ChatMessageType.coopEventEndedNotification,
        ["[COOP_CHOSEN_SHIP_ENDED]"] = ChatMessageType.coopCurrentShipEndedNotification,
        ["[COOP_EVENT_IS_CLOSING]"] = ChatMessageType.coopEventIsColsingNotification,
        ["[TRIBE_MEMBER_PROMOTE]"] = ChatMessageType.tribeMemberPromoteNotification,
        ["[TRIBE_MEMBER_DEMOTE]"] = ChatMessageType.tribeMemberDemoteNotification,
        ["[COOP_SHOUTED]"] = ChatMessageType.coopShoutNotification,
    };

    public TribeChatController() => chatType = SubChannelType.TribeChat;

    public static TribeChatController? instance => Single<TribeChatController>.Instance;

    /// <summary>Whether the newest message in the tribe chat is a request for items.</summary>
    public bool isLastMessageDonation => lastMessage is { } last && GetMessageType(last) == ChatMessageType.donation;

    static string tribeId => _player.tribe?.tribeData?.Id.ToString() ?? notInitializedString;

    /// <summary>Returns the type of a message in the tribe chat, such as a written text or a request for items.</summary>
    /// <remarks>
    /// The type is "none" for an unknown text in square brackets, which may be a notice for newer clients. The text of a known notice takes
    /// precedence over an attached request for items.
    /// </remarks>
    public static ChatMessageType GetMessageType(ChatMessageData message) =>
        notices.TryGetValue(message.Message, out var notice) ? notice
        : TribeMessages.IsDonationNotice(message) ? ChatMessageType.donationNotification
        : message.DonationRequest != null ? ChatMessageType.donation
        : message.Message.StartsWith('[') && message.Message.EndsWith(']') ? ChatMessageType.none
        : ChatMessageType.message;

    /// <summary>Returns for how many more seconds tribe members can donate items for the given request.</summary>
    /// <remarks>Negative if the time is over, and 0 without a request.</remarks>
    public static int GetRemainedTime(DonationRequest? request) => request == null ? 0
        : _scriptEngine.GetVariable("@requestDelayTime", new("tribe")).AsInt + request.CreatedAt - TimeManagerCore.UtcNowTimestamp;

    public override string GetChatTopic() => GetChannelTopic(chatType, tribeId);

    public override void OnChatMessageReceived(ChatEvent.ChatMessageEventArgs args)
    {
        if (GetMessageType(args.chatMessage) == ChatMessageType.donation)
            Remember(args.chatMessage);
        else if (args.chatMessage.Message == TribeChanged)
            // This notice needs no further reaction: MQTTManager has already requested the tribe's data.
            lastNoticeKey = args.chatMessage.chatMessageKey;
        base.OnChatMessageReceived(args);
    }

    /// <summary>Loads the open requests for items of all tribe members, and shows them in the tribe chat.</summary>
    /// <remarks>The requests may be older than all messages in the chat history.</remarks>
    public async Task GetMyTribeDonationRequestsAndRefreshChatList()
    {
        var answer = await SendRequestWrapper.SendAsync(
            _appController.baseURL + AppConfig.DEF_DONATION_GET_MY_TRIBE_ACTIVE_DONATION_REQUESTS, "", Request.RequestType.POST,
            reloadOnServerFailure: true);
        if (IsDestroyed)
            return;
        if (answer.response != HttpStatusCode.OK || ThriftCodec.TryRead<DonationRequestList>(answer.data) is not { } list)
        {
            Qeltlogger.LogWarning($"Calling GetMyTribeDonationRequests API failed with a result code of {answer.response}");
            return;
        }
        // The chat history can still contain a request whose items the player has collected as a member of another tribe.
        if (!list.DonationRequests.Exists(request => request.Owner.Id == _player.id))
            DonationRequestManager.lastDoantionRequestOfCurrentPlayer = null;
        var requests = list.DonationRequests.Select(request =>
            new ChatMessageData(request.Owner, "", request.CreatedAt) { DonationRequest = request });
        chatList = [.. chatList.Where(message => !TribeMessages.IsRequest(message)).Concat(requests).OrderBy(message => message.Timestamp)];
        ChatListRefresh();
    }

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        _player.tribe!.DataChanged += Tribe_DataChangedHandler;
        if (_player.tribe.IsTribeDataCatched())
            Tribe_DataChangedHandler(_player.tribe);
    }

    protected override void OnDestroyed() => DonationRequestManager.lastDoantionRequestOfCurrentPlayer = null;

    /// <summary>Appends a space to a text that clients would otherwise mistake for a notice from the server.</summary>
    /// <remarks>Notices are texts in square brackets.</remarks>
    protected override string EscapeNotice(string text) =>
        GetMessageType(new() { Message = text }) == ChatMessageType.message ? text : text + " ";

    /// <summary>
    /// Updates the messages of the tribe chat after a change, and reacts if the newest message is a notice from the server.
    /// </summary>
    /// <remarks>Open requests for items remain in the list, however many messages follow.</remarks>
    protected override void ChatListRefresh()
    {
        KeepLastRequest();
        chatList = TribeMessages.CombineDonations(chatList, _player.id, GetRemainedTime);
        var requests = chatList.FindAll(TribeMessages.IsRequest);
        // A request can arrive live, from the history or from the server's list. It always gets the same time and id, so that a request
        // that the player has seen does not count as new.
        foreach (var message in requests)
            (message.Timestamp, message.Id) = (message.DonationRequest!.CreatedAt, "request-" + message.DonationRequest.Id);
        BoundChatList();
        chatList = [.. chatList.Concat(requests).OrderBy(message => message.Timestamp).Distinct()];
        DispatchNotificationChangedEvent();
        if (IsLastMessageArrivedLessThanAMinuteAgo())
            ReactToNotice(lastMessage!);
    }

    void KeepLastRequest()
    {
        var mine = chatList.FindLast(message => message.Player.Id == _player.id && TribeMessages.IsRequest(message))?.DonationRequest;
        var known = DonationRequestManager.lastDoantionRequestOfCurrentPlayer;
        if (mine != null && (known == null || known.Owner.Id != mine.Owner.Id
                || (mine.CreatedAt, mine.CollectedAt).CompareTo((known.CreatedAt, known.CollectedAt)) >= 0))
            DonationRequestManager.lastDoantionRequestOfCurrentPlayer = mine;
    }

    void Tribe_DataChangedHandler(Tribe sender) => FollowTribe().LogFailure(this);

    async Task FollowTribe()
    {
        if (!_player.hasTribe)
        {
            ClearChatlist();
            return;
        }
        if (!IsSubscribeToChatChannel())
            await InitialChatMessages();
        if (IsDestroyed)
            return;
        try
        {
            await GetMyTribeDonationRequestsAndRefreshChatList();
        }
        catch (NetworkRequestException)
        {
            // The request has already logged and reported this error.
        }
    }
}
