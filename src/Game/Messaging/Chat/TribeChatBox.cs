namespace Pellorin.Messaging;

/// <summary>The chat of the player's tribe. It remembers what he has seen, and finds his own request.</summary>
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

    /// <summary>The player's own last request; -1: none.</summary>
    public int GetLastDonationRequestIndexChatList() =>
        ChatList.FindLastIndex(message => message.Player.Id == _player.id && TribeMessages.IsRequest(message));

    public void GoToDonationRequest()
    {
        if (GetLastDonationRequestIndexChatList() is var index and >= 0)
            ScrollTo(index);
    }

    /// <summary>To the first message that the player has not seen.</summary>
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
