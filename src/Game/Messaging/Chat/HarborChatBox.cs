namespace Pellorin.Messaging;

/// <summary>The chat of those who load the same ship of the league, beside its screen.</summary>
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
