/*
 * Releasing the pointer on a chat row opens a menu with a report entry, but only if the row shows
 * an ordinary text message by someone else; otherwise nothing opens. Choosing the entry checks the
 * remembered message again and then posts it, together with the texts of the tribe chat's current
 * list.
 */
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Pellorin.Messaging;

/// <summary>Opens a menu beside another player's chat message, with which the player can report that message to the server.</summary>
public sealed class ChatItemButtonListTooltipTrigger : ButtonListTooltipTrigger
{
    static readonly JsonSerializerOptions asWritten = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    ChatMessageData? chatData;

    public override void OnPointerUp(PointerEvent? pointer)
    {
        // Read anew at each release, because SetData can give the same row another message.
        chatData = Get<ChatItemRenderer>()?.messageData;
        if (!IsReportDataAndLogicValid())
            return;
        buttonTypes.Clear();
        buttonTypes.Add(ListButtonData.Type.report);
        SetData();
        base.OnPointerUp(pointer);
    }

    protected override void ButtonList_OnItemClicked(ListUI sender, ListEvent.ListChangeEventArgs args)
    {
        base.ButtonList_OnItemClicked(sender, args);
        if (myTooltip != null)
            SendUserReportToServer();
    }

    /// <summary>
    /// Excludes own messages, requests and notices.
    /// </summary>
    bool IsReportDataAndLogicValid() => chatData != null && chatData.Player.Id != _player.id
        && TribeChatController.GetMessageType(chatData) == TribeChatController.ChatMessageType.message;

    void SendUserReportToServer()
    {
        if (!IsReportDataAndLogicValid())
        {
            Qeltlogger.LogError("Report data isn't valid during user report");
            return;
        }
        SocialRequest.Tell("your_report_sent_to_the_server");
        SocialRequest.Post(AppConfig.DEF_USER_REPORT, null,
            (AppConfig.DEF_USER_REPORT_TYPE, "ChatMessage"),
            (AppConfig.DEF_NAME, chatData!.Player.Name),
            (AppConfig.DEF_REPORTED_CHAT_ID, chatData.Id ?? ""),
            (AppConfig.DEF_MESSAGE, chatData.Message),
            (AppConfig.DEF_REPORTED_CHAT_HISTORY,
                JsonSerializer.Serialize(_tribeChatController.GetChatList().Select(message => message.Message), asWritten)));
    }
}
