/*
 * Offers a new player two steps: entering a friend's code in a second popup, or sharing the
 * player's own code through Invitation. EnterCode opens the second popup and listens to its
 * invitationCodeConsumed event, which is raised after the server has accepted the code. Only then
 * does CodeConsumed close this popup too, so a player who cancels the entry can still choose to
 * invite.
 */
namespace Pellorin.Social;

/// <summary>
/// Explains to a new player that friends can invite each other to the game, and lets the player enter or share an invitation code.
/// </summary>
public sealed class InvitationMentorPopup : BasePopup
{
    readonly Button enterCodeButton = new(), inviteButton = new();
    readonly FadeInButton closeButton = new();
    InsertInvitationPopup? codePopup;

    public static SceneObject Build()
    {
        var popup = new InvitationMentorPopup();
        var cross = PopupFrame.CloseButton(new());
        cross.Add(popup.closeButton);
        return PopupFrame.Build(popup, new("popup_notify_invitation_title"),
            Kit.Icon("friends", 190), Kit.Paragraph(new("popup_notify_invitation_message")),
            PopupFrame.Buttons(Kit.Button("blue", new("enter_code_button"), popup.enterCodeButton),
                Kit.Button("green", new("invite_button"), popup.inviteButton)),
            cross);
    }

    public override void Open(object? data)
    {
        closeButton.ShowAfterDelay(null);
        base.Open(data);
    }

    protected override Task OnCreated()
    {
        enterCodeButton.Clicked += EnterCode;
        inviteButton.Clicked += Invitation.Share;
        closeButton.AddListener(Close);
        return base.OnCreated();
    }

    void EnterCode()
    {
        // Drops the earlier subscription first, so that repeated clicks leave a single one even if
        // the manager returns the same popup again.
        codePopup?.invitationCodeConsumed -= CodeConsumed;
        codePopup = (InsertInvitationPopup)_popupManager.Add(PopupManager.PopupType.insertInvitation);
        codePopup.invitationCodeConsumed += CodeConsumed;
    }

    void CodeConsumed()
    {
        codePopup?.invitationCodeConsumed -= CodeConsumed;
        Close();
    }
}
