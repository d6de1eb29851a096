namespace Pellorin.Social;

/// <summary>A player who was invited to the game, and the rewards in gems for each phase of that player's progress.</summary>
public sealed class InviteeRewardData(InvitedPlayerRecord invitedPlayer)
{
    public const int rewardListCount = 3;

    public InvitedPlayerRecord invitedPlayer { get; } = invitedPlayer;

    public IReadOnlyList<int> rewardCountList { get; } =
        [.. Enumerable.Range(1, rewardListCount).Select(phase => Ask("@invitationGemsForInviter", phase))];

    /// <summary>
    /// Returns a value from the game rules, such as the reward in gems, for the given phase in the progress of an invited player.
    /// </summary>
    public static int Ask(string attribute, int phase) =>
        ScriptEngine.instance!.GetVariable(attribute, new("player") { Arguments = { ["phase"] = new(phase) } }).AsInt;
}
