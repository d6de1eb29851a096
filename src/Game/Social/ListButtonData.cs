namespace Pellorin.Social;

/// <summary>A button in the menu of another player or a tribe, such as the one that sends a gift.</summary>
public sealed record ListButtonData(ListButtonData.Type type, bool active)
{
    public enum Type
    {
        addFriend, removeFriend, sendGift, visitMap, tribeInvitation, kickFromTribe, tribeMemberPromote, tribeMemberDemote,
        requestTribeMembership, tribeProfileView, playerProfileView, report,
    }
}
