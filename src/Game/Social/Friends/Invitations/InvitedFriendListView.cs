/*
 * Turns the club's invitees into rows with their rewards, and puts the player's own code and two
 * buttons above them. SetData computes the whole tab anew from the club and the player, and runs
 * again at each DataUpdate of the club while the view is active.
 */
namespace Pellorin.Social;

/// <summary>
/// The tab of the friends' club that lists the players whom the player has invited to the game, and with which the player can invite more.
/// </summary>
public sealed class InvitedFriendListView() : FriendListView(new(InviteeListItemRenderer.Build))
{
    readonly Button inviteButton = new(), codeButton = new();
    readonly TextLocalization invitaionCodeMessage = new();

    public override Type type => Type.invitedFriends;

    public SceneObject Build() => Build(new SceneObject("Invite", Box.Top(76))
    {
        new Row { Spacing = 14, Align = Anchor.Center },
        new SceneObject("Code", Box.Fill()) { Kit.Line(invitaionCodeMessage, 22, 60) },
        Kit.Button("blue", new("enter_code_button"), codeButton, 210),
        Kit.Button("green", new("invite_button"), inviteButton, 210),
    });

    public override void SetData()
    {
        // The level limit is exclusive: if the rules return 10, a player at level 9 can still
        // enter a code, and one at level 10 cannot.
        codeButton.SceneObject.Active = !_player.usedInvitationCode
            && _player.level < _scriptEngine.GetVariable("@maxLevelForUsingInvitationCode", new("player")).AsInt;
        // A missing club gives null, which also differs from true, so the tab then waits with an
        // empty list.
        SetWaitingMode(club?.HasData != true);
        var invitees = club?.invitees.FindAll(invitee => !IsSuperUser(invitee.Name)) ?? [];
        Show(invitees.Select(invitee => new InviteeRewardData(invitee)));
        // The guide is visible for 0 or 1 invitees, with a different text for each, and hidden
        // from 2 on.
        guideMessage.SceneObject.Active = invitees.Count < 2;
        guideMessage.SetText(true, invitees.Count > 0 ? "friend_invitation_message" : "invitation_empty_message");
    }

    protected override void OnStarted()
    {
        Invitation.ShowCode(invitaionCodeMessage);
        inviteButton.Clicked += Invitation.Share;
        codeButton.Clicked += () => _popupManager.Add(PopupManager.PopupType.insertInvitation);
    }

    protected override void OnActivated() => club?.DataUpdate += Club_DataUpdate;

    protected override void OnDeactivated() => club?.DataUpdate -= Club_DataUpdate;

    void Club_DataUpdate(Club sender) => SetData();
}
