namespace Pellorin.Tutorial;

/// <summary>Lets the tutorial point at the close button of a screen, until the player has closed the screen.</summary>
/// <remarks>The player can also close the screen in another way, such as a tap beside it.</remarks>
public sealed class CloseButtonTrainingListener : TrainingFocusListener
{
    protected override void OnStarted()
    {
        if (key.Count == 0)
            key.Add("point_close");
        _navigator.OnPop += Navigator_PopHandler;
        base.OnStarted();
    }

    protected override void OnActivated() => ShowArrowIfKeyMatch();

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Navigator.instance is { } navigator)
            navigator.OnPop -= Navigator_PopHandler;
    }

    protected override void ShowArrow()
    {
        // Closed screens are kept, and their close buttons receive the tutorial step as well.
        if (!SceneObject.ActiveInHierarchy)
            return;
        base.ShowArrow();
        buttons.DisableButtonsExcept(SceneObject, _navigator.solidOverlay.SceneObject);
    }

    void Navigator_PopHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (arrowExists || TrainingManager.instance?.currentStepKey.Contains("point_close") == true)
            OnStepFinished();
    }
}
