using static Pellorin.Core.ServerMessageManager;
using static Pellorin.Core.ServerMessageManager.MessageType;

namespace Pellorin.Social;

/// <summary>
/// Displays a message to the player, in the inbox or in a popup, and creates the requests that its buttons send to the server.
/// </summary>
public class ServerMessageItem : DravelObject
{
    /// <summary>For each type of message, the functions that return the message's text and the text key of its button.</summary>
    /// <remarks>
    /// The key is null if the message has no button, or is a request of another player, which has two buttons to accept and reject it.
    /// </remarks>
    static readonly Dictionary<MessageType, (Func<InboxMessage, string> Text, Func<InboxMessage, string?> Button)> looks = new()
    {
        [MESSAGE_ANNOUNCEMENT] = (message => Say(message.Body, message.SenderName), message =>
            string.IsNullOrWhiteSpace(message.Url) ? null : GetButtonTypeFromUrl(message.Url)),
        [MESSAGE_EVENT_INVITE_TO_TRIBE] = (message => Say("inbox_tribe_invitation_message", message.Body), _ => null),
        [MESSAGE_EVENT_JOIN_REQUEST] = (message => Say("inbox_tribe_join_request_message", message.SenderName), _ => null),
        [MESSAGE_EVENT_GIFT] = (message => Say("inbox_gift_message", message.SenderName), _ => "collect"),
        [MESSAGE_EVENT_FRIEND_REQUEST] = (message => Say("inbox_friend_request_message", message.SenderName), _ => null),
        [MESSAGE_EVENT_FRIEND_ACCEPTED] = (message => Say("inbox_friend_accepted_message", message.SenderName), _ => "ok_button"),
        [MESSAGE_EVENT_BROADCAST_GIFT] = (message => message.Body, _ => "collect"),
        [MESSAGE_EVENT_JOIN_RESULT] = (message =>
            Say("inbox_tribe_join_result", message.Body, Say("inbox_" + After("decision=", message.Url))), _ => "ok_button"),
        [MESSAGE_EVENT_INVITE_RESULT] = (message =>
            Say("inbox_tribe_invitation_accepted_message", message.SenderName, message.Body), _ => "ok_button"),
        [MESSAGE_EVENT_MAP_VISIT] = (message => message.Body, _ => "button_text_visitMap"),
        [MESSAGE_ENTER_YOUR_EMAIL] = (message => Say(message.Body), _ => "ok_button"),
        [MESSAGE_EVENT_RESOURCE_PACKAGE] = (message => Say(message.Body), _ => "collect"),
    };

    protected Picture iconImage { get; } = new() { PreservesAspect = true };
    protected PersianText bodyText { get; } = new()
    {
        FontSize = 21, SmallestSize = 12, Wraps = true, Color = Kit.Ink, Anchor = Anchor.Left,
    };
    protected TextLocalization dateText { get; } = new();
    protected TextLocalization buttonText { get; } = new();
    protected TextLocalization senderText { get; } = new();
    protected SceneObject moreButton { get; set; } = null!;

    /// <summary>Messages that are not older than this number of seconds display "recently" in place of their age.</summary>
    protected int recentTimePeriod { get; } = 60;

    /// <summary>The position of the message's button in the window.</summary>
    /// <remarks>A collected gift flies from this position to its counter.</remarks>
    public Vector3 ButtonPosition => moreButton.Transform.Position;

    public MessageType messageType { get; private set; }
    public InboxMessage messageData { get; private set; } = new();

    public void SetData(InboxMessage data)
    {
        (messageData, messageType) = (data, (MessageType)data.Type);
        iconImage.Sprite = Kit.Sprite(data.Icon) ?? Kit.Sprite("mentor-icon");
        if (data.SenderId == 1)
            senderText.SetText(true, "message_system_sender");
        else
            senderText.SetText(false, data.SenderName.AsName());
        var age = TimeManagerCore.UtcNowTimestamp - data.CreatedAt;
        if (data.ExpiresAt <= 0)
            dateText.SetText(false, "");
        else if (age > recentTimePeriod)
            dateText.SetText(false, Kit.Age(age));
        else
            dateText.SetText(true, "recently");
        UpdateView();
    }

