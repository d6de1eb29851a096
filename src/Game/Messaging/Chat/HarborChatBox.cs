namespace Pellorin.Messaging;

/// <summary>The chat of the players who load the same trade ship at the harbor.</summary>
/// <remarks>The chat appears beside the ship's screen.</remarks>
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
