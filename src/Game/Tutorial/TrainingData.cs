namespace Pellorin.Tutorial;

/// <summary>The tutorial as the rules describe it.</summary>
public sealed class TrainingData
{
    public TrainingEvent[] events = [];
}
