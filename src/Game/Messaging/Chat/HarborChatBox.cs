namespace Pellorin.Messaging;

/// <summary>A chat for the players who load the same trade ship at the harbor. It appears beside the ship's screen.</summary>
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
