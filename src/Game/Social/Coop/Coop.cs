namespace Pellorin.Social;

/// <summary>
/// The race of the tribes, as the server last told of it. The rules read its numbers, and say which scores earn a chest and
/// what is in it.
/// </summary>
public sealed class Coop : IContext
{
    /// <summary>In the player's own record, where version 1 of the rules keeps the reward.</summary>
    const int NothingUncollected = -2;

    readonly Context context;

    public Coop() => context = new(this);

    /// <summary>Its id is 0 while there is no race.</summary>
    public CoopData data { get; set; } = new();

    /// <summary>1 or 2: which of the two sets of rules holds.</summary>
    public int version { get => field < 0 ? field = Ask("@coopVersion").AsInt : field; } = -1;

    public int id => ClosedReward?.AssignedToCoopId ?? data.Id;

    public int tribesMembersLevelsSum => ClosedReward?.TribesMembersLevelsSumOnLastReward ?? data.TribesMembersLevelsSumOnCoopStart;

    public int tribesMembersLevelsAvg => ClosedReward?.TribesMembersLevelsAvgOnLastReward ?? data.TribesMembersLevelsAvgOnCoopStart;

    /// <summary>The score of the player's tribe: in the race, or the one that it has not collected yet.</summary>
    public int coopPoint => AppController.MAP_VISIT ? 0
        : HasValidId() && !HasUncollectedCoopReward() ? CalculateMyTribeCurrentScore() : GetUncollectedCoopReward();

    CoopRewardData? ClosedReward => HasUncollectedCoopReward() ? data.CoopReward : null;

    /// <summary>The player's level from which on there are such events.</summary>
    public static int GetUnlockLevel() => ScriptEngine.instance!.GetVariable("@unlockLevel", new("harbor")).AsInt;

    /// <summary>The reward of the race that still runs does not count.</summary>
    public bool HasUncollectedCoopReward() => version switch
    {
        1 => Player.instance!.loadedData.UncollectedCoopRewardPoint is not (0 or NothingUncollected),
        2 => data.CoopReward is { } reward && reward.AssignedToCoopId != data.Id,
        _ => false,
    };

    public int GetUncollectedCoopReward() =>
        version == 1 ? (int)Player.instance!.loadedData.UncollectedCoopRewardPoint : data.CoopReward?.UncollectedScore ?? 0;

    public int CalculateMyTribeCurrentScore() =>
        (int)(data.TribesInvolved?.Find(tribe => Player.instance!.IsItMyTribe(tribe.Id))?.Score ?? 0);

    public bool HasValidId() => data.Id != 0;

    /// <summary>The scores that earn a chest.</summary>
    public List<int> GetRewardCheckpoints()
    {
        var tribe = Player.instance!.tribe?.tribeData;
        var checkpoints = version switch
        {
            1 when tribe != null => Ask("@checkpointsScore", ("coopTribesSumLevels", new(tribe.SumMembersLevel))),
            2 => Ask("@checkpointsScore2"),
            _ => default,
        };
        return [.. (checkpoints.AsMap ?? []).Values.Select(checkpoint => checkpoint.AsMap!["score"].AsInt)];
    }

    public int maxScore() => GetRewardCheckpoints().Append(0).Max();

    /// <summary>What a score lets the player choose from.</summary>
    public List<Requirements> GetCoopReward(int coopScore)
    {
        var tribe = Player.instance!.tribe?.tribeData;
        var options = version switch
        {
            1 when tribe is { MemberCount: > 0 } => Ask("@finalCoopReward", ("coopId", new(data.Id)), ("coopPoint", new(coopScore)),
                ("tribeAverageLevel", new((float)tribe.SumMembersLevel / tribe.MemberCount)), ("coopTribesSumLevels", new(tribe.SumMembersLevel))),
            2 => Ask("@finalCoopReward2", ("coopPoint", new(coopScore)), ("assignedToCoopId", new(id))),
            _ => default,
        };
        return [.. (options.AsMap ?? []).Values.Select(option => new Requirements(option.AsMap!))];
    }

    /// <summary>The race is over. Its ships, tribes and reward stay.</summary>
    public void ResetData() => (data.Id, data.StartTime, data.EndTime) = (0, 0, 0);

    public Variant getVariable(string name) => context.getVariable(name);

    public void setVariable(string name, Variant value) => context.setVariable(name, value);

    Variant Ask(string name, params ReadOnlySpan<(string Name, Variant Value)> arguments)
    {
        var question = new Scripting.ExecutionContext("coop", this);
        foreach (var (argument, value) in arguments)
            question.Arguments[argument] = value;
        return ScriptEngine.instance!.GetVariable(name, question);
    }
}
