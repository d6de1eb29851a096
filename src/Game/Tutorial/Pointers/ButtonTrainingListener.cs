namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a button. All others are locked then; one that disappears counts as pressed.</summary>
public class ButtonTrainingListener : TrainingFocusListener
{
    /// <summary>The step came while the button was hidden.</summary>
    bool waitsToShow;

    protected override void OnStarted()
    {
        Get<Button>()?.Clicked += Button_ClickedHandler; // a row is pressed as a whole
        base.OnStarted();
    }

    protected override void OnActivated()
    {
        if (!waitsToShow)
            return;
        waitsToShow = false;
        ShowArrowIfKeyMatch();
    }

    protected override void OnDeactivated() => OnStepFinished();

    protected override void ShowArrow()
    {
        waitsToShow = !SceneObject.ActiveInHierarchy;
        if (waitsToShow)
            return;
        buttons.DisableButtonsExcept(SceneObject);
        base.ShowArrow();
    }

    protected virtual void Button_ClickedHandler() => OnStepFinished();
}
