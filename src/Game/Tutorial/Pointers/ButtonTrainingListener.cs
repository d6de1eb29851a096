namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at a button, and disables all other buttons until the player has clicked it.</summary>
/// <remarks>If the button disappears, the tutorial step is finished as if the player had pressed the button.</remarks>
public class ButtonTrainingListener : TrainingFocusListener
{
    /// <summary>
    /// Whether the arrow must wait until the button appears, because the tutorial step started while the button was hidden.
    /// </summary>
    bool waitsToShow;

    protected override void OnStarted()
    {
        // This component may also belong to a list row without a button component, because the whole row reacts to a press.
        Get<Button>()?.Clicked += Button_ClickedHandler;
        base.OnStarted();
    }

    protected override void OnActivated()
    {
        if (!waitsToShow)
            return;
        waitsToShow = false;
        ShowArrowIfKeyMatch();
    }

    protected override void OnDeactivated()
    {
        // The end of the session also deactivates the button. This must not finish the step, so that the next session repeats it.
        if (AppController.instance != null)
            OnStepFinished();
    }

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
