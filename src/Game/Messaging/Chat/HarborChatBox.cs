namespace Pellorin.Messaging;

/// <summary>The chat of the players who load the same trade ship at the harbor.</summary>
/// <remarks>The chat is a part of the ship's screen. While it is open, it covers the list of goods.</remarks>
public sealed class HarborChatBox : ChatBox
{
    protected override ChatController owner => HarborChatController.instance!;

    public static SceneObject Build(HarborChatBox box) => ChatBox.Build(box);

    public override void Close()
    {
        base.Close();
        SceneObject.Active = false;
    }
}
