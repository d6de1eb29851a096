namespace Pellorin.Tutorial;

/// <summary>An entry in the tutorial's queue: a tutorial step, or the celebration of a new level if the key is empty.</summary>
sealed record TrainingQueueData(string key)
{
    public static readonly TrainingQueueData LevelUp = new("");
}
