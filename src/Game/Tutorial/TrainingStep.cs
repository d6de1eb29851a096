namespace Pellorin.Tutorial;

/// <summary>One step of the tutorial.</summary>
public sealed class TrainingStep
{
    public string key = "";
}
