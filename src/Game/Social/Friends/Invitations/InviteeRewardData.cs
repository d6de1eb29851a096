namespace Pellorin.Social;

/// <summary>Somebody whom the player has brought, and what each phase of his way is worth in gems.</summary>
public sealed class InviteeRewardData(InvitedPlayerRecord invitedPlayer)
{
    public const int rewardListCount = 3;

    public InvitedPlayerRecord invitedPlayer { get; } = invitedPlayer;

    public IReadOnlyList<int> rewardCountList { get; } = [.. Enumerable.Range(1, rewardListCount).Select(phase => Ask("@invitationGemsForInviter", phase))];

    /// <summary>What the rules say of a phase.</summary>
    public static int Ask(string attribute, int phase) =>
        ScriptEngine.instance!.GetVariable(attribute, new("player") { Arguments = { ["phase"] = new(phase) } }).AsInt;
}
