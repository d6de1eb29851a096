using Pellorin.Buildings;

namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a building.</summary>
public sealed class BuildingTrainingListener : TrainingFocusListener
{
    public Building? building { get; set; }

    /// <summary>The present task can be done here.</summary>
    public void ShowTaskGlow(bool shows)
    {
    }
}
