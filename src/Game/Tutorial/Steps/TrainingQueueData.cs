namespace Pellorin.Tutorial;

/// <summary>What waits for its turn: a step, or, without a key, the celebration of a level.</summary>
sealed record TrainingQueueData(string key)
{
    public static readonly TrainingQueueData LevelUp = new("");
}
