namespace Pellorin.Quests;

/// <summary>A quest with a time limit, which starts when the player unlocks it.</summary>
public sealed class TimedQuest(string questId) : Quest(questId)
{
    /// <summary>Returns the quest with the given id. Throws an exception if there is no quest with this id.</summary>
    public static new async Task<TimedQuest> GetQuest(string questId)
    {
        await CheckExists(questId);
        return new(questId);
    }

    /// <summary>Returns the time at which the quest expires, in seconds since 1970.</summary>
    public async Task<double> GetDeadline() => (await Ask("getDeadline()")).ToNumber();

    public async Task<bool> GetCanBeUnlocked() => (await Ask("canBeUnlocked()")).ToBoolean();

    public async Task<DateTime> GetMinUnlockTime() =>
        DateTime.UnixEpoch.AddSeconds(Math.Truncate((await Ask("getMinUnlockTime()")).ToNumber()));
}
