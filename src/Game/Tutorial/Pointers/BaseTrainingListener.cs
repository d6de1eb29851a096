namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial find the thing that a step is about.</summary>
public abstract class BaseTrainingListener : LoadingStateHandler
{
    /// <summary>The steps that this one answers to.</summary>
    public List<string> key { get; } = [];
}
