/*
 * Suggests inviting friends on a page that Build lays out and OnStarted completes with the
 * player's code and the handler for sharing it.
 */
namespace Pellorin.Social;

/// <summary>Suggests to an experienced player to invite friends to the game, and shows the player's invitation code.</summary>
public sealed class InviteFriendScreen : BaseScreen
{
    readonly Button inviteButton = new();
    readonly TextLocalization invitaionCodeMessage = new();

    public static SceneObject Build()
    {
        var screen = new InviteFriendScreen();
        var club = Kit.Button("blue", new("club"), new());
        // The component looks for a Button on its own scene object, so it has to be added to the
        // club button, not to the page.
        club.Add(new InvitationButton());
        return ScreenFrame.Page(screen, new("popup_notify_invitation_title"),
            Kit.Icon("friends", 260), Kit.Paragraph(new("popup_notify_invitation_message")), Kit.Paragraph(screen.invitaionCodeMessage),
            PopupFrame.Buttons(club, Kit.Button("green", new("invite_button"), screen.inviteButton)));
    }

    protected override void OnStarted()
    {
        Invitation.ShowCode(invitaionCodeMessage);
        inviteButton.Clicked += Invitation.Share;
    }
}
