namespace Pellorin.Tutorial;

/// <summary>Marks what the current task of the tutorial needs.</summary>
public sealed class TrainingHintListener : BaseTrainingListener
{
    /// <summary>Shows or hides the mark.</summary>
    public void UpdateStateWithCurrentTutorialStep()
    {
    }
}
