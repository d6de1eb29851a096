namespace Pellorin.Players;

/// <summary>Tells that the link with the platform's account is gone.</summary>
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
