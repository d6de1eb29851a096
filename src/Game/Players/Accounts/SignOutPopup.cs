namespace Pellorin.Players;

/// <summary>Notifies the player that the city is no longer linked with the player's platform account, such as Game Center.</summary>
public sealed class SignOutPopup : SimpleConfirmPopup
{
    public static SceneObject Build()
    {
        var popup = new SignOutPopup();
        return PopupFrame.Build(popup, popup.titleText, Kit.Paragraph(popup.messageText),
            PopupFrame.Buttons(Kit.Button("green", new("ok_button"), popup.acceptButton = new())));
    }

    protected override void AcceptButton_clicked() => Close();
}
