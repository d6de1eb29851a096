namespace Pellorin.Social;

/// <summary>
/// Holds the latest data of the ship race, in which tribes compete at loading ships, and calculates the rewards for a tribe's score.
/// </summary>
/// <remarks>The game rules read the race's values from this object, and define which scores earn a chest and what it contains.</remarks>
public sealed class Coop : IContext
{
    /// <summary>The value in the player's record that means that there is no reward from a ship race to collect.</summary>
    /// <remarks>Only version 1 of the race's rules uses this value.</remarks>
    const int NoRewardToCollect = -2;

    readonly Context context;

    public Coop() => context = new(this);

    /// <summary>The data of the current ship race. Its id is 0 while there is no race.</summary>
    public CoopData data { get; set; } = new();

    /// <summary>The version of the rules for the ship race, 1 or 2.</summary>
    public int version { get => field < 0 ? field = Ask("@coopVersion").AsInt : field; } = -1;

    public int id => ClosedReward?.AssignedToCoopId ?? data.Id;

    public int tribesMembersLevelsSum => ClosedReward?.TribesMembersLevelsSumOnLastReward ?? data.TribesMembersLevelsSumOnCoopStart;

    public int tribesMembersLevelsAvg => ClosedReward?.TribesMembersLevelsAvgOnLastReward ?? data.TribesMembersLevelsAvgOnCoopStart;

    /// <summary>
    /// The score of the player's tribe in the current ship race, or in an earlier race whose reward the player has not collected yet.
    /// </summary>
    /// <remarks>The score is 0 while the player visits another player's city.</remarks>
    public int coopPoint => AppController.MAP_VISIT ? 0
        : HasValidId() && !HasUncollectedCoopReward() ? CalculateMyTribeCurrentScore() : GetUncollectedCoopReward();

    CoopRewardData? ClosedReward => HasUncollectedCoopReward() ? data.CoopReward : null;

    /// <summary>Returns the player level at which the ship race becomes available.</summary>
    public static int GetUnlockLevel() => ScriptEngine.instance!.GetVariable("@unlockLevel", new("harbor")).AsInt;

    /// <summary>Whether the player can still collect the reward for an earlier ship race.</summary>
    /// <remarks>Ignores a reward for the current race.</remarks>
    public bool HasUncollectedCoopReward() => version switch
    {
        1 => Player.instance!.loadedData.UncollectedCoopRewardPoint is not (0 or NoRewardToCollect),
        2 => data.CoopReward is { } reward && reward.AssignedToCoopId != data.Id,
        _ => false,
    };

    public int GetUncollectedCoopReward() =>
        version == 1 ? (int)Player.instance!.loadedData.UncollectedCoopRewardPoint : data.CoopReward?.UncollectedScore ?? 0;

    public int CalculateMyTribeCurrentScore() =>
        (int)(data.TribesInvolved?.Find(tribe => Player.instance!.IsItMyTribe(tribe.Id))?.Score ?? 0);

    public bool HasValidId() => data.Id != 0;

    /// <summary>Returns the scores at which a tribe earns a chest with rewards in the ship race.</summary>
    public List<int> GetRewardCheckpoints()
    {
        var tribe = Player.instance!.tribe?.tribeData;
        var checkpoints = version switch
        {
            1 when tribe != null => Ask("@checkpointsScore", ("coopTribesSumLevels", tribe.SumMembersLevel)),
            2 => Ask("@checkpointsScore2"),
            _ => default,
        };
        return [.. (checkpoints.AsMap ?? []).Values.Select(checkpoint => checkpoint.AsMap!["score"].AsInt)];
    }

    public int maxScore() => GetRewardCheckpoints().Append(0).Max();

    /// <summary>Returns the rewards for the given score in the ship race, from which the player can choose one.</summary>
    public List<Requirements> GetCoopReward(int coopScore)
    {
        var tribe = Player.instance!.tribe?.tribeData;
        var options = version switch
        {
            1 when tribe is { MemberCount: > 0 } => Ask("@finalCoopReward", ("coopId", data.Id), ("coopPoint", coopScore),
                ("tribeAverageLevel", (float)tribe.SumMembersLevel / tribe.MemberCount),
                ("coopTribesSumLevels", tribe.SumMembersLevel)),
            2 => Ask("@finalCoopReward2", ("coopPoint", coopScore), ("assignedToCoopId", id)),
            _ => default,
        };
        return [.. (options.AsMap ?? []).Values.Select(option => new Requirements(option.AsMap!))];
    }

    /// <summary>Marks the ship race as over, but keeps the data of its ships, tribes and reward.</summary>
    public void ResetData() => (data.Id, data.StartTime, data.EndTime) = (0, 0, 0);

    public Variant getVariable(string name) => context.getVariable(name);

    public void setVariable(string name, Variant value) => context.setVariable(name, value);

    Variant Ask(string name, params ReadOnlySpan<(string Name, Variant Value)> arguments) =>
        ScriptEngine.instance!.GetVariable(name, new("coop", this, arguments: arguments));
}
