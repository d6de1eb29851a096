namespace Pellorin.Tutorial;

/// <summary>
/// Lets the tutorial point at a button, and disables all other buttons during this step. If the button disappears, the step is finished as
/// if the player had pressed it.
/// </summary>
public class ButtonTrainingListener : TrainingFocusListener
{
    /// <summary>Whether the tutorial step started while the button was hidden. The arrow then appears together with the button.</summary>
    bool waitsToShow;

    protected override void OnStarted()
    {
        // The row of a list has no button component, because the whole row reacts to a press.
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
