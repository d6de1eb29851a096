namespace Pellorin.Ui;

/// <summary>
/// Opens a screen, a popup or a toast when the button on the same object is clicked. If several are set, only the first of them opens.
/// </summary>
public sealed class ButtonListener : DravelObject
{
    public Navigator.ScreenType screenType { get; init; }
    public PopupManager.PopupType popupType { get; init; }
    public ToastManager.Type toastType { get; init; }

    /// <summary>Whether the tutorial blocks this button. A button to which the tutorial points with an arrow stays usable.</summary>
    bool isLocked => TrainingManager2.instance is { locked: true }
        && SceneObject.GetInChildren<ButtonTrainingListener>() is not { arrowExists: true };

    protected override void OnStarted() => Get<Button>()!.Clicked += Button_ClickedHandler;

    void Button_ClickedHandler()
    {
        if (isLocked)
            return;
        if (screenType != Navigator.ScreenType.none)
            _navigator.Push(screenType);
        else if (popupType != PopupManager.PopupType.none)
            _popupManager.Add(popupType);
        else if (toastType != ToastManager.Type.none)
            _toastManager.AddToQueue(new(toastType, null, null));
    }
}
