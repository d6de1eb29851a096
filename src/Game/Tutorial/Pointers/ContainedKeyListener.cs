namespace Pellorin.Tutorial;

/// <summary>Answers to steps whose key contains one of its own. An "arrowless" one only brings the camera.</summary>
public abstract class ContainedKeyListener : TrainingFocusListener
{
    public override void ShowArrowIfKeyMatch()
    {
        if (TrainingManager.instance is { currentStepKey: not "" and var current })
            OnFocusEventHandler(new() { key = current });
    }

    /// <summary>It never hides its arrow for another step.</summary>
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
