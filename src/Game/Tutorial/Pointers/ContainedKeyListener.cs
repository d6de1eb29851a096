namespace Pellorin.Tutorial;

/// <summary>
/// Reacts to each tutorial step whose key contains one of this object's keys. If the step's key contains "arrowless", only the camera moves
/// here and no arrow appears.
/// </summary>
public abstract class ContainedKeyListener : TrainingFocusListener
{
    public override void ShowArrowIfKeyMatch()
    {
        if (TrainingManager.instance is { currentStepKey: not "" and var current })
            OnFocusEventHandler(new() { key = current });
    }

    /// <summary>
    /// Shows the arrow for a matching tutorial step. Unlike the base class, does not hide the arrow when another step starts.
    /// </summary>
    protected override void OnFocusEventHandler(TrainingStep step)
    {
        if (arrowExists || !key.Exists(step.key.Contains))
            return;
        stepKey = step.key;
        if (step.key.Contains("arrowless"))
        {
            MoveCameraHere();
            OnStepFinished();
        }
        else
            ShowArrow();
    }
}
