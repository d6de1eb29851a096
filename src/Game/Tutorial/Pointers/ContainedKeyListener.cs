namespace Pellorin.Tutorial;

/// <summary>The base class for objects that react to each tutorial step whose key contains one of the object's own keys.</summary>
/// <remarks>If the step's key contains "arrowless", only the camera moves to the object and no arrow appears.</remarks>
public abstract class ContainedKeyListener : TrainingFocusListener
{
    public override void ShowArrowIfKeyMatch()
    {
        if (TrainingManager.instance is { currentStepKey: not "" and var current })
            OnFocusEventHandler(new() { key = current });
    }

    /// <summary>Shows the tutorial's arrow at this object, if the key of the given step contains one of the object's keys.</summary>
    /// <remarks>Unlike the base class, does not hide the arrow when another step starts.</remarks>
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
