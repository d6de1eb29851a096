namespace Pellorin.Messaging;

/// <summary>The chat of the player's tribe.</summary>
/// <remarks>This class stores which messages the player has seen, and can scroll to the player's own request for items.</remarks>
public sealed class TribeChatBox : ChatBox
{
    protected override ChatController owner => TribeChatController.instance!;

    public static SceneObject Build(TribeChatBox box) => ChatBox.Build(box);

    public override void Close()
    {
        base.Close();
        UpdateLastMessageSeen();
        TribeChatController.instance!.UpdateNotificationBadge();
    }

    /// <summary>
    /// Returns the index of the player's latest request for items among the messages of the tribe chat, or -1 if there is none.
    /// </summary>
    public int GetLastDonationRequestIndexChatList() =>
        ChatList.FindLastIndex(message => message.Player.Id == _player.id && TribeMessages.IsRequest(message));

    public void GoToDonationRequest()
    {
        if (GetLastDonationRequestIndexChatList() is var index and >= 0)
            ScrollTo(index);
    }

    /// <summary>Scrolls to the first message of the tribe chat that the player has not seen, and marks all messages as seen.</summary>
    public void ScrollToLastSeen()
    {
        if (SeenMessages.Find(ChatList) is var index and >= 0)
            ScrollTo(Math.Min(index + 1, ChatList.Count - 1));
        UpdateLastMessageSeen();
    }

    protected override void UpdateLastMessageSeen() => SeenMessages.Update(ChatList);

    protected override void HandleChatMessage()
    {
        if (!TribeChatController.instance!.isLastMessageDonation)
            base.HandleChatMessage();
    }
}
