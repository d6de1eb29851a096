namespace Pellorin.Players;

public static class PlayerRelation
{
    /// <summary>
    /// The relation of another player to the user, which decides what the user can do with that player in a list. Stored in <see
    /// cref="Protocol.PlayerRecord.RelationType"/>.
    /// </summary>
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
