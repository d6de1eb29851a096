namespace Pellorin.Tutorial;

/// <summary>Connects a button or map element with the tutorial steps that are about it.</summary>
public abstract class BaseTrainingListener : LoadingStateHandler
{
    /// <summary>The keys of the tutorial steps to which this object reacts.</summary>
    public List<string> key { get; } = [];
}