    /// <summary>
    /// Returns the parameters of the request that the game sends to the server when the player clicks a button of the message.
    /// </summary>
    /// <remarks>The order of the entries is the order in which the parameters are sent.</remarks>
    /// <param name="decision">"accept" or "reject", or an empty string if the message has only one button.</param>
    public Dictionary<string, string> GenerateButtonAction(string decision)
    {
        var action = new Dictionary<string, string> { ["inboxMessageId"] = messageData.Id.ToString() };
        switch (messageType)
        {
            case MESSAGE_ANNOUNCEMENT or MESSAGE_EVENT_BROADCAST_GIFT or MESSAGE_EVENT_MAP_VISIT:
                action["url"] = messageData.Url;
                break;
            case MESSAGE_EVENT_INVITE_TO_TRIBE:
                action["url"] = AppConfig.DEF_TRIBE_DECIDE_INVITE;
                if (After("tribeId=", messageData.Url) is not "" and var invitedTo)
                    (action[AppConfig.DEF_TRIBE_ID], action[AppConfig.DEF_DECISION]) = (invitedTo, decision);
                else
                    Qeltlogger.LogError("Could not extract tribe ID from URL.");
                break;
            case MESSAGE_EVENT_JOIN_REQUEST:
                action["url"] = "tribe/decidejoin";
                if (_player.tribe?.tribeData is { } tribe)
                    (action[AppConfig.DEF_TRIBE_ID], action[AppConfig.DEF_DECISION], action["applicantId"]) =
                        (tribe.Id.ToString(), decision, messageData.SenderId.ToString());
                else
                    Qeltlogger.LogError("Could not fetch tribe data.");
                break;
            case MESSAGE_EVENT_FRIEND_REQUEST:
                action["url"] = "relation/decideFriendship";
                (action[AppConfig.DEF_FIREND_PLAYER_ID], action[AppConfig.DEF_DECISION]) = (messageData.SenderId.ToString(), decision);
                break;
            case MESSAGE_EVENT_FRIEND_ACCEPTED or MESSAGE_EVENT_JOIN_RESULT or MESSAGE_EVENT_INVITE_RESULT:
                action["url"] = AppConfig.DEF_INBOX_DELETE_MESSAGE_URL;
                break;
            case MESSAGE_EVENT_RESOURCE_PACKAGE:
                var package = System.Text.Json.JsonDocument.Parse(messageData.Data ?? "{}").RootElement;
                (action["reason"], action["resources"]) =
                    (package.GetProperty("reason").GetString()!, package.GetProperty("resources").GetRawText());
                break;
            case not MESSAGE_ENTER_YOUR_EMAIL:
                action["url"] = "";
                break;
        }
        return action;
    }

    public void Show() => SceneObject.Active = true;

    public void Hide() => SceneObject.Active = false;

    protected virtual void UpdateView()
    {
        var (text, button) = looks.TryGetValue(messageType, out var look) ? (look.Text(messageData), look.Button(messageData)) : ("", null);
        bodyText.SetGameText(text);
        moreButton.Active = button != null;
        buttonText.SetText(true, button);
    }

    /// <summary>Returns the text key for a button that opens the given link.</summary>
    /// <remarks>The link can define the key with its parameter "buttonType".</remarks>
    protected static string GetButtonTypeFromUrl(string url) => ReadLink(url).GetValueOrDefault("buttonType", "more");

    /// <summary>Returns the query parameters of the given link, or an empty dictionary if the link is invalid.</summary>
    internal static Dictionary<string, string> ReadLink(string url)
    {
        try
        {
            return Toolbox.ConvertQueryStringToDic(url);
        }
        catch (Exception error) when (error is FormatException or ArgumentException)
        {
            Qeltlogger.LogWarning(error.Message);
            return [];
        }
    }

    /// <summary>
    /// Returns the part of <paramref name="text"/> that follows <paramref name="mark"/>, or an empty string if the text does not contain
    /// the mark.
    /// </summary>
    internal static string After(string mark, string text) =>
        text.IndexOf(mark, StringComparison.Ordinal) is >= 0 and var place ? text[(place + mark.Length)..] : "";

    static string Say(string key, params string[] names) => _localization.GetString(key, [.. names.Select(name => name.AsName())]);
}
