namespace Pellorin.Social;

/// <summary>Something to do with another player or a tribe, as a button of a menu.</summary>
public sealed record ListButtonData(ListButtonData.Type type, bool active)
{
    public enum Type
    {
        addFriend, removeFriend, sendGift, visitMap, tribeInvitation, kickFromTribe, tribeMemberPromote, tribeMemberDemote,
        requestTribeMembership, tribeProfileView, playerProfileView, report,
    }
}
