/*
 * Adds a donation count and two role icons to the friend row. Build hands the icons to the
 * inherited layout, and SetData switches them for each member.
 */
namespace Pellorin.Social;

/// <summary>A row that displays a tribe member, with the member's role and number of donations.</summary>
public sealed class TribeMemberListItemRenderer : FriendListItemRenderer
{
    readonly TextLocalization donationPoint = new();
    readonly SceneObject creatorImage = Kit.Icon("rank-level", 46), elderImage = Kit.Icon("star", 42);

    public static new SceneObject Build()
    {
        var row = new TribeMemberListItemRenderer();
        return Build(row, row.creatorImage, row.elderImage, Kit.Icon("gift", 40),
            new SceneObject("Donations", new Box(70, 50)) { Kit.Line(row.donationPoint, 22, 50) });
    }

    public override void SetData(object data)
    {
        base.SetData(data);
        var member = (PlayerRecord)data;
        donationPoint.SetText(false, Kit.Number(member.DonationCount));
        // Both icons are set on every call, so a row that gets another member keeps no old icon.
        // NONE and MEMBER hide both.
        creatorImage.Active = member.TribeRole == (int)Tribe.TribeRole.CREATOR;
        elderImage.Active = member.TribeRole == (int)Tribe.TribeRole.ELDER;
    }
}
