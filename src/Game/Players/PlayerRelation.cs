namespace Pellorin.Players;

public static class PlayerRelation
{
    /// <summary>What another player is to this one, as <see cref="Protocol.PlayerRecord.RelationType"/> says.</summary>
    public enum Type
    {
        none,
        friend,
        harbor,
        liker,
        tribeCreator,
        tribeElder,
        tribeMember,
        ranking,
        discoveredFriend,
        otherTribeMember,
        tribeRanking,
    }
}
