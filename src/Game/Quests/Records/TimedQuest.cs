namespace Pellorin.Quests;

/// <summary>A quest that the player begins himself, and that ends with its time.</summary>
public sealed class TimedQuest(string questId) : Quest(questId)
{
    /// <inheritdoc cref="Quest.GetQuest"/>
    public static new async Task<TimedQuest> GetQuest(string questId)
    {
        await CheckExists(questId);
        return new(questId);
    }

    /// <summary>In seconds since 1970.</summary>
    public async Task<double> GetDeadline() => (await Ask("getDeadline()")).ToNumber();

    public async Task<bool> GetCanBeUnlocked() => (await Ask("canBeUnlocked()")).ToBoolean();

    public async Task<DateTime> GetMinUnlockTime() => DateTime.UnixEpoch.AddSeconds(Math.Truncate((await Ask("getMinUnlockTime()")).ToNumber()));
}
