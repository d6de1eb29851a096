namespace Pellorin.Social;

/// <summary>
/// A list of the members of the player's own tribe, for layouts without enough space for <see cref="MyTribeProfileView"/>. Nothing in the
/// game uses it.
/// </summary>
public sealed class TribeMembersView : OwnTribeView
{
    readonly TextLocalization memberCount = new(), ownerName = new(), tribeName = new();

    public static SceneObject Build(TribeMembersView view) => new("MembersTab", Box.Fill())
    {
        view,
        new Column { Spacing = 8 },
        new SceneObject("Head", Box.Top(76))
        {
            new Row { Spacing = 12, Align = Anchor.Left },
            Kit.Texts(view.tribeName, view.ownerName), Kit.Icon("people", 42),
            new SceneObject("Count", Box.Left(60)) { Kit.Line(view.memberCount, 23, 44) },
            Kit.Button("red", new("leave_tribe"), view.leaveButton, 190),
        },
        Kit.List(view.membersRecycler, new(0, 84) { Columns = 1, Spacing = new(8) }),
    };

    protected override void ShowTexts(TribeData tribe)
    {
        memberCount.SetText(false, Kit.Number(tribe.MemberCount));
        ownerName.SetText(false, tribe.Members.Find(member => member.Id == tribe.CreatorPlayerId)?.Name.AsName());
        tribeName.SetText(false, tribe.Name.AsName());
    }
}
