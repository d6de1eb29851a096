using System.Net;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.Hud;

/// <summary>The button that opens the player's inbox, with the number of new messages.</summary>
/// <remarks>Also loads the player's messages from the server and keeps them.</remarks>
public sealed class InboxIndicator : Indicator
{
    readonly Badge notification = new();

    public static InboxIndicator? instance => Single<InboxIndicator>.Instance;

    /// <summary>Raised when the server has sent the messages in the player's inbox.</summary>
    public event Events.LoadCompleteHandler? LoadComplete;

    /// <summary>The server's last response with the player's messages, or null before the first response.</summary>
    public InboxData? data { get; private set; }

    /// <summary>The ids of the messages whose gifts the player has collected.</summary>
    /// <remarks>The server continues to send these messages until it knows about it, but the inbox no longer shows them.</remarks>
    public HashSet<long> collected { get; } = [];

    /// <summary>The messages in the player's inbox, newest first, or null until the server has sent them.</summary>
    /// <remarks>Messages that the player has removed are left out.</remarks>
    public List<InboxMessage>? messages { get; private set; }

    public SceneObject Build() => new(nameof(InboxIndicator), new Box(68, 68))
    {
        this, new SceneObject("Icon", Box.Fill()) { iconImage }, new MaskableGraphicButton(Open), new Picture(Kit.Sprite("inbox")),
        Kit.Badge(notification),
    };

    /// <summary>Requests the messages in the player's inbox from the server.</summary>
    public void RequestUpdate() =>
        SendRequestWrapper.Send(_appController.appConfig.GetBaseURL(withVersion: true) + AppConfig.DEF_INBOX_LIST_URL, "",
        GetListDataHandler, Request.RequestType.POST, reloadOnServerFailure: true);

    /// <summary>Updates the number on the inbox button, which counts the messages that the player has not seen yet.</summary>
    public void RefreshBadge()
    {
        var lastInboxReadAt = UserPrefs.GetInt(UserPrefs.prefKey.last_inbox_read_at, 0);
        notification.Number = messages?.Count(message => message.CreatedAt > lastInboxReadAt) ?? 0;
    }

    /// <summary>Removes a message from the inbox, after the player has answered it or collected its gift.</summary>
    public void Remove(InboxMessage answered)
    {
        // Compare the ids, because the server may have sent the same message again as another object.
        messages?.RemoveAll(message => message.Id == answered.Id);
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

    /// <summary>Opens the inbox, or does nothing until its messages are loaded.</summary>
    void Open()
    {
        if (data != null)
            _navigator.Push(Navigator.ScreenType.inbox);
    }

    void UserMQTTNotificationManager_Received(UserMQTTNotificationManager sender, ChatEvent.UserMQTTNotificationArgs args)
    {
        if (args.data.Type == (int)UserMQTTNotificationManager.UserMQTTNotifType.inboxChange)
            RequestUpdate();
    }

    void GetListDataHandler(NetworkResult result)
    {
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
        // Request the tribe's data even if the player was in no tribe, because the message may say that a tribe has accepted the player.
        if (messages.Exists(message => message.Type is (short)MESSAGE_EVENT_JOIN_RESULT or (short)MESSAGE_EVENT_INVITE_RESULT))
            _player.tribe?.ScheduleTribeDataRequest();
    }

    static InboxMessage CreateRegisterEmailOrPhoneMessage() => new()
    {
        Id = 1, SenderId = 1, Type = (short)MESSAGE_ENTER_YOUR_EMAIL, SenderName = "System", Icon = "smile", Url = "",
        Body = "add_recovery_email_or_phone_message", CreatedAt = 0,
    };
}
