using System.Net;
using static Pellorin.Core.ServerMessageManager;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.Hud;

/// <summary>Leads to the inbox, keeps its messages, and counts those that nobody has seen.</summary>
public sealed class InboxIndicator : Indicator
{
    readonly Badge notification = new();

    /// <summary>It was pressed before the server had answered.</summary>
    bool isAwaited;

    public static InboxIndicator? instance => Single<InboxIndicator>.Instance;

    /// <summary>The messages are new.</summary>
    public event Events.LoadCompleteHandler? LoadComplete;

    /// <summary>The server's last list; null until it has answered.</summary>
    public InboxData? data { get; private set; }

    /// <summary>Of what the player has collected. The server hears of it later, and until then still sends the message.</summary>
    public HashSet<long> collected { get; } = [];

    /// <summary>The newest first, without those that the player has put away for good.</summary>
    public List<InboxMessage>? messages { get; private set; }

    public SceneObject Build() => new(nameof(InboxIndicator), new Box(68, 68))
    {
        this, new SceneObject("Icon", Box.Fill()) { iconImage }, new MaskableGraphicButton(Open), new Picture(Kit.Sprite("inbox")), Kit.Badge(notification),
    };

    /// <summary>Asks the server for the messages.</summary>
    public void RequestUpdate() => SendRequestWrapper.Send(_appController.appConfig.GetBaseURL(withVersion: true) + AppConfig.DEF_INBOX_LIST_URL, "",
        GetListDataHandler, Request.RequestType.POST, reloadOnServerFailure: true);

    /// <summary>Counts what is new, and the presents that are still inside.</summary>
    public void RefreshBadge()
    {
        var lastInboxReadAt = UserPrefs.GetInt(UserPrefs.prefKey.last_inbox_read_at, 0);
        notification.Number = messages?.Count(message => message.CreatedAt > lastInboxReadAt || (MessageType)message.Type
            is MESSAGE_EVENT_GIFT or MESSAGE_EVENT_BROADCAST_GIFT or MESSAGE_EVENT_RESOURCE_PACKAGE) ?? 0;
    }

    /// <summary>It is answered or collected.</summary>
    public void Remove(InboxMessage answered)
    {
        messages?.RemoveAll(message => message.Id == answered.Id); // the server may have sent it anew
        RefreshBadge();
    }

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        UserMQTTNotificationManager.GeneralNotificationReceived += UserMQTTNotificationManager_Received;
        Delay(RequestUpdate, 2);
    }

    protected override void OnDestroyed() =>
        UserMQTTNotificationManager.GeneralNotificationReceived -= UserMQTTNotificationManager_Received;

    void Open()
    {
        if (data != null)
            _navigator.Push(Navigator.ScreenType.inbox);
        else if (!isAwaited)
        {
            isAwaited = true;
            CancelDelay(RequestUpdate);
            RequestUpdate();
        }
    }

    void UserMQTTNotificationManager_Received(UserMQTTNotificationManager sender, ChatEvent.UserMQTTNotificationArgs args)
    {
        if (args.data.Type == (int)UserMQTTNotificationManager.UserMQTTNotifType.inboxChange)
            RequestUpdate();
    }

    void GetListDataHandler(NetworkResult result)
    {
        var wasAwaited = isAwaited;
        isAwaited = false;
        if (IsDestroyed || result.response != HttpStatusCode.OK || ThriftCodec.TryRead<InboxData>(result.data) is not { } answer)
            return;
        data = answer;
        var excluded = UserPrefs.GetString(UserPrefs.prefKey.excluded_messages);
        messages = [.. answer.MessageList.Where(message => !excluded.Contains($"<{message.Id}>") && !collected.Contains(message.Id))
            .OrderByDescending(message => message.CreatedAt)];
        if (_player.loadedData is { Verified: false, PhoneVerified: false } && _userManager is { registeredEmail: "", registeredPhone: "" })
            messages.Insert(messages.Count < 2 ? messages.Count : messages.Count - 2, CreateRegisterEmailOrPhoneMessage());
        RefreshBadge();
        LoadComplete.Raise(handler => handler(this));
        // also for who has no tribe yet: he learns here that he was taken in
        if (messages.Exists(message => message.Type is (short)MESSAGE_EVENT_JOIN_RESULT or (short)MESSAGE_EVENT_INVITE_RESULT))
            _player.tribe?.ScheduleTribeDataRequest();
        if (wasAwaited && !_navigator.IsAnyScreenOpen() && _popupManager.openPopups.Count == 0) // he has not gone elsewhere meanwhile
            Open();
    }

    static InboxMessage CreateRegisterEmailOrPhoneMessage() => new()
    {
        Id = 1, SenderId = 1, Type = (short)MESSAGE_ENTER_YOUR_EMAIL, SenderName = "System", Icon = "smile", Url = "",
        Body = "add_recovery_email_or_phone_message", CreatedAt = 0,
    };
}
