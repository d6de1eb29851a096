namespace Pellorin.Players;

public static class PlayerRelation
{
    /// <summary>The relation between the user and another player, which decides what the user can do with that player in a list.</summary>
    /// <remarks>Stored in <see cref="Protocol.PlayerRecord.RelationType"/>.</remarks>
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
