namespace Pellorin.Tutorial;

/// <summary>The tutorial as the rules describe it.</summary>
public sealed class TrainingData
{
    public Dictionary<string, TrainingStep> steps = [];
    public TrainingEvent[] events = [];

    /// <summary>Players are asked to rate the game above this level, and no more often than this.</summary>
    public int minLevelRequestRate = 5, maxRequestCountRate = 8;
}
