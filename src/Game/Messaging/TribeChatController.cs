using System.Net;
using static Pellorin.Messaging.ChatWatchdogHandler;

namespace Pellorin.Messaging;

/// <summary>
/// The chat of the player's tribe. Besides what people write it carries their requests and donations, and the server's notices
/// of what happened in the tribe.
/// </summary>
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

    /// <summary>The newest message asks for something.</summary>
    public bool isLastMessageDonation => lastMessage is { } last && GetMessageType(last) == ChatMessageType.donation;

    static string tribeId => _player.tribe?.tribeData?.Id.ToString() ?? notInitializedString;

    /// <summary>A notice's text counts first. Other texts in square brackets are for clients that know them.</summary>
    public static ChatMessageType GetMessageType(ChatMessageData message) =>
        notices.TryGetValue(message.Message, out var notice) ? notice
        : TribeMessages.IsCounter(message) ? ChatMessageType.donationNotification
        : message.DonationRequest != null ? ChatMessageType.donation
        : message.Message.StartsWith('[') && message.Message.EndsWith(']') ? ChatMessageType.none
        : ChatMessageType.message;

    /// <summary>The seconds in which a request can still be fulfilled; negative once they are over.</summary>
    public static int GetRemainedTime(DonationRequest? request) => request == null ? 0
        : _scriptEngine.GetVariable("@requestDelayTime", new("tribe")).AsInt + request.CreatedAt - TimeManagerCore.UtcNowTimestamp;

    public override string GetChatTopic() => GetChannelTopic(chatType, tribeId);

    public override void OnChatMessageReceived(ChatEvent.ChatMessageEventArgs args)
    {
        if (GetMessageType(args.chatMessage) == ChatMessageType.donation)
            Remember(args.chatMessage);
        else if (args.chatMessage.Message == TribeChanged)
            reactedTo = args.chatMessage.chatMessageKey; // the line has asked for the tribe already
        base.OnChatMessageReceived(args);
    }

    /// <summary>Fetches the open requests, which may be older than all that the history has.</summary>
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
        var requests = list.DonationRequests.Select(request => new ChatMessageData(request.Owner, "", request.CreatedAt) { DonationRequest = request });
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

    /// <summary>In square brackets only the server speaks. With room behind it, the text is a line like any other.</summary>
    protected override string AsSpoken(string text) => GetMessageType(new() { Message = text }) == ChatMessageType.message ? text : text + " ";

    /// <summary>Open requests stay, however much is said after them.</summary>
    protected override void ChatListRefresh()
    {
        KeepLastRequest();
        chatList = TribeMessages.Fold(chatList, _player.id, GetRemainedTime);
        var requests = chatList.FindAll(TribeMessages.IsRequest);
        foreach (var message in requests) // however it came, it is the same row: who has seen it has seen it
            (message.Timestamp, message.Id) = (message.DonationRequest!.CreatedAt, "request-" + message.DonationRequest.Id);
        BoundChatList();
        chatList = [.. chatList.Concat(requests).OrderBy(message => message.Timestamp).Distinct()];
        DispatchNotificationChangedEvent();
        if (IsLastMessageArrivedLessThanAMinuteAgo())
            React(lastMessage!);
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
            // the request has logged and reported it
        }
    }
}
